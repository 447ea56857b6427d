import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { GATEWAY_METHODS } from '@/foundation/connection/gateway-methods'
import { useHttp, useWs } from '@/foundation/connection/use-ws'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import type { ContactMap } from '@/foundation/people/contact'
import { useAuthStore } from '@/foundation/session/auth-store'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import type { HeartbeatTarget } from '../heartbeat/use-heartbeat'
import { type ConfigPermission, permissionMetadata } from './permission-rules'

/** An agent's permission rules. Each change tells how it went by itself and gives whether it was made. */
export function useAgentPermissions(agentId: string) {
  const ws = useWs()
  const http = useHttp()
  const connected = useAuthStore((state) => state.connected)
  const query = useQuery({
    queryKey: [...queryKeys.config.all, 'permissions', agentId],
    queryFn: async () => {
      const answer = await ws.call<{ permissions?: ConfigPermission[] }>(GATEWAY_METHODS.CONFIG_PERMISSIONS_LIST, {
        agentId,
      })
      return answer?.permissions ?? []
    },
    enabled: connected,
    staleTime: 0,
    retry: false,
  })

  const change = (method: string, rule: object, texts: ChangeTexts): Promise<boolean> =>
    ws.call(method, { agentId, ...rule }).then(
      () => {
        toast.success(translator.t(texts.done))
        query.refetch()
        return true
      },
      (failure) => {
        toast.error(translator.t(texts.failed), getErrorMessage(failure))
        return false
      },
    )

  return {
    query,
    /** Stores the user's name with the rule, when it is known. */
    async grant({ scope, configType, userId, permission }: NewPermission): Promise<boolean> {
      const answer = await http
        .get<{ contacts?: ContactMap }>('/v1/contacts/resolve', { ids: userId })
        .catch(() => undefined)
      const metadata = permissionMetadata(userId, answer?.contacts)
      const rule = { scope, configType, userId, permission, metadata }
      return change(GATEWAY_METHODS.CONFIG_PERMISSIONS_GRANT, rule, GRANT)
    },
    revoke: ({ scope, configType, userId }: ConfigPermission) =>
      change(GATEWAY_METHODS.CONFIG_PERMISSIONS_REVOKE, { scope, configType, userId }, REVOKE),
  }
}

export type NewPermission = Omit<ConfigPermission, 'id' | 'metadata'>

/** The conversations that a rule can name. Without them the list and the form do with the fixed scopes. */
export function usePermissionTargets(agentId: string): HeartbeatTarget[] {
  const ws = useWs()
  const connected = useAuthStore((state) => state.connected)
  const { data } = useQuery({
    queryKey: [...queryKeys.config.all, 'permission-targets', agentId],
    queryFn: async () => {
      const answer = await ws.call<{ targets?: HeartbeatTarget[] }>(GATEWAY_METHODS.HEARTBEAT_TARGETS, { agentId })
      return answer?.targets ?? []
    },
    enabled: connected,
    retry: false,
  })
  return data ?? NO_TARGETS
}

const NO_TARGETS: HeartbeatTarget[] = []

interface ChangeTexts {
  done: Parameters<typeof translator.t>[0]
  failed: Parameters<typeof translator.t>[0]
}

const GRANT: ChangeTexts = { done: 'agents:toast.permissionGranted', failed: 'agents:toast.permissionGrantFailed' }
const REVOKE: ChangeTexts = { done: 'agents:toast.permissionRevoked', failed: 'agents:toast.permissionRevokeFailed' }
