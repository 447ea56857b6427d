import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'
import { useChange } from '@/foundation/data/use-change'
import type { ContactMap } from '@/foundation/people/contact'
import { useTexts } from '@/foundation/texts/use-texts'
import { type ConfigPermission, permissionMetadata } from './permission-rules'

/** An agent's permission rules, with mutations to grant and revoke them. */
export function useAgentPermissions(agentId: string) {
  const ws = useWs()
  const { t } = useTexts('agents')
  const queryKey = [...queryKeys.config.all, 'permissions', agentId]
  const query = useQuery({
    queryKey,
    queryFn: async () => {
      const answer = await ws.call<{ permissions?: ConfigPermission[] | null }>('config.permissions.list', {
        agentId,
      })
      return answer?.permissions ?? []
    },
    staleTime: 0,
    retry: false,
  })

  return {
    query,
    /** Stores the user's name with the rule if it is known. */
    grant: useChange({
      async send({ scope, configType, userId, permission }: NewPermission, { http }) {
        const answer = await http
          .get<{ contacts?: ContactMap }>('/v1/contacts/resolve', { ids: userId })
          .catch(() => undefined)
        const metadata = permissionMetadata(userId, answer?.contacts)
        const rule = { agentId, scope, configType, userId, permission, metadata }
        await ws.call('config.permissions.grant', rule)
      },
      writes: ['agent-permissions', agentId],
      stale: [queryKey],
      done: t('toast.permissionGranted'),
      failed: t('toast.permissionGrantFailed'),
    }),
    revoke: useChange({
      send: ({ scope, configType, userId }: ConfigPermission) =>
        ws.call('config.permissions.revoke', { agentId, scope, configType, userId }),
      writes: ['agent-permissions', agentId],
      stale: [queryKey],
      done: t('toast.permissionRevoked'),
      failed: t('toast.permissionRevokeFailed'),
    }),
  }
}

export type NewPermission = Omit<ConfigPermission, 'id' | 'metadata'>
