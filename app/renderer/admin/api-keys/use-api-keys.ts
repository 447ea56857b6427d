import { useQuery } from '@tanstack/react-query'
import { ignoreNotFound } from '@/foundation/connection/api-error'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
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
    queryFn: async () => normalizeRows(await http.get<ApiKey[] | undefined>(path), { name: '', prefix: '' }),
    staleTime: 60_000,
  })
  const errorToastWith = (title: string) => (error: Error) => [title, error.message] as [string, string]
  const create = useAppMutation({
    creates: true,
    mutationFn: (request: ApiKeyCreateRequest) => {
      const { name, expires_in } = request
      return http.post<{ key?: string }>(path, isAdmin ? request : { name, expires_in, purpose: 'extension_sync' })
    },
    invalidates: [queryKey],
    successToast: t('toast.created'),
    errorToast: errorToastWith(t('toast.failedCreate')),
  })
  const revoke = useAppMutation({
    mutationFn: (id: string) => http.post(`${path}/${pathSegment(id)}/revoke`, {}).catch(ignoreNotFound),
    invalidates: [queryKey],
    successToast: t('toast.revoked'),
    errorToast: errorToastWith(t('toast.failedRevoke')),
  })

  return { query, create, revoke, isAdmin }
}
