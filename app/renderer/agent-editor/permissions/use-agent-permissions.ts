import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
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
      const response = await ws.call<{ permissions?: ConfigPermission[] | null }>('config.permissions.list', {
        agentId,
      })
      return response?.permissions ?? []
    },
    staleTime: 0,
    retry: false,
  })

  return {
    query,
    /** Stores the user's name with the rule if it is known. */
    grant: useAppMutation({
      async mutationFn({ scope, configType, userId, permission }: NewPermission, { http }) {
        const response = await http
          .get<{ contacts?: ContactMap }>('/v1/contacts/resolve', { ids: userId })
          .catch(() => undefined)
        const metadata = permissionMetadata(userId, response?.contacts)
        const rule = { agentId, scope, configType, userId, permission, metadata }
        await ws.call('config.permissions.grant', rule)
      },
      writes: ['agent-permissions', agentId],
      invalidates: [queryKey],
      successToast: t('toast.permissionGranted'),
      errorToast: t('toast.permissionGrantFailed'),
    }),
    revoke: useAppMutation({
      mutationFn: ({ scope, configType, userId }: ConfigPermission) =>
        ws.call('config.permissions.revoke', { agentId, scope, configType, userId }),
      writes: ['agent-permissions', agentId],
      invalidates: [queryKey],
      successToast: t('toast.permissionRevoked'),
      errorToast: t('toast.permissionRevokeFailed'),
    }),
  }
}

export type NewPermission = Omit<ConfigPermission, 'id' | 'metadata'>
