import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import type { HookFieldsProps } from '../hook-form-values'

/** The fields that only one handler type shows, with their labels. */
const HANDLER_FIELDS = [
  ['url', 'http', 'form.url'],
  ['method', 'http', 'form.method'],
  ['prompt_template', 'prompt', 'form.promptTemplate'],
  ['max_invocations_per_turn', 'prompt', 'form.maxInvocationsPerTurn'],
  ['script_source', 'script', 'form.scriptStarter'],
] as const

/** Shows errors of fields that the chosen handler type hides. Otherwise the user couldn't see why saving fails. */
export function HiddenErrors({ form }: Pick<HookFieldsProps, 'form'>) {
  const { t } = useTexts('hooks')
  const hidden = HANDLER_FIELDS.filter(([field, type]) => type !== form.values.handler_type && form.getError(field))
  if (!hidden.length) return null
  return (
    <Alert variant="destructive" data-error="">
      <AlertDescription>
        {hidden.map(([field, type, label]) => (
          <p key={field}>{t('validation.hiddenField', { field: t(label), type, message: form.getError(field) })}</p>
        ))}
      </AlertDescription>
    </Alert>
  )
}
