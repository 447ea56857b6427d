import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDeleteDialog } from '@/foundation/ui/confirm-delete-dialog'
import type { Agent } from './agent'
import { useAgents } from './use-agents'

interface DeleteAgentDialogProps {
  /** The agent to delete; the dialog is open while there is one. */
  agent: Agent | undefined
  /** Says what is lost with it. */
  description: string
  onClose: () => void
  onDeleted?: () => void
}

/** Deletes an agent once its name has been typed. After a failure, told by a toast, the question stays. */
export function DeleteAgentDialog({ agent, description, onClose, onDeleted }: DeleteAgentDialogProps) {
  const { t } = useTexts('agents')
  const { deleteAgent } = useAgents()
  // The name stays while the closing dialog fades.
  const [shown, setShown] = useState(agent)
  if (agent && agent !== shown) setShown(agent)

  return (
    <ConfirmDeleteDialog
      open={!!agent}
      onOpenChange={(open) => !open && onClose()}
      title={t('delete.title')}
      description={description}
      confirmValue={shown?.display_name || shown?.agent_key || ''}
      onConfirm={async () => {
        if (agent) await deleteAgent(agent.id)
        onDeleted?.()
      }}
    />
  )
}
