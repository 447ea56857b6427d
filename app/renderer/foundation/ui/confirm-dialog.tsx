import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from './button'
import { Dialog, DialogContent, DialogDescription, DialogFooter, DialogHeader, DialogTitle } from './dialog'

export interface ConfirmDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  title: ReactNode
  description?: ReactNode
  confirmLabel?: string
  variant?: 'default' | 'destructive'
  loading?: boolean
  /** Called without waiting for it; the caller closes. */
  onConfirm: () => void
}

export function ConfirmDialog({ open, onOpenChange, title, description, variant, ...confirm }: ConfirmDialogProps) {
  const { t } = useTexts('common')
  const { confirmLabel = t('confirm'), loading, onConfirm } = confirm
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent showCloseButton={false} className={SMALL_WINDOW}>
        <DialogHeader className="pr-5">
          <DialogTitle>{title}</DialogTitle>
          {description && <DialogDescription>{description}</DialogDescription>}
        </DialogHeader>
        <DialogFooter className="pt-0">
          <Button type="button" variant="outline" disabled={loading} onClick={() => onOpenChange(false)}>
            {t('cancel')}
          </Button>
          <Button type="button" variant={variant} disabled={loading} onClick={onConfirm}>
            {loading ? '...' : confirmLabel}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

/** A question stays a small window on a phone too. */
export const SMALL_WINDOW =
  'max-w-md max-sm:h-fit max-sm:max-h-[calc(100dvh-2rem)] max-sm:w-[calc(100%-2rem)] max-sm:max-w-md max-sm:rounded-lg max-sm:border'
