import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'

/** The workspace's prepaid balance for AI calls. Amounts are in micro-đồng. */
export interface WorkspaceWallet {
  tenant_id: string
  /** Negative if more was spent than paid. */
  balance_micro_vnd: number
  /** Reserved for running calls. */
  held_micro_vnd: number
  currency: 'VND'
  /** 0 means no limit. */
  daily_budget_micro_vnd: number
  /** Since midnight in Vietnam. */
  daily_spent_micro_vnd: number
}

interface WalletOptions<Data> {
  enabled?: boolean
  /** Selects the part that a component needs. */
  select?: (wallet: WorkspaceWallet) => Data
}

/** The wallet. All components share one query, so that the sidebar never shows another balance than the wallet page. */
export function useWallet<Data = WorkspaceWallet>(
  tenantId: string,
  { enabled = true, select }: WalletOptions<Data> = {},
) {
  const ws = useWs()
  return useQuery({
    queryKey: queryKeys.workspace.wallet(tenantId),
    queryFn: async () =>
      walletOf(await ws.call<WalletResponse>('workspace.wallet.get', { tenant_id: tenantId }), tenantId),
    select,
    enabled: enabled && tenantId !== '',
    staleTime: 15_000,
    // The server sends no event for spending, and the sidebar is always visible.
    refetchInterval: 60_000,
  })
}

const AMOUNTS = ['balance_micro_vnd', 'held_micro_vnd', 'daily_budget_micro_vnd', 'daily_spent_micro_vnd'] as const

type WalletResponse = Partial<Record<(typeof AMOUNTS)[number] | 'tenant_id', unknown>>

/** The server sends amounts as numbers or as numeric strings. */
function walletOf(response: WalletResponse, tenantId: string): WorkspaceWallet {
  const [balance_micro_vnd, held_micro_vnd, daily_budget_micro_vnd, daily_spent_micro_vnd] = AMOUNTS.map(
    (name) => Number(response[name]) || 0,
  ) as [number, number, number, number]
  return {
    tenant_id: String(response.tenant_id || tenantId),
    currency: 'VND',
    balance_micro_vnd,
    held_micro_vnd,
    daily_budget_micro_vnd,
    daily_spent_micro_vnd,
  }
}
