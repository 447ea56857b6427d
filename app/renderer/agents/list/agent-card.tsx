import type { Agent } from '../agent'
import { AgentAvatar } from '../agent-avatar'
import { AgentStatusBadge } from '../agent-status-badge'
import { AgentActionButtons, type AgentActions } from './agent-actions'
import { AgentName } from './agent-name'
import { OpenAgentButton } from './open-agent-button'

/** An agent in the grid. */
export function AgentCard({ agent, onOpen, ...actions }: AgentActions & { agent: Agent }) {
  return (
    <li className="flex min-w-0 flex-col rounded-lg border border-border bg-surface transition-[border-color,box-shadow] focus-within:border-border-strong hover:border-border-strong hover:shadow-sm">
      <div className="relative flex flex-1 flex-col gap-3 p-4 pb-3">
        <OpenAgentButton agent={agent} onOpen={onOpen} className="rounded-t-lg" />
        <div className="flex items-start gap-3">
          <AgentAvatar agent={agent} />
          <AgentName agent={agent} className="flex-1" />
          <AgentStatusBadge status={agent.status} />
        </div>
        {agent.frontmatter && (
          <p className="wrap-anywhere line-clamp-3 text-muted-foreground text-sm">{agent.frontmatter}</p>
        )}
      </div>
      <div className="flex flex-wrap gap-1 border-border border-t px-2 py-1.5">
        <AgentActionButtons agent={agent} {...actions} />
      </div>
    </li>
  )
}
