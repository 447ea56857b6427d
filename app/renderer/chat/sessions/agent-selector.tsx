import { Bot, MessagesSquare } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Agent } from '@/agents/agent'
import { useAgentLabel } from '@/agents/use-agent-label'
import { useTexts } from '@/foundation/texts/use-texts'
import { Select, SelectContent, SelectItem, SelectTrigger } from '@/foundation/ui/select'
import { useActiveAgents } from './use-active-agents'

interface AgentSelectorProps {
  /** The key of an agent, or an empty string for all conversations. */
  value: string
  onChange: (agentKey: string) => void
}

/** Filters the conversations by agent. */
export function AgentSelector({ value, onChange }: AgentSelectorProps) {
  const { t } = useTexts('chat')
  const { agents, query } = useActiveAgents()
  const agentLabel = useAgentLabel()
  const chosen = agents.find(({ agent_key }) => agent_key === value)
  return (
    <Select value={value} onValueChange={onChange}>
      <SelectTrigger aria-label={t('sidebar.filterByAgent')} className="w-full">
        {value ? (
          <OptionLabel icon={<AgentIcon agent={chosen} />}>{agentLabel(value) ?? value}</OptionLabel>
        ) : (
          <OptionLabel icon={<MessagesSquare aria-hidden />}>{t('sidebar.allConversations')}</OptionLabel>
        )}
      </SelectTrigger>
      <SelectContent>
        {agents.length === 0 && query.isSuccess && (
          <SelectItem value="none" disabled>
            {t('sidebar.noAgents')}
          </SelectItem>
        )}
        <SelectItem value="">
          <OptionLabel icon={<MessagesSquare aria-hidden />}>{t('sidebar.allConversations')}</OptionLabel>
        </SelectItem>
        {agents.map((agent) => (
          <SelectItem key={agent.agent_key} value={agent.agent_key}>
            <OptionLabel icon={<AgentIcon agent={agent} />}>{agentLabel(agent.id)}</OptionLabel>
            {agent.is_default && (
              <span className="ml-auto shrink-0 text-muted-foreground text-xs">{t('sidebar.defaultAgent')}</span>
            )}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}

function OptionLabel({ icon, children }: { icon: ReactNode; children: ReactNode }) {
  return (
    <span className="flex min-w-0 items-center gap-2 [&_svg]:size-4 [&_svg]:shrink-0 [&_svg]:text-muted-foreground">
      <span className="flex w-5 shrink-0 justify-center">{icon}</span>
      <span className="truncate">{children}</span>
    </span>
  )
}

/** The agent's emoji, or a robot if it has none or was deleted. */
export function AgentIcon({ agent }: { agent: Pick<Agent, 'emoji'> | undefined }) {
  return agent?.emoji ? (
    <span aria-hidden className="leading-none">
      {agent.emoji}
    </span>
  ) : (
    <Bot aria-hidden />
  )
}
