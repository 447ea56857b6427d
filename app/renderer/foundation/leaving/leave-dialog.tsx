import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'

export interface LeaveDialogProps {
  /** The reason for the question, which selects its texts. */
  about: 'page' | 'saving' | 'uncopied' | 'dialog' | 'job' | 'draft' | 'work' | 'role'
  open: boolean
  onStay: () => void
  onLeave: () => void
}

export function LeaveDialog({ about, open, onStay, onLeave }: LeaveDialogProps) {
  const { t } = useTexts('leaving')
  return (
    <ConfirmDialog
      open={open}
      onOpenChange={onStay}
      title={t(`${about}.title`)}
      description={t(`${about}.description`)}
      confirmLabel={t(`${about}.leave`)}
      cancelLabel={t(`${about}.stay`)}
      variant={about === 'job' || about === 'saving' ? 'default' : 'destructive'}
      onConfirm={onLeave}
    />
  )
}
