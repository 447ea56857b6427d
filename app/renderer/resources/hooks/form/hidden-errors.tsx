import { useFormContext, useFormState, useWatch } from 'react-hook-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import type { HookFormValues } from '../hook-form-values'

/** The fields that only one handler type shows, with their labels. */
const HANDLER_FIELDS = [
  ['url', 'http', 'form.url'],
  ['method', 'http', 'form.method'],
  ['prompt_template', 'prompt', 'form.promptTemplate'],
  ['max_invocations_per_turn', 'prompt', 'form.maxInvocationsPerTurn'],
  ['script_source', 'script', 'form.scriptStarter'],
] as const

/** Errors that keep the form from being saved although their fields aren't on screen. */
export function HiddenErrors() {
  const { t } = useTexts('hooks')
  const { control } = useFormContext<HookFormValues>()
  const { errors } = useFormState({ control })
  const chosen = useWatch({ control, name: 'handler_type' })
  const hidden = HANDLER_FIELDS.filter(([field, type]) => type !== chosen && errors[field])
  if (!hidden.length) return null
  return (
    <Alert variant="destructive" data-problem="">
      <AlertDescription>
        {hidden.map(([field, type, label]) => (
          <p key={field}>{t('validation.hiddenField', { field: t(label), type, message: errors[field]?.message })}</p>
        ))}
      </AlertDescription>
    </Alert>
  )
}
