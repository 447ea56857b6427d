import { CircleAlert } from 'lucide-react'
import { createContext, type ReactNode, type SyntheticEvent, use, useRef, useState } from 'react'
import { leavesPage } from '@/foundation/leaving/holds'
import { useHoldWindow } from '@/foundation/leaving/use-hold-window'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'
import { UnfinishedTextContext } from './unfinished-text'
import type { Form as FormState, LayOver } from './use-form'

interface FormProps<Values extends object, Checked, Result> {
  form: FormState<Values, Checked>
  /**
   * Gets the checked values. What was typed stays when it rejects; whoever sends it says why (`useChange` does).
   * A stored record is sent as it is now, with what was typed laid `over` it.
   */
  onSubmit: (values: Checked, over: LayOver<Values, Checked>) => Promise<Result>
  /** After a success: close the window, or open another page. Nobody is asked about unsaved edits then. */
  onSaved?: (result: Result) => unknown
  /**
   * What a person may type while it is being saved. Over a stored record (`edits`) everything: it stays, with the form
   * open, for the next save. Where one entry follows another (`entries`) it is the next one. Else nothing, since what is
   * being made can't take it up any more.
   */
  takes?: 'edits' | 'entries'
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
export function Form<Values extends object, Checked, Result>(props: FormProps<Values, Checked, Result>) {
  const { form, onSubmit, onSaved, takes, outlivesWindow, mayLeaveSaving = false, className = 'contents' } = props
  const element = useRef<HTMLFormElement>(null)
  const isLeft = mayLeaveSaving && form.isSaving
  const forgetEdits = useUnsavedWarning(form.isDirty && !isLeft, { outlivesWindow, isSaving: form.isSaving })
  useHoldWindow(form.isSaving && !isLeft)
  // The next page may take a while to load: until then nothing that is typed or pressed here would count.
  const [leadsOn, setLeadsOn] = useState(false)

  async function submit() {
    const shown = element.current
    const success = await form.save(onSubmit)
    if (!success) return
    if (takes === 'edits' && form.isDirtyNow()) return
    forgetEdits()
    // A form dismissed meanwhile must not close the one that was opened after it, nor one that is left lead elsewhere.
    if (!shown?.isConnected || leavesPage()) return
    const { pathname } = location
    await onSaved?.(success.result)
    if (location.pathname !== pathname) setLeadsOn(true)
  }

  function handle(event: SyntheticEvent) {
    event.preventDefault()
    // Dialogs stand inside forms too, as React sees it: their Enter isn't this form's.
    event.stopPropagation()
    void submit()
  }

  return (
    <form ref={element} data-form={form.id} noValidate onSubmit={handle} className={className}>
      <IsBehindContext value={form.isBehind}>
        <fieldset
          disabled={form.isSaving && !takes && !mayLeaveSaving}
          inert={leadsOn}
          className="contents disabled:pointer-events-none"
        >
          <UnfinishedTextContext value={form.unfinished}>{props.children}</UnfinishedTextContext>
        </fieldset>
      </IsBehindContext>
    </form>
  )
}

const IsBehindContext = createContext(false)

/** Says that something typed during the last save isn't saved, beside the button that saves it. */
export function BehindNotice() {
  const { t } = useTexts('common')
  return (
    use(IsBehindContext) && (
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
  /** What else can be done, at the other end. */
  children?: ReactNode
}

/** The end of a form in a dialog: "Cancel", which closes without a question, and the button that saves. */
export function FormFooter(props: FormFooterProps) {
  const { t } = useTexts('common')
  const { isSaving, onCancel, label = t('save'), disabled, children } = props
  return (
    <DialogFooter>
      <BehindNotice />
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
