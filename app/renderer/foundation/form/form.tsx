import { CircleAlert } from 'lucide-react'
import { createContext, type ReactNode, type SyntheticEvent, use, useRef, useState } from 'react'
import { isNavigating } from '@/foundation/leaving/leave-guards'
import { useKeepDialogOpen } from '@/foundation/leaving/use-keep-dialog-open'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'
import { UnfinishedTextContext } from './unfinished-text'
import type { MergeEdits, UseFormReturn } from './use-form'

interface FormProps<Values extends object, Checked, Result> {
  form: UseFormReturn<Values, Checked>
  /**
   * Sends the validated values. To update an existing record, use `merge` to apply the edits to its latest version. If
   * the promise rejects, the edits are kept. The form shows no error then, because `useAppMutation` already does.
   */
  onSubmit: (values: Checked, merge: MergeEdits<Values, Checked>) => Promise<Result>
  /**
   * Called after a successful save, to close the dialog or open another page. It triggers no warning about unsaved
   * edits.
   */
  onSaved?: (result: Result) => unknown
  /**
   * What the user may do while the form is saving. `editable`: continue to edit the record; the form then stays open
   * with the new edits. `next-entry`: type the next entry of a list. By default the form is disabled.
   */
  whileSaving?: 'editable' | 'next-entry'
  /** The parent keeps the values when the dialog is closed, so there is no warning about unsaved edits. */
  keepsValuesOnClose?: boolean
  /** For slow saves: the dialog can be closed, and the save continues in the background. */
  closableWhileSaving?: boolean
  className?: string
  children: ReactNode
}

/**
 * The form element for `useForm`. It focuses the first error, ignores further submits while it is saving, and warns
 * before unsaved edits are lost. A dialog can't be closed while its form is saving:
 *
 *   <Form form={form} onSubmit={(values) => create.mutateAsync(values)} onSaved={close}>
 */
export function Form<Values extends object, Checked, Result>(props: FormProps<Values, Checked, Result>) {
  const {
    form,
    onSubmit,
    onSaved,
    whileSaving,
    keepsValuesOnClose,
    closableWhileSaving = false,
    className = 'contents',
  } = props
  const element = useRef<HTMLFormElement>(null)
  const isLeft = closableWhileSaving && form.isSaving
  const removeWarning = useUnsavedWarning(form.isDirty && !isLeft, {
    keepsValuesOnClose,
    isSaving: form.isSaving,
  })
  useKeepDialogOpen(form.isSaving && !isLeft)
  // `onSaved` may open another page, which takes a moment to load. Anything typed here until then would be lost.
  const [isLeaving, setLeaving] = useState(false)

  async function submit() {
    const shown = element.current
    const success = await form.save(onSubmit)
    if (!success) return
    if (whileSaving === 'editable' && form.isDirtyNow()) return
    removeWarning()
    // If the form was closed during the save, `onSaved` could close the next dialog. If the user is opening another
    // page, it could open a different one.
    if (!shown?.isConnected || isNavigating()) return
    const { pathname } = location
    await onSaved?.(success.result)
    if (location.pathname !== pathname) setLeaving(true)
  }

  function handle(event: SyntheticEvent) {
    event.preventDefault()
    // React events also bubble from dialogs that are rendered within the form. Submitting those must not submit this
    // form.
    event.stopPropagation()
    void submit()
  }

  return (
    <form ref={element} data-form={form.id} noValidate onSubmit={handle} className={className}>
      <EditedWhileSavingContext value={form.editedWhileSaving}>
        <fieldset
          disabled={form.isSaving && !whileSaving && !closableWhileSaving}
          inert={isLeaving}
          className="contents disabled:pointer-events-none"
        >
          <UnfinishedTextContext value={form.unfinished}>{props.children}</UnfinishedTextContext>
        </fieldset>
      </EditedWhileSavingContext>
    </form>
  )
}

const EditedWhileSavingContext = createContext(false)

/**
 * Tells the user that edits made during the last save are not saved yet. `FormFooter` includes it; forms without a
 * footer render it next to their save button.
 */
export function EditedWhileSavingNotice() {
  const { t } = useTexts('common')
  return (
    use(EditedWhileSavingContext) && (
      <p
        role="status"
        className="flex w-full items-center gap-1.5 text-sm text-warning [&_svg]:size-4 [&_svg]:shrink-0"
      >
        <CircleAlert aria-hidden />
        {t('unsaved.since')}
      </p>
    )
  )
}

interface FormFooterProps {
  isSaving: boolean
  onCancel: () => void
  label?: string
  disabled?: boolean
  /** Further buttons, at the start of the footer. */
  children?: ReactNode
}

/** The buttons of a form in a dialog. "Cancel" discards the edits without a warning. */
export function FormFooter(props: FormFooterProps) {
  const { t } = useTexts('common')
  const { isSaving, onCancel, label = t('save'), disabled, children } = props
  return (
    <DialogFooter>
      <EditedWhileSavingNotice />
      {children && <div className="mr-auto">{children}</div>}
      <Button type="button" variant="outline" onClick={onCancel} disabled={isSaving}>
        {t('cancel')}
      </Button>
      <Button type="submit" disabled={disabled} loading={isSaving}>
        {label}
      </Button>
    </DialogFooter>
  )
}
