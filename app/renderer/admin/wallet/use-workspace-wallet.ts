import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useWallet } from './use-wallet'

export function useWorkspaceWallet(tenantId: string) {
  const query = useWallet(tenantId)
  const setBudget = useAppMutation({
    mutationFn: (daily_budget_micro_vnd: number, { ws }) =>
      ws.call('workspace.wallet.budget.set', { tenant_id: tenantId, daily_budget_micro_vnd }),
    writes: ['wallet-budget', tenantId],
    invalidates: [queryKeys.workspace.wallet(tenantId)],
    successToast: 'Cập nhật hạn mức chi tiêu thành công',
    errorToast: ({ message }) => ['Không thể cập nhật hạn mức', message || 'Lỗi kết nối'],
  })
  return { wallet: query.data, query, setBudget }
}

/** A single change of the balance. */
export interface WalletLedgerEntry {
  id: string
  created_at: string
  reason?: string
  /** Positive for incoming money. */
  delta_micro_vnd: number
  /** The AI call that was paid for. */
  call?: WalletCall | null
}

export interface WalletCall {
  /** The name of the model. */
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
      const response = await ws.call<{ entries?: WalletLedgerEntry[] | null; total?: number }>(
        'workspace.wallet.ledger',
        { tenant_id: tenantId, limit, offset },
      )
      return { entries: response.entries ?? [], total: response.total }
    },
    enabled: enabled && tenantId !== '',
    staleTime: 20_000,
  })
}
