import { Star } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { AGENT_KEY_UUID_PATTERN, type Agent, getAgentDisplayName } from '../agent'

export function useAgentName(agent: Agent): string {
  const { t } = useTexts('agents')
  return getAgentDisplayName(agent, t('card.unnamedAgent'))
}

/** An agent's name, with a star for the workspace's default agent. */
export function AgentTitle({ agent }: { agent: Agent }) {
  const { t } = useTexts('agents')
  return (
    <span className="flex min-w-0 items-center gap-1.5">
      <span className="truncate">{useAgentName(agent)}</span>
      {agent.is_default && (
        <Star role="img" aria-label={t('card.defaultAgent')} className="size-3.5 shrink-0 fill-warning text-warning" />
      )}
    </span>
  )
}

/** The agent's key, unless it is a UUID or already shown as the name. */
export function shownKey(agent: Agent): string | undefined {
  return agent.display_name && !AGENT_KEY_UUID_PATTERN.test(agent.agent_key) ? agent.agent_key : undefined
}
