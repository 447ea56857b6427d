import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useHttp } from '@/foundation/connection/use-http'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { BILLING } from './use-billing-plans'

export interface BillingConfig {
  /** Payments are only disabled if this is exactly `false`. */
  enabled?: boolean
  /** Transfers are only simulated: users must not pay real money. */
  test_mode?: boolean
  bank_name?: string
  bank_account?: string
  account_name?: string
  minimum_topup_vnd?: number
}

/**
 * The payment settings. If they can't be loaded, payments count as disabled, and the other settings keep their last
 * known values.
 */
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
        // A failed refetch must not turn off test mode in an open payment dialog.
        .catch(() => ({ test_mode: false, ...cache.getQueryData<BillingConfig>(queryKey), enabled: false })),
    staleTime: 60_000,
  })
}

export function isPaymentClosed(config: BillingConfig | undefined): boolean {
  return config?.enabled === false
}
