import { Dialog as Headless } from '@base-ui/react/dialog'
import { type ReactNode, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from './button'
import { DialogContent, DialogDescription, DialogFooter, DialogHeader, DialogTitle, SMALL_DIALOG } from './dialog-parts'

export interface ConfirmDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  title: ReactNode
  description?: ReactNode
  confirmLabel?: string
  cancelLabel?: string
  variant?: 'default' | 'destructive'
  /**
   * Performs the action and reports its own errors. If it returns a promise, the dialog closes once that resolves, and
   * stays open if it rejects.
   */
  onConfirm: () => unknown
}

/** Asks the user to confirm an action. To have a name typed before a deletion use `ConfirmDeleteDialog`. */
export function ConfirmDialog({ open, onOpenChange, title, description, variant, ...confirm }: ConfirmDialogProps) {
  const { t } = useTexts('common')
  const { confirmLabel = t('confirm'), cancelLabel = t('cancel'), onConfirm } = confirm
  const { isPending, start } = useConfirmation(onConfirm, onOpenChange)
  return (
    // Not `Dialog`, which uses this component itself to confirm that edits are discarded.
    <Headless.Root open={open} onOpenChange={(next) => (isPending && !next) || onOpenChange(next)}>
      <DialogContent showCloseButton={false} className={SMALL_DIALOG}>
        <DialogHeader className="pr-5">
          <DialogTitle>{title}</DialogTitle>
          {description && <DialogDescription>{description}</DialogDescription>}
        </DialogHeader>
        <DialogFooter className="pt-0">
          <Button type="button" variant="outline" disabled={isPending} onClick={() => onOpenChange(false)}>
            {cancelLabel}
          </Button>
          <Button type="button" variant={variant} loading={isPending} onClick={start}>
            {confirmLabel}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Headless.Root>
  )
}

/** Runs the confirmed action, never twice at the same time, and closes the dialog if it succeeds. */
export function useConfirmation(onConfirm: ConfirmDialogProps['onConfirm'], onOpenChange: (open: boolean) => void) {
  const [isPending, setPending] = useState(false)
  async function start() {
    if (isPending) return
    setPending(true)
    const isDone = await Promise.resolve(onConfirm()).then(
      () => true,
      () => false,
    )
    setPending(false)
    if (isDone) onOpenChange(false)
  }
  return { isPending, start }
}
