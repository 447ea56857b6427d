import { lazy, Suspense, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'
import { type Agent, getAgentDisplayName } from '../agent'
import { DeleteAgentDialog } from '../delete-agent-dialog'
import type { HeartbeatState } from '../heartbeat/use-heartbeat'

const AgentAdvancedDialog = lazy(async () => ({
  default: (await import('./agent-advanced-dialog')).AgentAdvancedDialog,
}))
const HeartbeatConfigDialog = lazy(async () => ({
  default: (await import('../heartbeat/heartbeat-config-dialog')).HeartbeatConfigDialog,
}))
const SystemPromptPreviewDialog = lazy(async () => ({
  default: (await import('../prompt-preview/system-prompt-preview-dialog')).SystemPromptPreviewDialog,
}))

type AgentDialog = 'prompt' | 'heartbeat' | 'advanced' | 'delete'

/** Which dialog the header opened. It stays until the next one opens, so that it can fade out. */
export function useAgentDialog() {
  const [state, setState] = useState<{ shown?: AgentDialog; isOpen: boolean; opening: number }>({
    isOpen: false,
    opening: 0,
  })
  return {
    ...state,
    open: (shown: AgentDialog) => setState({ shown, isOpen: true, opening: state.opening + 1 }),
    close: () => setState((current) => ({ ...current, isOpen: false })),
  }
}

interface AgentDetailDialogsProps extends ReturnType<typeof useAgentDialog> {
  agent: Agent
  heartbeat: HeartbeatState
  onUpdate: (changes: Partial<Agent>) => Promise<void>
  onDeleted: () => void
}

export function AgentDetailDialogs({ agent, heartbeat, onUpdate, onDeleted, ...dialog }: AgentDetailDialogsProps) {
  const { t } = useTexts('agents')
  const { shown, isOpen, opening, close } = dialog
  const window = { open: isOpen, onOpenChange: close }
  return (
    // Each opening starts afresh. A dialog whose code can't be loaded must not take the editor with it.
    <ErrorBoundary key={opening}>
      <Suspense>
        {shown === 'prompt' && <SystemPromptPreviewDialog {...window} agentKey={agent.agent_key} />}
        {shown === 'heartbeat' && (
          <HeartbeatConfigDialog {...window} {...heartbeat} agentProvider={agent.provider} agentModel={agent.model} />
        )}
        {shown === 'advanced' && <AgentAdvancedDialog {...window} agent={agent} onUpdate={onUpdate} />}
        {shown === 'delete' && (
          <DeleteAgentDialog
            agent={isOpen ? agent : undefined}
            description={t('delete.detailDescription', { name: getAgentDisplayName(agent, t('card.unnamedAgent')) })}
            onClose={close}
            onDeleted={onDeleted}
          />
        )}
      </Suspense>
    </ErrorBoundary>
  )
}
