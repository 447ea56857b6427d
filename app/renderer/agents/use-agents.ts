import { useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import { GATEWAY_METHODS } from '@/foundation/connection/gateway-methods'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp, useWs } from '@/foundation/connection/use-ws'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { useAuthStore } from '@/foundation/session/auth-store'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import type { Agent, AgentStatus, CreateAgentRequest } from './agent'

/** The workspace's agents, one cached list for every screen, and what changes them. */
export function useAgents() {
  const ws = useWs()
  const http = useHttp()
  const queryClient = useQueryClient()
  const connected = useAuthStore((state) => state.connected)
  const query = useQuery({
    queryKey: queryKeys.agents.all,
    queryFn: () => loadAgents(http, ws, queryClient.getQueryData(queryKeys.agents.all)),
    enabled: connected,
    staleTime: 60_000,
  })
  /** Marks everything about agents stale; settles when what is on screen has been fetched again. */
  const refresh = () => queryClient.invalidateQueries({ queryKey: queryKeys.agents.all })
  /** The same after an agent is gone. It may still be on screen, where asking for it again would only fail. */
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
    agents: query.data ?? NO_AGENTS,
    loading: query.isPending,
    error: query.error ? messageOf(query.error) : undefined,
    refresh,
    ...agentChanges(http, refresh, forget),
  }
}

/** One agent for its editor. `query` tells loading and failure apart from an agent; there is no stand-in record. */
export function useAgentDetail(agentId: string | undefined) {
  const http = useHttp()
  const queryClient = useQueryClient()
  const query = useQuery({
    queryKey: queryKeys.agents.detail(agentId ?? ''),
    queryFn: () => http.get<Agent>(agentAddress(agentId ?? '')),
    enabled: !!agentId,
    staleTime: 60_000,
  })

  /** Sends only the fields given. Shows its own toasts; a failure also reaches the caller, who keeps the edits. */
  async function updateAgent(changes: Partial<Agent>): Promise<void> {
    if (!agentId) return
    await withFailureToast('agents:toast.updateFailed', () => http.put(agentAddress(agentId), changes))
    // Shown at once: a form that lets go of its edits must not fall back to the old values until the reload lands.
    queryClient.setQueryData<Agent>(queryKeys.agents.detail(agentId), (agent) => agent && { ...agent, ...changes })
    queryClient.invalidateQueries({ queryKey: queryKeys.agents.all })
    toast.success(translator.t('agents:toast.updated'))
  }

  return { query, agent: query.data, loading: query.isLoading, updateAgent }
}

/** The same list object every time, so that nothing derived from it is made anew while there is none. */
const NO_AGENTS: Agent[] = []

async function loadAgents(http: HttpClient, ws: GatewayClient, known: Agent[] = []): Promise<Agent[]> {
  const answer = await http.get<{ agents?: Agent[] }>('/v1/agents').catch(() => undefined)
  if (answer?.agents?.length) return answer.agents
  // A server that is gone for a moment must not empty every list and picker.
  if (!ws.isConnected) return answer ? [] : known
  const listed = await ws.call<{ agents?: GatewayAgent[] }>(GATEWAY_METHODS.AGENTS_LIST)
  return (listed.agents ?? []).map(agentFromGateway)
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

/** Each settles once the list has been fetched again, so whoever waited for it finds the change there. */
function agentChanges(http: HttpClient, refresh: () => Promise<void>, forget: (agentId: string) => Promise<void>) {
  return {
    async createAgent(request: CreateAgentRequest): Promise<Agent> {
      const agent = await withFailureToast('agents:toast.createFailed', () => http.post<Agent>('/v1/agents', request))
      await refresh()
      toast.success(translator.t('agents:toast.created'), `${nameOf(request)} has been added`)
      return agent
    },
    async deleteAgent(agentId: string): Promise<void> {
      await withFailureToast('agents:toast.deleteFailed', () => http.delete(agentAddress(agentId)))
      await forget(agentId)
      toast.success(translator.t('agents:toast.deleted'))
    },
    async duplicateAgent(agentId: string, name?: string): Promise<Agent> {
      const copy = await withFailureToast('agents:toast.duplicateFailed', () =>
        http.post<Agent>(`${agentAddress(agentId)}/duplicate`, { name }),
      )
      await refresh()
      toast.success(translator.t('agents:toast.duplicated'), `${nameOf(copy)} has been duplicated`)
      return copy
    },
    /** As it is now, whatever the list says. */
    async fetchAgentStatus(agentId: string): Promise<AgentStatus> {
      return (await http.get<Agent>(agentAddress(agentId))).status
    },
    /** Has the instruction files written again. Without toasts: the summoning dialog shows what becomes of it. */
    async resummonAgent(agentId: string): Promise<void> {
      await http.post(`${agentAddress(agentId)}/resummon`)
    },
    async cancelSummonAgent(agentId: string): Promise<void> {
      await http.post(`${agentAddress(agentId)}/cancel-summon`)
    },
  }
}

async function withFailureToast<Answer>(
  title: Parameters<typeof translator.t>[0],
  send: () => Promise<Answer>,
): Promise<Answer> {
  try {
    return await send()
  } catch (failure) {
    toast.error(translator.t(title), getErrorMessage(failure))
    throw failure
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
