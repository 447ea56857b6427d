import { useQuery } from '@tanstack/react-query'
import { useWs } from '@/foundation/connection/use-ws'
import type { TenantSummary } from '@/foundation/session/auth-store'

/** All workspaces for those who may see them, else one's own; as choices of a picker. */
export function useTenantChoices() {
  const ws = useWs()
  const { data = [] } = useQuery({
    queryKey: ['tenants'],
    queryFn: async () => {
      type Answer = { tenants?: TenantSummary[] | null }
      const all = ws.call<Answer>('tenants.list')
      return (await all.catch(() => ws.call<Answer>('tenants.mine'))).tenants ?? []
    },
    // One may have been restored a moment ago.
    staleTime: 0,
  })
  return data.map(({ id, name, slug }) => ({ value: id, label: name || slug }))
}
