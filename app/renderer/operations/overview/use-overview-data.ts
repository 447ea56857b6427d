import { type UseQueryResult, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import type { ChannelInstance, ChannelRuntimeStatus } from '@/channels/channel-instance'
import { serverTime } from '@/foundation/connection/server-clock'
import { useWs } from '@/foundation/connection/use-ws'
import { useAuthStore } from '@/foundation/session/auth-store'
import type { CronJob } from '../jobs/cron-job'
import type { Trace } from '../traces/trace'
import { useTraces } from '../traces/use-traces'

interface SystemHealth {
  /** "ok", or a description of the problem. */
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

/**
 * The data of the overview. If a refetch fails, the previous data is kept. Fields are undefined if they never loaded.
 */
export interface OverviewData {
  /** Until every query has completed once. */
  loading: boolean
  /** True from a click on "Refresh" until the data has arrived. Refetches caused by events don't count. */
  refreshing: boolean
  /** When the oldest data on screen was fetched, in milliseconds. */
  lastUpdated: number | undefined
  /** The error of the latest fetch, if one failed. */
  failure: Error | undefined
  health: SystemHealth | undefined
  /** Whether the latest health check succeeded. */
  isHealthKnown: boolean
  status: AgentsStatus | undefined
  quota: QuotaUsage | undefined
  /** Only for admins, like the next two. */
  jobs: CronJob[] | undefined
  /** By instance id, in the order in which channels are listed. */
  channels: Record<string, ChannelRuntimeStatus> | undefined
  channelInstances: ChannelInstance[] | undefined
  traces: Trace[]
  isAdmin: boolean
}

/** Data that only admins can access. */
export interface AdminData extends Pick<OverviewData, 'jobs' | 'channels' | 'channelInstances'> {
  queries: UseQueryResult[]
}

/** Loads all data when the overview opens. `refreshAll` refetches it. */
export function useOverviewData(adminData?: AdminData): OverviewData & { refreshAll: () => void } {
  const cache = useQueryClient()
  const health = useOverviewCall<SystemHealth>('health')
  const status = useOverviewCall<AgentsStatus>('status')
  const quota = useOverviewCall<QuotaUsage>('quota.usage')
  const traces = useTraces({}, { pageSize: 8 })

  const [refreshing, setRefreshing] = useState(false)

  const queries: UseQueryResult[] = [health, status, quota, traces.query, ...(adminData?.queries ?? [])]
  const isSettled = queries.every(({ isPending }) => !isPending)
  const times = queries.map(({ dataUpdatedAt }) => dataUpdatedAt).filter(Boolean)

  return {
    // `isFetched` instead of `isPending`: retrying a failed query must not hide the data of the others.
    loading: !queries.every(({ isFetched }) => isFetched),
    refreshing,
    lastUpdated: isSettled && times.length > 0 ? serverTime(Math.min(...times)) : undefined,
    failure: queries.find(({ error }) => error)?.error ?? undefined,
    health: health.data,
    isHealthKnown: health.isSuccess,
    status: status.data,
    quota: quota.data,
    jobs: adminData?.jobs,
    channels: adminData?.channels,
    channelInstances: adminData?.channelInstances,
    traces: traces.query.data?.items ?? [],
    isAdmin: !!adminData,
    refreshAll() {
      setRefreshing(true)
      void cache.invalidateQueries()
      // Everything is refetched, but the spinner only waits for the queries of the overview.
      const own = queries.map(({ refetch }) => refetch({ cancelRefetch: false }))
      void Promise.all(own).finally(() => setRefreshing(false))
    },
  }
}

/** Refetched whenever the overview opens or the workspace changes. */
function useOverviewCall<Data>(method: 'health' | 'status' | 'quota.usage') {
  const ws = useWs()
  const tenantId = useAuthStore((state) => state.tenantId)
  return useQuery({
    queryKey: ['overview', method, tenantId],
    queryFn: async () => (await ws.call<Data>(method)) ?? ({} as Data),
    staleTime: 0,
    gcTime: 0,
    retry: false,
    refetchOnWindowFocus: false,
  })
}
