import { useQuery } from '@tanstack/react-query'
import { useWs } from '@/foundation/connection/use-ws'
import type { TenantSummary } from '@/foundation/session/auth-store'

/** The options of a workspace picker: all workspaces if the user may list them, otherwise the user's own. */
export function useTenantChoices() {
  const ws = useWs()
  const { data = [] } = useQuery({
    queryKey: ['tenants'],
    queryFn: async () => {
      type TenantList = { tenants?: TenantSummary[] | null }
      const all = ws.call<TenantList>('tenants.list')
      return (await all.catch(() => ws.call<TenantList>('tenants.mine'))).tenants ?? []
    },
    // A workspace may just have been restored.
    staleTime: 0,
  })
  return data.map(({ id, name, slug }) => ({ value: id, label: name || slug }))
}
