import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'
import { useChange } from '@/foundation/data/use-change'
import { filledRows } from '@/foundation/data/without-nulls'
import { useTexts } from '@/foundation/texts/use-texts'
import type { AgentAccessGrant, AgentAccessRole } from './agent-access'
import { logFailure } from './log-failure'

/** An assistant in the list of the administration page. */
export interface AgentEntry {
  id: string
  name: string
  agentType?: string
}

export const AGENT_ENTRIES = [...queryKeys.agents.all, 'entries']
const accessKey = (agentId: string) => [...queryKeys.agents.detail(agentId), 'access']

export function useAgentEntries() {
  const ws = useWs()
  return useQuery({
    queryKey: AGENT_ENTRIES,
    queryFn: async () => {
      const answer = await ws
        .call<{ agents?: AgentEntry[] | null }>('agents.list', {})
        .catch(logFailure('Failed to fetch agents'))
      return filledRows(answer?.agents, { name: '' })
    },
  })
}

export function useAgentAccess(agentId: string) {
  const ws = useWs()
  return useQuery({
    queryKey: accessKey(agentId),
    queryFn: async () => {
      const answer = await ws
        .call<{ grants?: AgentAccessGrant[] | null }>('agents.access.list', { agentId })
        .catch(logFailure('Failed to fetch agent grants'))
      return answer?.grants ?? []
    },
    enabled: agentId !== '',
    // Refetched whenever an assistant is selected, since other users may have changed its access.
    staleTime: 0,
  })
}

export function useGrantAccess(agentId: string) {
  return useAccessChange<{ userId: string; role: AgentAccessRole }>(agentId, 'grant')
}

/** Revokes access that was granted directly. Access through a team stays. */
export function useRevokeAccess(agentId: string) {
  return useAccessChange<{ userId: string }>(agentId, 'revoke')
}

function useAccessChange<Input extends object>(agentId: string, what: 'grant' | 'revoke') {
  const { t } = useTexts('admin')
  return useChange({
    send: (input: Input, { ws }) =>
      ws.call(`agents.access.${what}`, { agentId, ...input }).catch(logFailure(`Failed to ${what} agent access:`)),
    writes: ['agent-access', agentId],
    stale: [accessKey(agentId)],
    done: t(`agents.${what}Success`),
    failed: () => t('common:errors.serverError'),
  })
}
