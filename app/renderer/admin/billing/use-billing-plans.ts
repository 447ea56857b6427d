import { useQuery } from '@tanstack/react-query'
import { useHttp } from '@/foundation/connection/use-http'
import { normalizeRows } from '@/foundation/data/normalize-rows'

/** The prefix of all query keys for plans and payments. */
export const BILLING = ['billing']

export interface BillingPlan {
  code: string
  name: string
  monthly_price_vnd?: number
  yearly_price_vnd?: number
  max_members?: number
  max_agents?: number
}

/** The available plans, in the server's order. */
export function useBillingPlans() {
  const http = useHttp()
  return useQuery({
    queryKey: [...BILLING, 'plans'],
    queryFn: async () => {
      const response = await http.get<BillingPlan[] | { plans?: BillingPlan[] | null } | undefined>('/v1/billing/plans')
      return normalizeRows(Array.isArray(response) ? response : response?.plans, { code: '', name: '' })
    },
    staleTime: 60_000,
  })
}
