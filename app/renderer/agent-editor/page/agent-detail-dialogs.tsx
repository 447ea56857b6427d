import { lazy, Suspense } from 'react'
import { type Agent, getAgentDisplayName } from '@/agents/agent'
import { DeleteAgentDialog } from '@/agents/delete-agent-dialog'
import type { UpdateAgent } from '@/agents/use-agents'
import { useTexts } from '@/foundation/texts/use-texts'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { HeartbeatState } from '../heartbeat/use-heartbeat'

const AgentAdvancedDialog = lazy(async () => ({
  default: (await import('../settings/agent-advanced-dialog')).AgentAdvancedDialog,
}))
const HeartbeatConfigDialog = lazy(async () => ({
  default: (await import('../heartbeat/heartbeat-config-dialog')).HeartbeatConfigDialog,
}))
const SystemPromptPreviewDialog = lazy(async () => ({
  default: (await import('../prompt-preview/system-prompt-preview-dialog')).SystemPromptPreviewDialog,
}))

type AgentDialog = 'prompt' | 'heartbeat' | 'advanced' | 'delete'

export const useAgentDialog = useDialog<AgentDialog>

interface AgentDetailDialogsProps {
  task: ReturnType<typeof useAgentDialog>
  agent: Agent
  heartbeat: HeartbeatState
  onUpdate: UpdateAgent
  onDeleted: () => void
}

export function AgentDetailDialogs({ task, agent, heartbeat, onUpdate, onDeleted }: AgentDetailDialogsProps) {
  const { t } = useTexts('agents')
  const { subject: shown, dialog } = task
  return (
    // Each opening starts afresh. A dialog whose code can't be loaded must not take the editor with it.
    <ErrorBoundary key={task.opening}>
      <Suspense>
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
      </Suspense>
    </ErrorBoundary>
  )
}
