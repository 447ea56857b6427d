import { type Ref, useId } from 'react'
import { slugify } from '@/foundation/format/slugs'
import { useTexts } from '@/foundation/texts/use-texts'
import { ChoiceCard } from '@/foundation/ui/choice-card'
import { FormField } from '@/foundation/ui/form-field'
import { Input } from '@/foundation/ui/input'
import type { AgentPurpose } from '../agent'
import { type CreateAgentForm, type FormErrors, firstTwoCharacters } from './create-agent-form'
import { type AgentPurposeAvailability, ALL_AVAILABLE } from './use-agent-purposes'

interface AgentBasicsFieldsProps {
  nameField?: Ref<HTMLInputElement>
  form: CreateAgentForm
  errors: FormErrors
  onChange: (values: Partial<CreateAgentForm>) => void
  purposes?: AgentPurposeAvailability[]
}

/** Icon, name, key and purpose of a new agent. */
export function AgentBasicsFields({
  nameField,
  form,
  errors,
  onChange,
  purposes = ALL_AVAILABLE,
}: AgentBasicsFieldsProps) {
  const { t } = useTexts('agents')
  const id = useId()
  const keyFrom = (name: string) => (name.trim() && !form.keyTyped ? { agentKey: slugify(name.trim()) } : {})
  return (
    <div className="flex flex-col gap-4">
      <div className="grid items-start gap-4 sm:grid-cols-2">
        <FormField
          id={`${id}-name`}
          label={`${t('create.displayName')} *`}
          error={errors.displayName && t(errors.displayName)}
        >
          <div className="flex gap-2">
            <Input
              value={form.emoji}
              placeholder="🤖"
              title={t('create.emojiTip')}
              aria-label={t('create.emojiTip')}
              className="w-12 shrink-0 px-0 text-center"
              onChange={(event) => onChange({ emoji: firstTwoCharacters(event.target.value) })}
            />
            <Input
              ref={nameField}
              id={`${id}-name`}
              value={form.displayName}
              placeholder={t('create.displayNamePlaceholder')}
              required
              autoComplete="off"
              aria-invalid={!!errors.displayName}
              aria-describedby={`${id}-name-note`}
              onChange={({ target }) => onChange({ displayName: target.value, ...keyFrom(target.value) })}
              onBlur={() => onChange(keyFrom(form.displayName))}
            />
          </div>
        </FormField>
        <FormField
          id={`${id}-key`}
          label={`${t('create.key')} *`}
          hint={t('create.keyHint')}
          error={errors.agentKey && t(errors.agentKey)}
        >
          <Input
            id={`${id}-key`}
            value={form.agentKey}
            placeholder={t('create.keyPlaceholder')}
            required
            autoComplete="off"
            autoCapitalize="none"
            spellCheck={false}
            aria-invalid={!!errors.agentKey}
            aria-describedby={`${id}-key-note`}
            onChange={({ target }) => onChange({ agentKey: target.value, keyTyped: true })}
            onBlur={() => onChange({ agentKey: slugify(form.agentKey) })}
          />
        </FormField>
      </div>
      <fieldset>
        <legend className="mb-1 font-medium text-sm">{t('create.purpose')}</legend>
        <div className="grid gap-2 sm:grid-cols-2">
          {PURPOSES.map(({ purpose, description }) => (
            <ChoiceCard
              key={purpose}
              title={t(`purpose.${purpose}`)}
              description={t(description)}
              warning={
                purposes.some((one) => one.purpose === purpose && !one.available)
                  ? t('create.purposeUnavailable')
                  : undefined
              }
              chosen={form.purpose === purpose}
              onChoose={() => onChange({ purpose })}
            />
          ))}
        </div>
      </fieldset>
    </div>
  )
}

const PURPOSES = [
  { purpose: 'customer_service', description: 'create.purposeCustomerServiceDesc' },
  { purpose: 'internal', description: 'create.purposeInternalDesc' },
] as const satisfies { purpose: AgentPurpose; description: string }[]
