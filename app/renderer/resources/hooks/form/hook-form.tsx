import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { type HookFormValues, hookToFormValues } from '../hook-form-values'
import type { Hook } from '../use-hooks'
import type { BuildHookValues } from '../use-save-hook'
import { HandlerFields } from './handler-fields'
import { HiddenErrors } from './hidden-errors'
import { hookFormSchema } from './hook-form-schema'
import { TargetFields } from './target-fields'
import { TimingFields } from './timing-fields'

interface HookFormProps {
  hook?: Partial<Hook>
  onSubmit: (buildValues: BuildHookValues) => Promise<void>
  onClose: () => void
}

export function HookForm({ hook = {}, onSubmit, onClose }: HookFormProps) {
  const { t } = useTexts('hooks')
  const locked = hook.source === 'builtin'
  // Only the switch of a built-in hook is saved, so its other fields needn't be valid.
  const form = useForm<HookFormValues>(locked ? undefined : hookFormSchema, hookToFormValues(hook))

  return (
    <Form
      form={form}
      whileSaving={hook.id ? 'editable' : undefined}
      onSubmit={(values, merge) => onSubmit((stored) => (stored ? merge(hookToFormValues(stored)) : values))}
      onSaved={onClose}
      className="flex min-w-0 flex-col gap-5"
    >
      {locked && (
        <Alert>
          <AlertDescription>{t('form.builtinReadonly')}</AlertDescription>
        </Alert>
      )}
      <TargetFields form={form} locked={locked} />
      <HandlerFields form={form} locked={locked} />
      <TimingFields form={form} locked={locked} />
      <HiddenErrors form={form} />
      <FormFooter
        isSaving={form.isSaving}
        // Saving an unchanged switch could only undo another user's change.
        disabled={locked && !form.isDirty}
        onCancel={onClose}
        label={t(locked ? 'form.saveToggle' : 'form.save')}
      />
    </Form>
  )
}
