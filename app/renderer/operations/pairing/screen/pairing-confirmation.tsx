import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { ExactText } from '@/foundation/ui/exact-text'
import { usePairingDecisions } from '../use-pairing-decisions'
import type { PairedDevice, PairingRequest } from '../use-pairings'

export type PairingTask =
  { kind: 'approve' | 'deny'; request: PairingRequest } | { kind: 'revoke'; device: PairedDevice }

interface PairingConfirmationProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  task: PairingTask
  pending: PairingRequest[]
}

export function PairingConfirmation({ open, onOpenChange, task, pending }: PairingConfirmationProps) {
  const { t } = useTexts('nodes')
  const { approve, deny, revoke } = usePairingDecisions()
  const { channel, sender_id } = task.kind === 'revoke' ? task.device : task.request
  const code = task.kind === 'revoke' ? undefined : task.request.code
  // Closes the dialog when another user has already decided.
  const isOpen = open && (code === undefined || pending.some((request) => request.code === code))

  function decide() {
    if (task.kind === 'revoke') return revoke.mutateAsync(task.device)
    return (task.kind === 'approve' ? approve : deny).mutateAsync(task.request)
  }

  return (
    <ConfirmDialog
      open={isOpen}
      onOpenChange={onOpenChange}
      title={t(`${task.kind}.title`)}
      description={<ExactText text={t(`${task.kind}.description`, { channel, senderId: sender_id, code })} />}
      confirmLabel={t(`${task.kind}.confirm`)}
      variant={task.kind === 'approve' ? 'default' : 'destructive'}
      onConfirm={decide}
    />
  )
}
