import { Field } from '@/foundation/form/fields'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { slugify } from '@/foundation/format/slugs'
import { useTexts } from '@/foundation/texts/use-texts'
import { ChoiceCard } from '@/foundation/ui/choice-card'
import { Input } from '@/foundation/ui/input'
import type { AgentPurpose } from '../agent'
import { type CreateAgentForm, firstTwoCharacters } from './create-agent-form'
import { type AgentPurposeAvailability, ALL_AVAILABLE } from './use-agent-purposes'

interface AgentBasicsFieldsProps {
  form: UseFormReturn<CreateAgentForm>
  purposes?: AgentPurposeAvailability[]
}

/** Icon, name, key and purpose of a new agent. */
export function AgentBasicsFields({ form, purposes = ALL_AVAILABLE }: AgentBasicsFieldsProps) {
  const { t } = useTexts('agents')
  const { displayName, keyTyped, purpose: chosen } = form.values
  const emoji = form.field('emoji')
  const name = form.field('displayName')
  const key = form.field('agentKey')

  function followName(typed: string) {
    if (typed.trim() && !keyTyped) key.onChange(slugify(typed.trim()))
  }

  return (
    <div className="flex flex-col gap-4">
      <div className="grid items-start gap-4 sm:grid-cols-2">
        <Field required label={t('create.displayName')} error={name.error}>
          {(control) => (
            <div className="flex gap-2">
              <Input
                value={emoji.value}
                placeholder="🤖"
                title={t('create.emojiTip')}
                aria-label={t('create.emojiTip')}
                className="w-12 shrink-0 px-0 text-center"
                onChange={(event) => emoji.onChange(firstTwoCharacters(event.target.value))}
              />
              <Input
                {...control}
                // Few users fill in the icon, which is the first field.
                autoFocus
                value={displayName}
                placeholder={t('create.displayNamePlaceholder')}
                autoComplete="off"
                onChange={({ target }) => {
                  name.onChange(target.value)
                  followName(target.value)
                }}
                onBlur={() => followName(displayName)}
              />
            </div>
          )}
        </Field>
        <Field required label={t('create.key')} hint={t('create.keyHint')} error={key.error}>
          {(control) => (
            <Input
              {...control}
              value={key.value}
              placeholder={t('create.keyPlaceholder')}
              autoComplete="off"
              autoCapitalize="none"
              spellCheck={false}
              onChange={({ target }) => {
                key.onChange(target.value)
                form.setValue('keyTyped', true)
              }}
              onBlur={() => key.value && key.onChange(slugify(key.value))}
            />
          )}
        </Field>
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
              chosen={chosen === purpose}
              onChoose={() => form.setValue('purpose', purpose)}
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
