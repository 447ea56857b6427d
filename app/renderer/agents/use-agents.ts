import { useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useWs } from '@/foundation/connection/use-ws'
import { useChange } from '@/foundation/data/use-change'
import { withoutNulls } from '@/foundation/data/without-nulls'
import { useTexts } from '@/foundation/texts/use-texts'
import type { Agent, CreateAgentRequest } from './agent'

/** The workspace's agents, one cached list for every screen. One that is older than `staleTime` is read again. */
export function useAgents(staleTime = 60_000) {
  const ws = useWs()
  const http = useHttp()
  const queryClient = useQueryClient()
  const query = useQuery({
    queryKey: queryKeys.agents.all,
    queryFn: () => loadAgents(http, ws, queryClient.getQueryData(queryKeys.agents.all)),
    staleTime,
  })

  return {
    /** For `DataState`. */
    query,
    agents: query.data ?? NO_AGENTS,
    loading: query.isPending,
    error: query.error ? messageOf(query.error) : undefined,
    /** Marks everything about agents stale; settles when what is on screen has been fetched again. */
    refresh: () => queryClient.invalidateQueries({ queryKey: queryKeys.agents.all }),
  }
}

/** What changes the list of agents. Once a change has run, the list holds it. */
export function useAgentChanges() {
  const http = useHttp()
  const queryClient = useQueryClient()
  const { t } = useTexts('agents')
  const stale = [queryKeys.agents.all]

  /** An agent that is gone may still be on screen, where asking for it again would only fail. */
  async function forget(agentId: string) {
    await queryClient.invalidateQueries({
      queryKey: queryKeys.agents.all,
      predicate: ({ queryKey }) => queryKey[1] !== agentId,
    })
    queryClient
      .getQueryCache()
      .find({ queryKey: queryKeys.agents.detail(agentId) })
      ?.reset()
  }

  return {
    createAgent: useChange({
      creates: true,
      send: (request: CreateAgentRequest) => http.post<Agent>('/v1/agents', request),
      stale,
      done: (_, request) => [t('toast.created'), t('toast.createdDesc', { name: nameOf(request) })],
      failed: t('toast.createFailed'),
    }),
    deleteAgent: useChange({
      send: async (agentId: string) => {
        await http.delete(agentAddress(agentId))
        await forget(agentId)
      },
      writes: (agentId) => ['agent', agentId],
      staleWhenLost: stale,
      done: t('toast.deleted'),
      failed: t('toast.deleteFailed'),
    }),
    /** Gives the copy. */
    duplicateAgent: useChange({
      key: ['duplicate-agent'],
      creates: true,
      send: (agentId: string) => http.post<Agent>(`${agentAddress(agentId)}/duplicate`, {}),
      stale,
      done: (copy) => [t('toast.duplicated'), t('toast.duplicatedDesc', { name: nameOf(copy) })],
      failed: t('toast.duplicateFailed'),
    }),
    /** Has the instruction files written again. Without toasts: the summoning dialog shows what becomes of it. */
    resummonAgent: useChange({
      key: ['resummon-agent'],
      send: (agentId: string) => http.post(`${agentAddress(agentId)}/resummon`),
      failed: false,
    }),
    cancelSummonAgent: useChange({
      send: (agentId: string) => http.post(`${agentAddress(agentId)}/cancel-summon`),
      failed: false,
    }),
    /** How the agent is now, whatever the list says. */
    fetchAgentStatus: async (agentId: string) => (await http.get<Agent>(agentAddress(agentId))).status,
  }
}

/** One agent for its editor. `query` tells loading and failure apart from an agent; there is no stand-in record. */
export function useAgentDetail(agentId: string) {
  const http = useHttp()
  const queryClient = useQueryClient()
  const { t } = useTexts('agents')
  const queryKey = queryKeys.agents.detail(agentId)
  const load = async () => readAgent(await http.get<Agent>(agentAddress(agentId)))
  const query = useQuery({
    queryKey,
    queryFn: load,
    enabled: !!agentId,
    staleTime: 60_000,
  })

  return {
    query,
    agent: query.data,
    /**
     * Sends only the fields that `changesOver` gives. It gets the agent as it is stored by then, since the server
     * replaces each configuration as a whole.
     */
    updateAgent: useChange({
      async send(changesOver: (stored: Agent) => Partial<Agent>) {
        const stored = await load()
        const changes = changesOver(stored)
        await http.put(agentAddress(agentId), changes)
        // A form that lets go of its edits must not fall back to the old values when the reload fails.
        queryClient.setQueryData<Agent>(queryKey, { ...stored, ...changes })
      },
      writes: ['agent', agentId],
      stale: [queryKeys.agents.all],
      done: t('toast.updated'),
      failed: t('toast.updateFailed'),
    }),
  }
}

/** Saves what is changed of the stored agent; rejects after its toast. */
export type UpdateAgent = ReturnType<typeof useAgentDetail>['updateAgent']['run']

/** Older servers send null for parts of a configuration that aren't set, lists among them. */
function readAgent(agent: Agent): Agent {
  const configs = CONFIGS.flatMap((name) => (agent[name] ? [[name, withoutNulls(agent[name])]] : []))
  return { ...agent, ...Object.fromEntries(configs) }
}

const CONFIGS = [
  'memory_config',
  'subagents_config',
  'tools_config',
  'workspace_sharing',
  'compaction_config',
  'context_pruning',
  'sandbox_config',
] as const satisfies (keyof Agent)[]

/** The same list object every time, so that nothing derived from it is made anew while there is none. */
const NO_AGENTS: Agent[] = []

async function loadAgents(http: HttpClient, ws: GatewayClient, known: Agent[] = []): Promise<Agent[]> {
  const ask = () => http.get<{ agents?: Agent[] | null }>('/v1/agents')
  // What a closed laptop has cut is there at the second try.
  const answer = await ask().catch(() => (ws.isAway ? undefined : ask().catch(() => undefined)))
  if (answer?.agents?.length) return answer.agents.map((agent) => ({ ...agent, status: agent.status ?? '' }))
  // A server that is gone for a moment must not empty every list and picker.
  if (ws.isAway) return answer ? [] : known
  const listed = await ws.call<{ agents?: GatewayAgent[] | null }>('agents.list')
  // One request that failed must not leave everybody without names.
  return (listed.agents ?? []).map(
    (entry) => known.find(({ id, agent_key }) => [id, agent_key].includes(entry.id)) ?? agentFromGateway(entry),
  )
}

interface GatewayAgent {
  id: string
  model: string
  agentType?: string
  isRunning?: boolean
}

/** The gateway knows less about an agent than the REST list, and names it by its id. */
function agentFromGateway(entry: GatewayAgent): Agent {
  return {
    id: entry.id,
    agent_key: entry.id,
    owner_id: '',
    provider: '',
    model: entry.model,
    context_window: 0,
    max_tool_iterations: 0,
    workspace: '',
    restrict_to_workspace: false,
    agent_type: entry.agentType === 'predefined' ? 'predefined' : 'open',
    is_default: false,
    status: entry.isRunning ? 'active' : 'inactive',
  }
}

function agentAddress(agentId: string): string {
  return `/v1/agents/${pathSegment(agentId)}`
}

function nameOf(agent: Partial<Pick<Agent, 'display_name' | 'agent_key'>>): string {
  return agent.display_name || agent.agent_key || 'Agent'
}

function messageOf(failure: unknown): string {
  return failure instanceof Error ? failure.message : 'Failed to load agents'
}
