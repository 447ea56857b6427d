import { CircleAlert, Plus, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { agentPath, ROUTES } from '@/foundation/routes'
import { hasMinimumRole, useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { PageHeader } from '@/foundation/ui/page-header'
import type { Agent, CreateAgentRequest } from '../agent'
import { CreateAgentDialog } from '../create/create-agent-dialog'
import { DeleteAgentDialog } from '../delete-agent-dialog'
import { AgentSummoningDialog } from '../summoning/agent-summoning-dialog'
import { useAgents } from '../use-agents'
import { useDuplicateAgent } from '../use-duplicate-agent'
import type { AgentActions } from './agent-actions'
import { AgentList } from './agent-list'

/** The agents of the workspace: found, opened, created, duplicated, imported again and deleted. */
export function AgentsPage() {
  const { t } = useTexts('agents', 'common')
  const navigate = useNavigate()
  const mayImport = useAuthStore((state) => hasMinimumRole(state.role, 'admin'))
  const { agents, loading, error, refresh, ...changes } = useAgents()
  const duplicate = useDuplicateAgent()
  const [creating, setCreating] = useState(false)
  const [toDelete, setToDelete] = useState<Agent>()
  const [summoning, setSummoning] = useState<Agent>()

  async function create(request: CreateAgentRequest) {
    const agent = await changes.createAgent(request)
    const mode = agent?.other_config?.prompt_mode
    if (agent?.status === 'summoning' && mode !== 'none' && mode !== 'minimal') setSummoning(agent)
  }

  const actionsOf = (agent: Agent): AgentActions => ({
    onOpen: () => (agent.status === 'summoning' ? setSummoning(agent) : navigate(agentPath(agent.id))),
    onDuplicate: () => duplicate.start(agent.id),
    onResummon: () =>
      changes.resummonAgent(agent.id).then(
        () => setSummoning(agent),
        () => {},
      ),
    ...(agent.is_default
      ? { deleteDisabledReason: t('card.cannotDeleteDefault') }
      : { onDelete: () => setToDelete(agent) }),
  })

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('list.title')}
        description={t('list.description')}
        actions={
          <>
            {mayImport && (
              <Button type="button" variant="outline" onClick={() => navigate(ROUTES.AGENT_SUMMON)}>
                <Sparkles />
                {t('list.import')}
              </Button>
            )}
            <Button type="button" onClick={() => setCreating(true)}>
              <Plus />
              {t('list.create')}
            </Button>
          </>
        }
      />
      {error !== undefined && (
        <Alert variant="destructive" icon={<CircleAlert />}>
          <AlertDescription>{t('list.loadFailed', { message: error })}</AlertDescription>
          <Button
            type="button"
            variant="outline"
            size="sm"
            className="mt-1.5 w-fit"
            disabled={loading}
            onClick={refresh}
          >
            {t('common:retry')}
          </Button>
        </Alert>
      )}
      <AgentList agents={agents} loading={loading} failed={error !== undefined} actionsOf={actionsOf} />
      <CreateAgentDialog open={creating} onOpenChange={setCreating} onCreate={create} />
      {summoning && (
        <AgentSummoningDialog
          key={summoning.id}
          agentId={summoning.id}
          agentName={summoning.display_name || summoning.agent_key}
          onClosed={() => setSummoning(undefined)}
          onCompleted={refresh}
          fetchStatus={changes.fetchAgentStatus}
          onResummon={changes.resummonAgent}
          onCancel={changes.cancelSummonAgent}
        />
      )}
      <DeleteAgentDialog
        agent={toDelete}
        description={t('delete.listDescription')}
        onClose={() => setToDelete(undefined)}
      />
    </div>
  )
}
