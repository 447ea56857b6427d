import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTenants } from '@/foundation/session/use-tenants'

/** What the workspace can still spend on AI, in micro-đồng: its balance less what running calls hold. */
export function useCreditBalance() {
  const ws = useWs()
  const connected = useAuthStore((state) => state.connected)
  // Known without a connection too, so that the amount stays in view while a lost one returns.
  const { currentTenant } = useTenants()
  const tenantId = currentTenant?.id ?? ''
  return useQuery({
    queryKey: queryKeys.workspace.credits(tenantId),
    queryFn: async () => {
      const wallet = await ws.call<{ balance_micro_vnd?: unknown; held_micro_vnd?: unknown }>('workspace.wallet.get', {
        tenant_id: tenantId,
      })
      return amount(wallet.balance_micro_vnd) - amount(wallet.held_micro_vnd)
    },
    enabled: connected && tenantId !== '',
    // No event tells of spending, and the sidebar stays on screen all day.
    refetchInterval: 60_000,
  })
}

/** Amounts travel as numbers or as numeric texts. */
function amount(value: unknown): number {
  return Number(value) || 0
}
