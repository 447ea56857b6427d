import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDeleteDialog } from '@/foundation/ui/confirm-delete-dialog'
import type { Agent } from '../agent'

interface DeleteAgentDialogProps {
  /** The agent to delete; the dialog is open while there is one. */
  agent: Agent | undefined
  onClose: () => void
  /** Shows its own toasts; after a failure the question stays. */
  onDelete: (agentId: string) => Promise<void>
}

export function DeleteAgentDialog({ agent, onClose, onDelete }: DeleteAgentDialogProps) {
  const { t } = useTexts('agents')
  const [deleting, setDeleting] = useState(false)
  // The name stays while the closing dialog fades.
  const [shown, setShown] = useState(agent)
  if (agent && agent !== shown) setShown(agent)
  return (
    <ConfirmDeleteDialog
      open={!!agent}
      onOpenChange={(open) => !open && onClose()}
      title={t('delete.title')}
      description={t('delete.listDescription')}
      confirmValue={shown?.display_name || shown?.agent_key || ''}
      loading={deleting}
      onConfirm={() => {
        if (!agent) return
        setDeleting(true)
        onDelete(agent.id)
          .then(onClose, () => {})
          .finally(() => setDeleting(false))
      }}
    />
  )
}
