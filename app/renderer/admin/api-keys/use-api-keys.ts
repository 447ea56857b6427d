import { useQuery } from '@tanstack/react-query'
import { unlessGone } from '@/foundation/connection/api-error'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useChange } from '@/foundation/data/use-change'
import { filledRows } from '@/foundation/data/without-nulls'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import type { ApiKey, ApiKeyCreateRequest } from './api-key'

/** Lists, creates and revokes API keys: those of the workspace for owners and admins, otherwise the user's own. */
export function useApiKeys() {
  const http = useHttp()
  const { t } = useTexts('api-keys')
  const { canManage: isAdmin } = useRights()
  const path = isAdmin ? '/v1/api-keys' : '/v1/me/api-keys'
  const queryKey = ['api-keys', isAdmin ? 'admin' : 'mine']

  const query = useQuery({
    queryKey,
    queryFn: async () => filledRows(await http.get<ApiKey[] | undefined>(path), { name: '', prefix: '' }),
    staleTime: 60_000,
  })
  const failed = (title: string) => (failure: Error) => [title, failure.message] as [string, string]
  const create = useChange({
    creates: true,
    send: (request: ApiKeyCreateRequest) => {
      const { name, expires_in } = request
      return http.post<{ key?: string }>(path, isAdmin ? request : { name, expires_in, purpose: 'extension_sync' })
    },
    stale: [queryKey],
    done: t('toast.created'),
    failed: failed(t('toast.failedCreate')),
  })
  const revoke = useChange({
    send: (id: string) => http.post(`${path}/${pathSegment(id)}/revoke`, {}).catch(unlessGone),
    stale: [queryKey],
    done: t('toast.revoked'),
    failed: failed(t('toast.failedRevoke')),
  })

  return { query, create, revoke, isAdmin }
}
