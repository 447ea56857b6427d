import { type ReactNode, type SyntheticEvent, useEffect, useRef } from 'react'
import type { FieldValues } from 'react-hook-form'
import { focusQuietly } from '@/foundation/hooks/use-field-visit'
import { useHoldWindow } from '@/foundation/hooks/use-hold-window'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { leavesPage } from '@/foundation/session/holds'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'
import { useFocusAfterSave } from '@/foundation/ui/focus-heirs'
import type { Form as FormState } from './use-form'

interface FormProps<Values extends FieldValues, Checked, Result> {
  form: FormState<Values, Checked>
  /**
   * Gets the checked values. What was typed stays when it rejects; whoever sends it says why (`useChange` does).
   * A stored record is sent as it is now, with what was typed laid `over` it.
   */
  onSubmit: (values: Checked, over: (stored: Values) => Checked) => Promise<Result>
  /** After a success: close the window, or open another page. Nobody is asked about unsaved edits then. */
  onSaved?: (result: Result) => void
  /** What was typed outlives the window, whose owner holds the form: nobody is asked when it is dismissed. */
  outlivesWindow?: boolean
  /** A save that takes long: the window may be dismissed meanwhile, and the save goes on without it. */
  mayLeaveSaving?: boolean
  className?: string
  children: ReactNode
}

/**
 * A form that leads to its first problem, takes one save at a time, and has people asked before they leave it with
 * unsaved edits. In a dialog it keeps the window open while it saves.
 */
export function Form<Values extends FieldValues, Checked, Result>(props: FormProps<Values, Checked, Result>) {
  const { form, onSubmit, onSaved, outlivesWindow, mayLeaveSaving = false, className = 'contents', children } = props
  const element = useRef<HTMLFormElement>(null)
  const isLeft = mayLeaveSaving && form.isSaving
  const forgetEdits = useUnsavedWarning(form.isDirty && !isLeft, { outlivesWindow, isSaving: form.isSaving })
  useHoldWindow(form.isSaving && !isLeft)
  useFocusAfterSave(form.isSaving)
  useEffect(() => {
    if (form.submitCount && element.current) leadToProblem(element.current)
  }, [form.submitCount])

  const submit = form.handleSubmit(async (checked) => {
    const sent = structuredClone(form.getValues())
    let saved = sent
    const over = (stored: Values) => {
      const laid = form.over(stored, sent)
      saved = laid.values
      return laid.checked
    }
    const shown = element.current
    // Told by whoever sent it.
    const success = await onSubmit(checked, over).then(
      (result) => ({ result }),
      () => undefined,
    )
    if (!success) return
    form.markSaved(saved, sent)
    forgetEdits()
    // A form dismissed meanwhile must not close the one that was opened after it, nor one that is left lead elsewhere.
    if (shown?.isConnected && !leavesPage()) onSaved?.(success.result)
  })

  function handle(event: SyntheticEvent) {
    event.preventDefault()
    // Dialogs stand inside forms too, as React sees it: their Enter isn't this form's.
    event.stopPropagation()
    if (!form.isSaving) void submit()
  }

  return (
    <form ref={element} noValidate onSubmit={handle} className={className}>
      {children}
    </form>
  )
}

interface FormFooterProps {
  isSaving: boolean
  onCancel: () => void
  label?: string
  disabled?: boolean
  /** What else can be done, at the other end. */
  children?: ReactNode
}

/** The end of a form in a dialog: "Cancel", which closes without a question, and the button that saves. */
export function FormFooter(props: FormFooterProps) {
  const { t } = useTexts('common')
  const { isSaving, onCancel, label = t('save'), disabled, children } = props
  return (
    <DialogFooter>
      {children && <div className="mr-auto">{children}</div>}
      <Button type="button" variant="outline" onClick={onCancel} disabled={isSaving}>
        {t('cancel')}
      </Button>
      <Button type="submit" disabled={disabled} waits={isSaving}>
        {label}
      </Button>
    </DialogFooter>
  )
}

/** After a refused save the first message may lie outside the visible part, or within a closed disclosure. */
export function leadToProblem(form: HTMLElement | null) {
  const message = form?.querySelector('[data-problem]')
  for (let fold = message?.closest('details'); fold; fold = fold.parentElement?.closest('details')) fold.open = true
  message?.scrollIntoView({ block: 'center' })
  const field = form?.querySelector<HTMLElement>('[aria-invalid=true]')
  if (field) focusQuietly(field)
}
