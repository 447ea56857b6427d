import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDeleteDialog } from '@/foundation/ui/confirm-delete-dialog'
import type { Agent } from './agent'
import { useAgentChanges } from './use-agents'

interface DeleteAgentDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  agent: Agent
  /** Describes what is deleted together with the agent. */
  description: string
  onDeleted?: () => void
}

/** Deletes an agent after the user has typed its name. */
export function DeleteAgentDialog({ agent, onDeleted, ...dialog }: DeleteAgentDialogProps) {
  const { t } = useTexts('agents')
  const { deleteAgent } = useAgentChanges()
  return (
    <ConfirmDeleteDialog
      {...dialog}
      title={t('delete.title')}
      confirmValue={agent.display_name || agent.agent_key}
      onConfirm={() => deleteAgent.mutateAsync(agent.id).then(onDeleted)}
    />
  )
}
