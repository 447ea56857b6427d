import { useTexts } from '@/foundation/texts/use-texts'
import type { Agent } from '../agent'
import { AgentAvatar } from '../agent-avatar'
import { AgentStatusBadge } from '../agent-status-badge'
import { AgentActionButtons, type AgentActions } from './agent-actions'
import { AgentName, useAgentName } from './agent-name'

/** An agent in the grid. */
export function AgentCard({ agent, onOpen, ...actions }: AgentActions & { agent: Agent }) {
  const { t } = useTexts('agents')
  const name = useAgentName(agent)
  return (
    <li className="flex min-w-0 flex-col rounded-lg border border-border bg-surface transition-[border-color,box-shadow] focus-within:border-input hover:border-input hover:shadow-sm">
      <button
        type="button"
        onClick={onOpen}
        aria-label={t('card.open', { name })}
        className="flex flex-1 flex-col gap-3 rounded-t-lg p-4 pb-3 text-left"
      >
        <span className="flex w-full items-start gap-3">
          <AgentAvatar agent={agent} />
          <AgentName agent={agent} className="flex-1" />
          <AgentStatusBadge status={agent.status} />
        </span>
        {agent.frontmatter && <span className="line-clamp-3 text-muted-foreground text-sm">{agent.frontmatter}</span>}
      </button>
      <div className="flex flex-wrap gap-1 border-border border-t px-2 py-1.5">
        <AgentActionButtons agent={agent} {...actions} />
      </div>
    </li>
  )
}
