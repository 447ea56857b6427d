import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useTexts } from '@/foundation/texts/use-texts'
import type { AgentAccessGrant, AgentAccessRole } from './agent-access'
import { logAndRethrow } from './log-and-rethrow'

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
      const response = await ws
        .call<{ agents?: AgentEntry[] | null }>('agents.list', {})
        .catch(logAndRethrow('Failed to fetch agents'))
      return normalizeRows(response?.agents, { name: '' })
    },
  })
}

export function useAgentAccess(agentId: string) {
  const ws = useWs()
  return useQuery({
    queryKey: accessKey(agentId),
    queryFn: async () => {
      const response = await ws
        .call<{ grants?: AgentAccessGrant[] | null }>('agents.access.list', { agentId })
        .catch(logAndRethrow('Failed to fetch agent grants'))
      return response?.grants ?? []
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

function useAccessChange<Input extends object>(agentId: string, action: 'grant' | 'revoke') {
  const { t } = useTexts('admin')
  return useAppMutation({
    mutationFn: (input: Input, { ws }) =>
      ws
        .call(`agents.access.${action}`, { agentId, ...input })
        .catch(logAndRethrow(`Failed to ${action} agent access:`)),
    writes: ['agent-access', agentId],
    invalidates: [accessKey(agentId)],
    successToast: t(`agents.${action}Success`),
    errorToast: () => t('common:errors.serverError'),
  })
}
