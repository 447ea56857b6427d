import { Fragment } from 'react'
import { type Agent, getAgentDisplayName } from '@/agents/agent'
import { DeleteAgentDialog } from '@/agents/delete-agent-dialog'
import type { UpdateAgent } from '@/agents/use-agents'
import { lazyDialog } from '@/foundation/screens/lazy-dialog'
import { useTexts } from '@/foundation/texts/use-texts'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { HeartbeatState } from '../heartbeat/use-heartbeat'

const AgentAdvancedDialog = lazyDialog(() => import('../settings/agent-advanced-dialog'), 'AgentAdvancedDialog')
const HeartbeatConfigDialog = lazyDialog(() => import('../heartbeat/heartbeat-config-dialog'), 'HeartbeatConfigDialog')
const SystemPromptPreviewDialog = lazyDialog(
  () => import('../prompt-preview/system-prompt-preview-dialog'),
  'SystemPromptPreviewDialog',
)

type AgentDialog = 'prompt' | 'heartbeat' | 'advanced' | 'delete'

export const useAgentDialog = useDialog<AgentDialog>

interface AgentDetailDialogsProps {
  state: ReturnType<typeof useAgentDialog>
  agent: Agent
  heartbeat: HeartbeatState
  onUpdate: UpdateAgent
  onDeleted: () => void
}

export function AgentDetailDialogs({ state, agent, heartbeat, onUpdate, onDeleted }: AgentDetailDialogsProps) {
  const { t } = useTexts('agents')
  const { subject: shown, dialog } = state
  return (
    // The key resets a dialog whenever it opens.
    <Fragment key={state.opening}>
      {shown === 'prompt' && <SystemPromptPreviewDialog {...dialog} agentKey={agent.agent_key} />}
      {shown === 'heartbeat' && (
        <HeartbeatConfigDialog
          {...dialog}
          heartbeat={heartbeat}
          agentProvider={agent.provider}
          agentModel={agent.model}
        />
      )}
      {shown === 'advanced' && <AgentAdvancedDialog {...dialog} agent={agent} onUpdate={onUpdate} />}
      {shown === 'delete' && (
        <DeleteAgentDialog
          {...dialog}
          agent={agent}
          description={t('delete.detailDescription', { name: getAgentDisplayName(agent, t('card.unnamedAgent')) })}
          onDeleted={onDeleted}
        />
      )}
    </Fragment>
  )
}
