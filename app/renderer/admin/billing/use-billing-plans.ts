import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useHttp } from '@/foundation/connection/use-ws'

export interface BillingPlan {
  code: string
  name: string
  monthly_price_vnd?: number
  yearly_price_vnd?: number
  max_members?: number
  max_agents?: number
}

/** The plans on offer, in the server's order. */
export function useBillingPlans() {
  const http = useHttp()
  return useQuery({
    queryKey: queryKeys.billing.plans,
    queryFn: async () => {
      const answer = await http.get<BillingPlan[] | { plans?: BillingPlan[] | null } | undefined>('/v1/billing/plans')
      return Array.isArray(answer) ? answer : (answer?.plans ?? [])
    },
    staleTime: 60_000,
  })
}
