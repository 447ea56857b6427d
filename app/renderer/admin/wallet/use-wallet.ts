import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'

/** What the workspace has paid in advance for AI calls. Amounts are micro-đồng. */
export interface WorkspaceWallet {
  tenant_id: string
  /** Below zero when more was spent than paid. */
  balance_micro_vnd: number
  /** Held for calls that still run. */
  held_micro_vnd: number
  currency: 'VND'
  /** 0 for no limit. */
  daily_budget_micro_vnd: number
  /** The day begins at midnight in Vietnam. */
  daily_spent_micro_vnd: number
}

interface WalletOptions<Data> {
  enabled?: boolean
  /** What a place shows of it. */
  select?: (wallet: WorkspaceWallet) => Data
}

/** The wallet as all places show it, from one reading: what is left in the sidebar is never another sum than its page's. */
export function useWallet<Data = WorkspaceWallet>(
  tenantId: string,
  { enabled = true, select }: WalletOptions<Data> = {},
) {
  const ws = useWs()
  return useQuery({
    queryKey: queryKeys.workspace.wallet(tenantId),
    queryFn: async () =>
      walletOf(await ws.call<WalletAnswer>('workspace.wallet.get', { tenant_id: tenantId }), tenantId),
    select,
    enabled: enabled && tenantId !== '',
    staleTime: 15_000,
    // No event tells of spending, and the sidebar stays on screen all day.
    refetchInterval: 60_000,
  })
}

const AMOUNTS = ['balance_micro_vnd', 'held_micro_vnd', 'daily_budget_micro_vnd', 'daily_spent_micro_vnd'] as const

type WalletAnswer = Partial<Record<(typeof AMOUNTS)[number] | 'tenant_id', unknown>>

/** Amounts travel as numbers or as numeric texts. */
function walletOf(answer: WalletAnswer, tenantId: string): WorkspaceWallet {
  const [balance_micro_vnd, held_micro_vnd, daily_budget_micro_vnd, daily_spent_micro_vnd] = AMOUNTS.map(
    (name) => Number(answer[name]) || 0,
  ) as [number, number, number, number]
  return {
    tenant_id: String(answer.tenant_id || tenantId),
    currency: 'VND',
    balance_micro_vnd,
    held_micro_vnd,
    daily_budget_micro_vnd,
    daily_spent_micro_vnd,
  }
}
