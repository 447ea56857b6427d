import { Star } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { AGENT_KEY_UUID_PATTERN, type Agent, getAgentDisplayName } from '../agent'

export function useAgentName(agent: Agent): string {
  const { t } = useTexts('agents')
  return getAgentDisplayName(agent, t('card.unnamedAgent'))
}

/** An agent's name with the default agent's star; under it the key, where it says more than the name. */
export function AgentName({ agent, className }: { agent: Agent; className?: string }) {
  const { t } = useTexts('agents')
  const name = useAgentName(agent)
  const showsKey = agent.display_name && !AGENT_KEY_UUID_PATTERN.test(agent.agent_key)
  return (
    <span className={cn('flex min-w-0 flex-col', className)}>
      <span className="flex items-center gap-1.5">
        <span className="truncate font-medium">{name}</span>
        {agent.is_default && (
          <Star
            role="img"
            aria-label={t('card.defaultAgent')}
            className="size-3.5 shrink-0 fill-warning text-warning"
          />
        )}
      </span>
      {showsKey && <span className="truncate font-mono text-muted-foreground text-xs">{agent.agent_key}</span>}
    </span>
  )
}
