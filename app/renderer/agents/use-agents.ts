import { useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useWs } from '@/foundation/connection/use-ws'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useTexts } from '@/foundation/texts/use-texts'
import type { Agent, CreateAgentRequest } from './agent'

/** The workspace's agents. All screens share one cached list, which is refetched if it is older than `staleTime`. */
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
    /** Invalidates all data of agents. Resolves when the visible data has been refetched. */
    refresh: () => queryClient.invalidateQueries({ queryKey: queryKeys.agents.all }),
  }
}

/** Mutations of agents. Those that change the list resolve after it was refetched. */
export function useAgentChanges() {
  const http = useHttp()
  const queryClient = useQueryClient()
  const { t } = useTexts('agents')
  const invalidates = [queryKeys.agents.all]

  /** Refetches everything but the deleted agent, which may still be on screen: its request would fail. */
  async function refetchOthers(agentId: string) {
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
    createAgent: useAppMutation({
      creates: true,
      mutationFn: (request: CreateAgentRequest) => http.post<Agent>('/v1/agents', request),
      invalidates,
      successToast: (_, request) => [t('toast.created'), t('toast.createdDesc', { name: nameOf(request) })],
      errorToast: t('toast.createFailed'),
    }),
    deleteAgent: useAppMutation({
      mutationFn: async (agentId: string) => {
        await http.delete(agentEndpoint(agentId))
        await refetchOthers(agentId)
      },
      writes: (agentId) => ['agent', agentId],
      invalidatesWhenLost: invalidates,
      successToast: t('toast.deleted'),
      errorToast: t('toast.deleteFailed'),
    }),
    /** Resolves with the copy. */
    duplicateAgent: useAppMutation({
      mutationKey: ['duplicate-agent'],
      creates: true,
      mutationFn: (agentId: string) => http.post<Agent>(`${agentEndpoint(agentId)}/duplicate`, {}),
      invalidates,
      successToast: (copy) => [t('toast.duplicated'), t('toast.duplicatedDesc', { name: nameOf(copy) })],
      errorToast: t('toast.duplicateFailed'),
    }),
    /**
     * Lets the server write the instruction files again. Shows no toasts, since the summoning dialog shows the outcome.
     */
    resummonAgent: useAppMutation({
      mutationKey: ['resummon-agent'],
      mutationFn: (agentId: string) => http.post(`${agentEndpoint(agentId)}/resummon`),
      errorToast: false,
    }),
    cancelSummonAgent: useAppMutation({
      mutationFn: (agentId: string) => http.post(`${agentEndpoint(agentId)}/cancel-summon`),
      errorToast: false,
    }),
    /** The current status. The list may be outdated. */
    fetchAgentStatus: async (agentId: string) => (await http.get<Agent>(agentEndpoint(agentId))).status,
  }
}

/** Loads an agent for its editor. While `agent` is undefined, `query` tells whether it is loading or has failed. */
export function useAgentDetail(agentId: string) {
  const http = useHttp()
  const queryClient = useQueryClient()
  const { t } = useTexts('agents')
  const queryKey = queryKeys.agents.detail(agentId)
  const load = async () => readAgent(await http.get<Agent>(agentEndpoint(agentId)))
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
     * Saves only the fields that `buildChanges` returns. It gets the latest stored agent, because the server replaces
     * each configuration as a whole.
     */
    updateAgent: useAppMutation({
      async mutationFn(buildChanges: (stored: Agent) => Partial<Agent>) {
        const stored = await load()
        const changes = buildChanges(stored)
        await http.put(agentEndpoint(agentId), changes)
        // Otherwise the form would show the old values again if the refetch fails.
        queryClient.setQueryData<Agent>(queryKey, { ...stored, ...changes })
      },
      writes: ['agent', agentId],
      invalidates: [queryKeys.agents.all],
      successToast: t('toast.updated'),
      errorToast: t('toast.updateFailed'),
    }),
  }
}

/** Saves changes of the stored agent. If it rejects, a toast has shown the error. */
export type UpdateAgent = ReturnType<typeof useAgentDetail>['updateAgent']['mutateAsync']

/** Older servers send null for unset parts of a configuration, including lists. */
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

/** A constant, so that values derived from it stay memoized while there are no agents. */
const NO_AGENTS: Agent[] = []

async function loadAgents(http: HttpClient, ws: GatewayClient, known: Agent[] = []): Promise<Agent[]> {
  const fetchAgents = () => http.get<{ agents?: Agent[] | null }>('/v1/agents')
  // The second attempt succeeds after a short interruption, for example when a laptop was opened again.
  const response = await fetchAgents().catch(() => (ws.isOffline ? undefined : fetchAgents().catch(() => undefined)))
  if (response?.agents?.length) return response.agents.map((agent) => ({ ...agent, status: agent.status ?? '' }))
  // Keeps the known agents while offline. Otherwise every list and picker would be empty.
  if (ws.isOffline) return response ? [] : known
  const listed = await ws.call<{ agents?: GatewayAgent[] | null }>('agents.list')
  // The gateway sends no names, so known agents are kept. Otherwise one failed request would hide all names.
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

/** The gateway sends fewer fields than the REST list, and no key. */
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

function agentEndpoint(agentId: string): string {
  return `/v1/agents/${pathSegment(agentId)}`
}

function nameOf(agent: Partial<Pick<Agent, 'display_name' | 'agent_key'>>): string {
  return agent.display_name || agent.agent_key || 'Agent'
}

function messageOf(failure: unknown): string {
  return failure instanceof Error ? failure.message : 'Failed to load agents'
}
