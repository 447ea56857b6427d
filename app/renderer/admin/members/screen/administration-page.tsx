import { Bot, Sparkles, Users } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { KeepMountedTab } from '@/foundation/ui/keep-mounted-tab'
import { PageHeader } from '@/foundation/ui/page-header'
import { Tabs, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { AgentAccessTab } from './agent-access-tab'
import { ConversationSummaryCard } from './conversation-summary-card'
import { MembersTab } from './members-tab'

/** The workspace's members, their access to assistants, and the settings for conversation summaries. */
export function AdministrationPage() {
  const { t } = useTexts('admin')
  return (
    <div className="flex flex-col gap-5">
      <PageHeader title={t('title')} description={t('description')} />
      <Tabs defaultValue="users">
        <TabsList>
          <TabsTrigger value="users">
            <Users />
            {t('tabs.users')}
          </TabsTrigger>
          <TabsTrigger value="agents">
            <Bot />
            {t('tabs.agents')}
          </TabsTrigger>
          <TabsTrigger value="summary">
            <Sparkles />
            {t('tabs.summary')}
          </TabsTrigger>
        </TabsList>
        <KeepMountedTab value="users">
          <MembersTab />
        </KeepMountedTab>
        <KeepMountedTab value="agents">
          <AgentAccessTab />
        </KeepMountedTab>
        <KeepMountedTab value="summary">
          <ConversationSummaryCard />
        </KeepMountedTab>
      </Tabs>
    </div>
  )
}
