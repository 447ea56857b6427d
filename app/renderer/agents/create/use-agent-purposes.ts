import { useQuery } from '@tanstack/react-query'
import { useHttp } from '@/foundation/connection/use-http'
import type { AgentPurpose } from '../agent'

/** Whether the workspace's central AI model for a purpose is set up. */
export interface AgentPurposeAvailability {
  purpose: AgentPurpose
  available: boolean
}

/** Both purposes count as available until the response arrives. */
export function useAgentPurposes() {
  const http = useHttp()
  const { data, isLoading, refetch } = useQuery({
    queryKey: ['agent-purposes'],
    queryFn: async () =>
      (await http.get<{ purposes?: AgentPurposeAvailability[] | null }>('/v1/agent-purposes')).purposes ?? [],
    staleTime: 60_000,
  })
  return { purposes: data?.length ? data : ALL_AVAILABLE, loading: isLoading, refetch }
}

export const ALL_AVAILABLE: AgentPurposeAvailability[] = [
  { purpose: 'customer_service', available: true },
  { purpose: 'internal', available: true },
]
