import { useId } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { DescribedBy } from '@/foundation/ui/described-by'
import { IconButton } from '@/foundation/ui/icon-button'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import type { Agent } from '../agent'
import { AgentAvatar } from '../agent-avatar'
import { AgentStatusBadge } from '../agent-status-badge'
import { type AgentCallbacks, useAgentActions } from './agent-actions'
import { AgentTitle, shownKey, useAgentName } from './agent-name'

export function AgentCard({ agent, callbacks }: { agent: Agent; callbacks: AgentCallbacks }) {
  const { t } = useTexts('agents')
  const key = shownKey(agent)
  const id = useId()
  return (
    <li
      ref={passFocusToNextRow}
      className="flex min-w-0 flex-col rounded-lg border border-border bg-surface transition-[border-color,box-shadow] focus-within:border-border-strong hover:border-border-strong hover:shadow-sm"
    >
      <div className="relative flex flex-1 flex-col gap-3 p-4 pb-3">
        {/* Covers the description, so that a click anywhere on it opens the agent. Screen readers can still read the
            texts one by one. */}
        <button
          type="button"
          onClick={callbacks.onOpen}
          aria-label={t('card.open', { name: useAgentName(agent) })}
          className="absolute inset-0 z-1 rounded-t-lg"
        />
        <div className="flex items-start gap-3">
          <AgentAvatar agent={agent} />
          <div className="min-w-0 flex-1 font-medium">
            <span id={id}>
              <AgentTitle agent={agent} />
            </span>
            {key && <p className="truncate font-mono font-normal text-muted-foreground text-xs">{key}</p>}
          </div>
          <AgentStatusBadge status={agent.status} />
        </div>
        {agent.frontmatter && (
          <p className="wrap-anywhere line-clamp-3 text-muted-foreground text-sm">{agent.frontmatter}</p>
        )}
      </div>
      <div className="flex flex-wrap gap-1 border-border border-t px-2 py-1.5">
        <DescribedBy id={id}>
          {useAgentActions(agent, callbacks).map(({ label, icon: Icon, disabledReason, onSelect }) => (
            <IconButton
              key={label}
              label={label}
              disabledReason={disabledReason}
              size="sm"
              className="text-muted-foreground"
              onClick={onSelect}
            >
              <Icon />
              {label}
            </IconButton>
          ))}
        </DescribedBy>
      </div>
    </li>
  )
}
