import { Dialog as Headless } from '@base-ui/react/dialog'
import { type ReactNode, useState } from 'react'
import { LeaveConfirmation } from '@/foundation/leaving/leave-confirmation'
import { type DialogGuards, DialogGuardsContext } from '@/foundation/leaving/use-keep-dialog-open'

export interface DialogProps {
  open: boolean
  /**
   * Called with false on Escape, a click outside and the close button. The caller decides whether the dialog closes.
   */
  onOpenChange: (open: boolean) => void
  /** Called after the opening or closing animation. */
  onOpenChangeComplete?: (open: boolean) => void
  /** A click outside doesn't close the dialog. Escape and the close button still do. */
  disablePointerDismissal?: boolean
  /** While it is true, only the caller can close the dialog. A `Form` handles this by itself. */
  saving?: boolean
  children: ReactNode
}

/**
 * A dialog that asks for confirmation before it is dismissed with unsaved edits (see `useUnsavedWarning`). Most dialogs
 * use `TitledDialog`.
 */
export function Dialog({ open, onOpenChange, saving, children, ...props }: DialogProps) {
  const [guards] = useState<DialogGuards>(() => ({ unsaved: new Set(), saving: new Set() }))
  const [isAsking, setAsking] = useState(false)
  if (isAsking && !open) setAsking(false)

  function handleOpenChange(next: boolean) {
    if ((saving || guards.saving.size > 0) && !next) return
    if (guards.unsaved.size > 0 && !next) setAsking(true)
    else onOpenChange(next)
  }

  return (
    <Headless.Root open={open} onOpenChange={handleOpenChange} {...props}>
      <DialogGuardsContext value={guards}>{children}</DialogGuardsContext>
      <LeaveConfirmation
        about="dialog"
        open={isAsking}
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
  SMALL_DIALOG,
} from './dialog-parts'

/** Unstyled parts, for dialogs with another layout, such as side sheets. */
export const DialogPrimitiveRoot = Dialog
export const DialogPrimitivePortal = Headless.Portal
export const DialogPrimitiveOverlay = Headless.Backdrop
export const DialogPrimitiveTitle = Headless.Title
export const DialogPrimitiveClose = Headless.Close
