import { useTexts } from '@/foundation/texts/use-texts'
import type { Agent } from '../agent'
import { AgentAvatar } from '../agent-avatar'
import { AgentStatusBadge } from '../agent-status-badge'
import { AgentActionButtons, type AgentActions } from './agent-actions'
import { AgentName, useAgentName } from './agent-name'

/** An agent as one line of the list. */
export function AgentRow({
  agent,
  creator,
  onOpen,
  ...actions
}: AgentActions & { agent: Agent; creator: string | undefined }) {
  const { t } = useTexts('agents')
  const name = useAgentName(agent)
  return (
    <li className="flex items-center gap-1 pr-2 transition-colors hover:bg-muted/60">
      <button
        type="button"
        onClick={onOpen}
        aria-label={t('card.open', { name })}
        className="-outline-offset-2 flex min-w-0 flex-1 items-center gap-3 py-2 pl-3 text-left"
      >
        <AgentAvatar agent={agent} className="size-8 text-base" />
        <AgentName agent={agent} className="flex-1" />
        <span className="hidden w-32 shrink-0 sm:block">
          <AgentStatusBadge status={agent.status} />
        </span>
        <span className="hidden w-44 shrink-0 truncate text-muted-foreground text-sm lg:block">{creator}</span>
      </button>
      <div className="flex shrink-0 justify-end gap-1 sm:w-27">
        <AgentActionButtons agent={agent} compact {...actions} />
      </div>
    </li>
  )
}
