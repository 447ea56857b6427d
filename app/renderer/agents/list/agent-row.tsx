import type { Agent } from '../agent'
import { AgentAvatar } from '../agent-avatar'
import { AgentStatusBadge } from '../agent-status-badge'
import { AgentActionButtons, type AgentActions } from './agent-actions'
import { AgentName } from './agent-name'
import { OpenAgentButton } from './open-agent-button'

interface AgentRowProps extends AgentActions {
  agent: Agent
  /** Name of the user who created it. */
  creator: string | undefined
}

/** An agent as one line of the list. */
export function AgentRow({ agent, creator, onOpen, ...actions }: AgentRowProps) {
  return (
    <li className="flex items-center gap-1 pr-2 transition-colors hover:bg-muted/60">
      <div className="relative flex min-w-0 flex-1 items-center gap-3 py-2 pl-3">
        <OpenAgentButton agent={agent} onOpen={onOpen} className="-outline-offset-2" />
        <AgentAvatar agent={agent} className="size-8 text-base" />
        <AgentName agent={agent} className="flex-1" />
        <span className="hidden w-32 shrink-0 sm:flex">
          <AgentStatusBadge status={agent.status} />
        </span>
        <span className="hidden w-44 shrink-0 truncate text-muted-foreground text-sm lg:block">{creator}</span>
      </div>
      <div className="flex shrink-0 justify-end gap-1 sm:w-27">
        <AgentActionButtons agent={agent} compact {...actions} />
      </div>
    </li>
  )
}
