import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useHttp } from '@/foundation/connection/use-http'
import { withoutNulls } from '@/foundation/data/without-nulls'
import { BILLING } from './use-billing-plans'

export interface BillingConfig {
  /** Payments are closed only when it is exactly false. */
  enabled?: boolean
  /** Transfers are only played: nobody may pay real money. */
  test_mode?: boolean
  bank_name?: string
  bank_account?: string
  account_name?: string
  minimum_topup_vnd?: number
}

/** How payments are taken. When that can't be read they count as closed, and all else stays as it was last known. */
export function useBillingConfig() {
  const http = useHttp()
  const cache = useQueryClient()
  const queryKey = [...BILLING, 'config']
  return useQuery({
    queryKey,
    queryFn: (): Promise<BillingConfig> =>
      http
        .get<BillingConfig | undefined>('/v1/billing/config')
        .then((config) => withoutNulls(config ?? {}))
        // An open payment window must not leave test mode because of a lost answer.
        .catch(() => ({ test_mode: false, ...cache.getQueryData<BillingConfig>(queryKey), enabled: false })),
    staleTime: 60_000,
  })
}

export function isPaymentClosed(config: BillingConfig | undefined): boolean {
  return config?.enabled === false
}
