import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'
import { useChange } from '@/foundation/data/use-change'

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

const AMOUNTS = ['balance_micro_vnd', 'held_micro_vnd', 'daily_budget_micro_vnd', 'daily_spent_micro_vnd'] as const

export function useWorkspaceWallet(tenantId: string, enabled = true) {
  const ws = useWs()
  const queryKey = queryKeys.workspace.wallet(tenantId)
  const query = useQuery({
    queryKey,
    queryFn: async () =>
      walletOf(await ws.call<WalletAnswer>('workspace.wallet.get', { tenant_id: tenantId }), tenantId),
    enabled: enabled && tenantId !== '',
    staleTime: 15_000,
  })
  const setBudget = useChange({
    send: (daily_budget_micro_vnd: number) =>
      ws.call('workspace.wallet.budget.set', { tenant_id: tenantId, daily_budget_micro_vnd }),
    stale: [queryKey],
    done: 'Cập nhật hạn mức chi tiêu thành công',
    failed: ({ message }) => ['Không thể cập nhật hạn mức', message || 'Lỗi kết nối'],
  })
  return { wallet: query.data, query, setBudget }
}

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

/** One change of the balance. */
export interface WalletLedgerEntry {
  id: string
  created_at: string
  reason?: string
  /** Above zero for money that came in. */
  delta_micro_vnd: number
  /** The AI call that was paid for. */
  call?: WalletCall | null
}

export interface WalletCall {
  /** The model's. */
  name?: string
  prompt_tokens?: number
  completion_tokens?: number
  cache_read_tokens?: number
  thinking_tokens?: number
  sale_cost_micro_vnd?: number | null
}

export function useWalletLedger(tenantId: string, limit = 20, offset = 0, enabled = true) {
  const ws = useWs()
  return useQuery({
    queryKey: [...queryKeys.workspace.ledger(tenantId), limit, offset],
    queryFn: async () => {
      const answer = await ws.call<{ entries?: WalletLedgerEntry[] | null; total?: number }>(
        'workspace.wallet.ledger',
        { tenant_id: tenantId, limit, offset },
      )
      return { entries: answer.entries ?? [], total: answer.total }
    },
    enabled: enabled && tenantId !== '',
    staleTime: 20_000,
  })
}
