import { Dialog as Headless } from '@base-ui/react/dialog'
import { type ReactNode, useState } from 'react'
import { LeaveQuestion } from '@/foundation/leaving/leave-question'
import { type WindowHolds, WindowHoldsContext } from '@/foundation/leaving/use-hold-window'

export interface DialogProps {
  open: boolean
  /** Told false by Escape, by a click outside and by the close control; the caller decides. */
  onOpenChange: (open: boolean) => void
  /** Told once the window has finished opening or closing. */
  onOpenChangeComplete?: (open: boolean) => void
  /** A click outside does nothing; Escape and the close control still close. */
  disablePointerDismissal?: boolean
  /** While what was entered is being saved, only the caller closes the window. A `Form` sees to that by itself. */
  saving?: boolean
  children: ReactNode
}

/** A window that holds something unsaved (`useUnsavedWarning`) asks before it is dismissed. */
export function Dialog({ open, onOpenChange, saving, children, ...props }: DialogProps) {
  const [holds] = useState<WindowHolds>(() => ({ unsaved: new Set(), saving: new Set() }))
  const [isAsking, setAsking] = useState(false)
  if (isAsking && !open) setAsking(false)

  function change(next: boolean) {
    if ((saving || holds.saving.size > 0) && !next) return
    if (holds.unsaved.size > 0 && !next) setAsking(true)
    else onOpenChange(next)
  }

  return (
    <Headless.Root open={open} onOpenChange={change} {...props}>
      <WindowHoldsContext value={holds}>{children}</WindowHoldsContext>
      <LeaveQuestion
        about="window"
        isAsked={isAsking}
        onStay={() => setAsking(false)}
        onLeave={() => onOpenChange(false)}
      />
    </Headless.Root>
  )
}

export {
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogPopup as DialogPrimitiveContent,
  DialogTitle,
  SMALL_WINDOW,
} from './dialog-parts'

/** Unstyled parts, for windows of another shape such as side sheets. */
export const DialogPrimitiveRoot = Dialog
export const DialogPrimitivePortal = Headless.Portal
export const DialogPrimitiveOverlay = Headless.Backdrop
export const DialogPrimitiveTitle = Headless.Title
export const DialogPrimitiveClose = Headless.Close
