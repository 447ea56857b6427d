import { type Ref, useId, useState } from 'react'
import { slugify } from '@/foundation/format/slugs'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { Input } from '@/foundation/ui/input'
import { Label } from '@/foundation/ui/label'
import type { AgentPurpose } from '../agent'
import { ChoiceCard } from '../choice-card'
import { type CreateAgentForm, type FormErrors, firstTwoCharacters } from './create-agent-form'
import { type AgentPurposeAvailability, ALL_AVAILABLE } from './use-agent-purposes'

interface AgentBasicsFieldsProps {
  nameField?: Ref<HTMLInputElement>
  form: CreateAgentForm
  errors: FormErrors
  onChange: (values: Partial<CreateAgentForm>) => void
  purposes?: AgentPurposeAvailability[]
}

/** Icon, name, key and purpose of a new agent. The key follows the name until somebody types one. */
export function AgentBasicsFields({
  nameField,
  form,
  errors,
  onChange,
  purposes = ALL_AVAILABLE,
}: AgentBasicsFieldsProps) {
  const { t } = useTexts('agents')
  const [keyTyped, setKeyTyped] = useState(false)
  const id = useId()
  const keyFrom = (name: string) => (name.trim() && !keyTyped ? { agentKey: slugify(name.trim()) } : {})
  return (
    <div className="flex flex-col gap-4">
      <div className="grid items-start gap-4 sm:grid-cols-2">
        <div className="flex flex-col gap-1">
          <Label htmlFor={`${id}-name`}>{t('create.displayName')} *</Label>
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
              aria-invalid={errors.displayName ? true : undefined}
              aria-describedby={`${id}-name-error`}
              onChange={(event) => {
                const displayName = event.target.value
                onChange({ displayName, ...keyFrom(displayName) })
              }}
              onBlur={() => onChange(keyFrom(form.displayName))}
            />
          </div>
          <p id={`${id}-name-error`} className="text-danger text-xs">
            {errors.displayName && t(errors.displayName)}
          </p>
        </div>
        <div className="flex flex-col gap-1">
          <Label htmlFor={`${id}-key`}>{t('create.key')} *</Label>
          <Input
            id={`${id}-key`}
            value={form.agentKey}
            placeholder={t('create.keyPlaceholder')}
            required
            autoComplete="off"
            autoCapitalize="none"
            spellCheck={false}
            aria-invalid={errors.agentKey ? true : undefined}
            aria-describedby={`${id}-key-hint`}
            onChange={(event) => {
              setKeyTyped(true)
              onChange({ agentKey: event.target.value })
            }}
            onBlur={() => onChange({ agentKey: slugify(form.agentKey) })}
          />
          <p id={`${id}-key-hint`} className={cn('text-xs', errors.agentKey ? 'text-danger' : 'text-muted-foreground')}>
            {t(errors.agentKey ?? 'create.keyHint')}
          </p>
        </div>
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
