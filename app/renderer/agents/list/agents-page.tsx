import { Plus, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { agentPath, ROUTES } from '@/foundation/routes'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { PageHeader } from '@/foundation/ui/page-header'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { Agent, CreateAgentRequest } from '../agent'
import { CreateAgentDialog } from '../create/create-agent-dialog'
import { DeleteAgentDialog } from '../delete-agent-dialog'
import { AgentSummoningDialog } from '../summoning/agent-summoning-dialog'
import { useAgentChanges, useAgents } from '../use-agents'
import { useDuplicateAgent } from '../use-duplicate-agent'
import type { AgentCallbacks } from './agent-actions'
import { AgentList } from './agent-list'

export function AgentsPage() {
  const { t } = useTexts('agents')
  const navigate = useNavigate()
  const { canManage } = useRights()
  const { query, refresh } = useAgents()
  const { createAgent, resummonAgent, cancelSummonAgent, fetchAgentStatus } = useAgentChanges()
  const duplicate = useDuplicateAgent()
  const creation = useDialog()
  const deletion = useDialog<Agent>()
  const [summoning, setSummoning] = useState<Agent>()

  async function create(request: CreateAgentRequest) {
    const agent = await createAgent.mutateAsync(request)
    const mode = agent?.other_config?.prompt_mode
    if (agent?.status === 'summoning' && mode !== 'none' && mode !== 'minimal') setSummoning(agent)
  }

  const callbacksFor = (agent: Agent): AgentCallbacks => ({
    onOpen: () => (agent.status === 'summoning' ? setSummoning(agent) : navigate(agentPath(agent.id))),
    onDuplicate: () => duplicate.mutate(agent.id),
    onResummon: () =>
      resummonAgent.mutateAsync(agent.id).then(
        () => setSummoning(agent),
        () => {},
      ),
    onDelete: () => deletion.open(agent),
  })

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('list.title')}
        description={t('list.description')}
        actions={
          <>
            {canManage && (
              <Button type="button" variant="outline" onClick={() => navigate(ROUTES.AGENT_SUMMON)}>
                <Sparkles />
                {t('list.import')}
              </Button>
            )}
            <Button type="button" onClick={() => creation.open(true)}>
              <Plus />
              {t('list.create')}
            </Button>
          </>
        }
      />
      <AgentList query={query} callbacksFor={callbacksFor} />
      <CreateAgentDialog {...creation.dialog} onCreate={create} />
      {summoning && (
        <AgentSummoningDialog
          key={summoning.id}
          agentId={summoning.id}
          agentName={summoning.display_name || summoning.agent_key}
          onClosed={() => setSummoning(undefined)}
          onCompleted={refresh}
          fetchStatus={fetchAgentStatus}
          onResummon={resummonAgent.mutateAsync}
          onCancel={cancelSummonAgent.mutateAsync}
        />
      )}
      {deletion.subject && (
        <DeleteAgentDialog {...deletion.dialog} agent={deletion.subject} description={t('delete.listDescription')} />
      )}
    </div>
  )
}
