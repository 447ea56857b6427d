import { type UseQueryResult, useQuery, useQueryClient } from '@tanstack/react-query'
import type { ChannelInstance, ChannelRuntimeStatus } from '@/channels/channel-instance'
import { useChannelInstances } from '@/channels/use-channel-instances'
import { useChannels } from '@/channels/use-channels'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'
import { useAuthStore } from '@/foundation/session/auth-store'
import type { CronJob } from '../jobs/cron-job'
import { useCronJobs } from '../jobs/use-cron-jobs'
import type { Trace } from '../traces/trace'
import { useTraces } from '../traces/use-traces'

export interface SystemHealth {
  /** "ok", or what is wrong with it. */
  database?: string
  /** In milliseconds. */
  uptime?: number
  version?: string
}

export interface AgentsStatus {
  agents?: { id: string; isRunning?: boolean }[]
  agentTotal?: number
}

interface QuotaWindow {
  used: number
  limit: number
}

export interface QuotaUsage {
  entries?: { userId: string; hour?: QuotaWindow; day?: QuotaWindow; week?: QuotaWindow }[]
  requestsToday?: number
  uniqueUsersToday?: number
  inputTokensToday?: number
  outputTokensToday?: number
  costToday?: number
}

/** What the overview knows. A part that couldn't be read keeps its last state, and is missing when it never had one. */
export interface OverviewData {
  /** Until everything was asked for once. */
  loading: boolean
  refreshing: boolean
  /** When the latest refresh was over, in milliseconds. */
  lastUpdated: number | undefined
  /** Of the latest refresh. */
  failure: Error | undefined
  health: SystemHealth | undefined
  /** Whether the latest check of it was answered. */
  isHealthKnown: boolean
  status: AgentsStatus | undefined
  quota: QuotaUsage | undefined
  /** Of admins only, as all about channels. */
  jobs: CronJob[] | undefined
  /** By instance id, in the order in which channels are listed. */
  channels: Record<string, ChannelRuntimeStatus> | undefined
  channelInstances: ChannelInstance[] | undefined
  traces: Trace[]
  isAdmin: boolean
}

/** Gathers everything when the screen opens; `refreshAll` does so again. */
export function useOverviewData(): OverviewData & { refreshAll: () => void } {
  const cache = useQueryClient()
  const { connected, role, tenantId } = useAuthStore()
  const isAdmin = role === 'admin' || role === 'owner'
  const health = useOverviewCall<SystemHealth>('health')
  const status = useOverviewCall<AgentsStatus>('status')
  const quota = useOverviewCall<QuotaUsage>('quota.usage')
  const jobs = useCronJobs({ enabled: isAdmin })
  const channels = useChannels(tenantId, isAdmin)
  const traces = useTraces({}, { pageSize: 8, enabled: connected })
  const instances = useChannelInstances({ limit: 200, offset: 0 }, connected && isAdmin)

  const forEverybody: UseQueryResult[] = [health, status, quota, traces.query]
  const asked = isAdmin ? [...forEverybody, jobs.query, channels.query, instances.query] : forEverybody
  const isSettled = asked.every(({ isPending }) => !isPending)
  const refreshing = asked.some(({ isFetching }) => isFetching)
  const times = asked.flatMap(({ dataUpdatedAt, errorUpdatedAt }) => [dataUpdatedAt, errorUpdatedAt])

  return {
    // What failed at first and is asked for again hides nothing that is there.
    loading: !asked.every(({ isFetched }) => isFetched),
    refreshing,
    lastUpdated: isSettled ? Math.max(...times) : undefined,
    failure: asked.find(({ error }) => error)?.error ?? undefined,
    health: health.data,
    isHealthKnown: health.isSuccess,
    status: status.data,
    quota: quota.data,
    jobs: isAdmin ? jobs.query.data?.jobs : undefined,
    channels: isAdmin ? channels.query.data?.channels : undefined,
    channelInstances: isAdmin ? instances.query.data?.instances : undefined,
    traces: traces.query.data?.items ?? [],
    isAdmin,
    refreshAll() {
      for (const query of [health, status, quota, ...(isAdmin ? [jobs.query, channels.query] : [])])
        void query.refetch()
      if (instances.isError) void instances.query.refetch()
      void cache.invalidateQueries({ queryKey: queryKeys.traces.all })
    },
  }
}

/** Asked anew whenever the overview opens, and for another workspace. */
function useOverviewCall<Answer>(method: 'health' | 'status' | 'quota.usage') {
  const ws = useWs()
  const { connected, tenantId } = useAuthStore()
  return useQuery({
    queryKey: ['overview', method, tenantId],
    queryFn: async () => (await ws.call<Answer>(method)) ?? ({} as Answer),
    enabled: connected,
    staleTime: 0,
    gcTime: 0,
    retry: false,
    refetchOnWindowFocus: false,
  })
}
