import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { usePaginatedQuery } from '@/foundation/data/use-paginated-query'
import type { CronDeliveryMode, CronDeliveryTarget, CronRunEntry } from './cron-job'

/** The runs of a job in pages, newest first. */
export function useCronRuns(jobId: string, pageSize: number) {
  const ws = useWs()
  return usePaginatedQuery({
    queryKey: (request) => [...queryKeys.cron.all, 'runs', jobId, request],
    queryFn: async (request) => {
      const response = await ws.call<{ entries?: CronRunEntry[] | null; total?: number }>('cron.runs', {
        jobId,
        ...request,
      })
      return { items: response?.entries ?? [], total: response?.total ?? 0 }
    },
    pageSize,
  })
}

interface KnownTargets {
  targets: CronDeliveryTarget[]
  channels: string[]
}

/** The chats and channels to which an agent's output can be sent. Empty without an agent, or if the request fails. */
export function useDeliveryTargets(agentId: string, deliveryMode: CronDeliveryMode): KnownTargets {
  const ws = useWs()
  const { data, isError } = useQuery({
    // Not under `queryKeys.cron`, because runs don't change the targets.
    queryKey: ['cron-delivery-targets', agentId, deliveryMode],
    queryFn: async (): Promise<KnownTargets> => {
      const response = await ws.call<Partial<KnownTargets> | null>('cron.delivery.targets', {
        agentId,
        deliveryMode,
        includeDashboard: true,
      })
      const { targets = [], channels = [] } = withoutNulls(response ?? {})
      return { targets: targets.filter(({ channel, chatId }) => channel && chatId), channels }
    },
    enabled: agentId !== '',
    staleTime: 0,
    retry: false,
    refetchOnWindowFocus: false,
  })
  return (!isError && data) || NO_TARGETS
}

const NO_TARGETS: KnownTargets = { targets: [], channels: [] }
