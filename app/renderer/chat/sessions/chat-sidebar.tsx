import { Plus } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { AgentSelector } from './agent-selector'
import { SessionList, type SessionListProps } from './session-list'

interface ChatSidebarProps extends SessionListProps {
  agentFilter: string
  onAgentFilterChange: (agentKey: string) => void
  onNewChat: () => void
}

export function ChatSidebar({ agentFilter, onAgentFilterChange, onNewChat, ...list }: ChatSidebarProps) {
  const { t } = useTexts('chat')
  return (
    <div className="flex h-full min-h-0 flex-col">
      <div className="flex flex-col gap-2 p-3 pb-2">
        <AgentSelector value={agentFilter} onChange={onAgentFilterChange} />
        <Button type="button" variant="outline" onClick={onNewChat}>
          <Plus />
          {t('sidebar.newChat')}
        </Button>
      </div>
      <nav aria-label={t('sidebar.title')} className="flex min-h-0 flex-1 flex-col">
        <SessionList {...list} />
      </nav>
    </div>
  )
}
