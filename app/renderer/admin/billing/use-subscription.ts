import { useQuery } from '@tanstack/react-query'
import { useHttp } from '@/foundation/connection/use-http'
import { BILLING } from './use-billing-plans'

export interface Subscription {
  /** Code of the workspace's current plan. */
  plan_code?: string
}

/** The workspace's subscription, or null if it has none. */
export function useSubscription() {
  const http = useHttp()
  return useQuery({
    queryKey: [...BILLING, 'subscription'],
    queryFn: async () => {
      const response = await http.get<{ subscription?: Subscription | null }>('/v1/billing/subscription')
      return response?.subscription ?? null
    },
    staleTime: 30_000,
  })
}
