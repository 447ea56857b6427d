import { zodResolver } from '@hookform/resolvers/zod'
import { useEffect, useRef } from 'react'
import { FormProvider, useForm } from 'react-hook-form'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'
import { type HookFormValues, hookToFormValues } from '../hook-form-values'
import type { Hook } from '../use-hooks'
import { HandlerFields } from './handler-fields'
import { HiddenErrors } from './hidden-errors'
import { hookFormSchema } from './hook-form-schema'
import { TargetFields } from './target-fields'
import { TimingFields } from './timing-fields'
import { ReadOnly } from './use-hook-field'

interface HookFormProps {
  hook?: Partial<Hook>
  saving: boolean
  onSave: (values: HookFormValues) => Promise<void>
  onCancel: () => void
}

export default function HookForm({ hook = {}, saving, onSave, onCancel }: HookFormProps) {
  const { t } = useTexts('hooks')
  const builtin = hook.source === 'builtin'
  const form = useForm<HookFormValues>({
    defaultValues: hookToFormValues(hook),
    // Of a built-in hook only the switch is sent: nothing else of it needs to hold.
    resolver: builtin ? undefined : zodResolver(hookFormSchema),
    reValidateMode: 'onSubmit',
    shouldFocusError: false,
  })

  const element = useRef<HTMLFormElement>(null)
  const { submitCount, isDirty } = form.formState
  useUnsavedWarning(isDirty)
  useEffect(() => {
    if (submitCount && element.current) leadToProblem(element.current)
  }, [submitCount])

  return (
    <FormProvider {...form}>
      <ReadOnly value={builtin}>
        <form ref={element} noValidate onSubmit={form.handleSubmit(onSave)} className="flex min-w-0 flex-col gap-5">
          {builtin && (
            <Alert>
              <AlertDescription>{t('form.builtinReadonly')}</AlertDescription>
            </Alert>
          )}
          <TargetFields />
          <HandlerFields />
          <TimingFields />
          <HiddenErrors />
          <DialogFooter>
            <Button type="button" variant="outline" onClick={onCancel} disabled={saving}>
              {t('form.cancel')}
            </Button>
            <Button type="submit" disabled={saving}>
              {builtin ? t('form.saveToggle') : t('form.save')}
            </Button>
          </DialogFooter>
        </form>
      </ReadOnly>
    </FormProvider>
  )
}

/** After a refused save the first message may lie outside the window's visible part. */
function leadToProblem(form: HTMLElement) {
  form.querySelector('[data-problem]')?.scrollIntoView({ block: 'center' })
  const field = form.querySelector<HTMLElement>('[aria-invalid=true]')
  // A combobox would open its list over the message.
  if (field?.role !== 'combobox') field?.focus({ preventScroll: true })
}
