import { ArrowLeft } from 'lucide-react'
import type { Agent } from '@/agents/agent'
import { type UpdateAgent, useAgentDetail } from '@/agents/use-agents'
import { useDuplicateAgent } from '@/agents/use-duplicate-agent'
import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { clearUnsaved } from '@/foundation/leaving/leave-guards'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { DetailSkeleton } from '@/foundation/ui/detail-skeleton'
import { KeepMountedTab } from '@/foundation/ui/keep-mounted-tab'
import { Tabs, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { useHookTask } from '@/resources/hooks/hook-task-dialogs'
import { useHeartbeat } from '../heartbeat/use-heartbeat'
import { AgentHooksTab } from '../hooks/agent-hooks-tab'
import { AgentInstancesTab } from '../instances/agent-instances-tab'
import { AgentPermissionsTab } from '../permissions/agent-permissions-tab'
import { AgentSettingsTab } from '../settings/agent-settings-tab'
import { AgentChannelsTab } from './agent-channels-tab'
import { AgentDetailDialogs, useAgentDialog } from './agent-detail-dialogs'
import { AgentDetailHeader } from './agent-detail-header'

export type AgentTab = 'agent' | 'channels' | 'permissions' | 'hooks' | 'instances'

interface AgentDetailEditorProps {
  agentId: string
  tab: AgentTab
  onTabChange: (tab: AgentTab) => void
  onBack: () => void
}

/**
 * The tabs of one agent. If it can't be loaded, only the error is shown: an empty form could overwrite the stored
 * settings.
 */
export function AgentDetailEditor({ agentId, onBack, ...tabs }: AgentDetailEditorProps) {
  const { t } = useTexts('agents')
  const { query, updateAgent } = useAgentDetail(agentId)
  const fresh = useFreshRecord(query)
  return (
    <div className="flex flex-col gap-4">
      {!!fresh.error && !fresh.data && (
        <Button type="button" variant="ghost" className="-ml-3 self-start" onClick={onBack}>
          <ArrowLeft />
          {t('common:back')}
        </Button>
      )}
      <DataState query={fresh} skeleton={<DetailSkeleton tabs={3} />}>
        {(loaded) => <LoadedAgent agent={loaded} onUpdate={updateAgent.mutateAsync} onBack={onBack} {...tabs} />}
      </DataState>
    </div>
  )
}

interface LoadedAgentProps extends Omit<AgentDetailEditorProps, 'agentId'> {
  agent: Agent
  onUpdate: UpdateAgent
}

function LoadedAgent({ agent, onUpdate, onBack, tab, onTabChange }: LoadedAgentProps) {
  const { t } = useTexts('agents')
  const heartbeat = useHeartbeat(agent.id)
  const dialog = useAgentDialog()
  const duplicate = useDuplicateAgent()
  const hookTask = useHookTask()
  const tabs = agent.agent_type === 'predefined' ? TABS : TABS.filter((one) => one !== 'instances')
  const selected = tabs.includes(tab) ? tab : 'agent'
  const contents = {
    agent: (
      <AgentSettingsTab
        agent={agent}
        onUpdate={onUpdate}
        heartbeat={heartbeat}
        onViewHooks={() => onTabChange('hooks')}
        onAddHook={() => {
          onTabChange('hooks')
          hookTask.open({ kind: 'create' })
        }}
      />
    ),
    channels: <AgentChannelsTab agentId={agent.id} />,
    permissions: <AgentPermissionsTab agentId={agent.id} />,
    hooks: <AgentHooksTab agentId={agent.id} task={hookTask} />,
    instances: <AgentInstancesTab agentId={agent.id} />,
  }

  return (
    <>
      <AgentDetailHeader
        agent={agent}
        heartbeat={heartbeat}
        onSystemPrompt={() => dialog.open('prompt')}
        onHeartbeat={() => dialog.open('heartbeat')}
        onAdvanced={() => dialog.open('advanced')}
        onDuplicate={() => duplicate.mutate(agent.id)}
        duplicating={duplicate.isPending}
        onDelete={() => dialog.open('delete')}
      />
      <Tabs value={selected} onValueChange={onTabChange}>
        <TabsList>
          {tabs.map((one) => (
            <TabsTrigger key={one} value={one}>
              {t(`detail.tabs.${one}`)}
            </TabsTrigger>
          ))}
        </TabsList>
        {tabs.map((one) => (
          <KeepMountedTab key={one} value={one}>
            {contents[one]}
          </KeepMountedTab>
        ))}
      </Tabs>
      <AgentDetailDialogs
        state={dialog}
        agent={agent}
        heartbeat={heartbeat}
        onUpdate={onUpdate}
        onDeleted={() => {
          clearUnsaved()
          onBack()
        }}
      />
    </>
  )
}

const TABS: AgentTab[] = ['agent', 'channels', 'permissions', 'hooks', 'instances']
