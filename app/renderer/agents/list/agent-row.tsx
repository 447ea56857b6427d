import { useTexts } from '@/foundation/texts/use-texts'
import { RowActions } from '@/foundation/ui/row-actions'
import { ListRow } from '@/foundation/ui/row-list'
import type { Agent } from '../agent'
import { AgentAvatar } from '../agent-avatar'
import { AgentStatusBadge } from '../agent-status-badge'
import { type AgentCallbacks, useAgentActions } from './agent-actions'
import { AgentTitle, shownKey, useAgentName } from './agent-name'

interface AgentRowProps {
  agent: Agent
  callbacks: AgentCallbacks
  /** The name of the user who created the agent. */
  creator: string | undefined
}

export function AgentRow({ agent, creator, callbacks }: AgentRowProps) {
  const { t } = useTexts('agents')
  const key = shownKey(agent)
  return (
    <ListRow
      onOpen={callbacks.onOpen}
      openLabel={t('card.open', { name: useAgentName(agent) })}
      icon={<AgentAvatar agent={agent} className="size-8 text-base" />}
      title={<AgentTitle agent={agent} />}
      details={key && <span className="truncate font-mono">{key}</span>}
      status={<AgentStatusBadge status={agent.status} />}
      facts={<span className="w-40 truncate max-lg:hidden">{creator}</span>}
      actions={<RowActions actions={useAgentActions(agent, callbacks)} />}
    />
  )
}
