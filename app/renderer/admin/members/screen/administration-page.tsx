import { Bot, Sparkles, Users } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { PageHeader } from '@/foundation/ui/page-header'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { AgentAccessTab } from './agent-access-tab'
import { ConversationSummaryCard } from './conversation-summary-card'
import { MembersTab } from './members-tab'

/** Who belongs to the workspace, who may use which assistant, and when conversations are summarized. */
export function AdministrationPage() {
  const { t } = useTexts('admin', 'config')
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
        {/* What was chosen and typed stays while another tab is looked at. */}
        <TabsContent value="users" keepMounted>
          <MembersTab />
        </TabsContent>
        <TabsContent value="agents" keepMounted>
          <AgentAccessTab />
        </TabsContent>
        <TabsContent value="summary" keepMounted>
          <ConversationSummaryCard />
        </TabsContent>
      </Tabs>
    </div>
  )
}
