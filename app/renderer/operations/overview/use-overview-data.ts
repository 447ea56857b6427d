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
  /** Somebody asked for everything anew. What an event has read again meanwhile doesn't count. */
  refreshing: boolean
  /** When the oldest of what is shown was read, in milliseconds. */
  lastUpdated: number | undefined
  /** Of the latest reading. */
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

/** What only admins may ask. */
export interface AdminData extends Pick<OverviewData, 'jobs' | 'channels' | 'channelInstances'> {
  queries: UseQueryResult[]
}

/** Gathers everything when the screen opens; `refreshAll` does so again. */
export function useOverviewData(ofAdmins?: AdminData): OverviewData & { refreshAll: () => void } {
  const cache = useQueryClient()
  const health = useOverviewCall<SystemHealth>('health')
  const status = useOverviewCall<AgentsStatus>('status')
  const quota = useOverviewCall<QuotaUsage>('quota.usage')
  const traces = useTraces({}, { pageSize: 8 })

  const [refreshing, setRefreshing] = useState(false)

  const asked: UseQueryResult[] = [health, status, quota, traces.query, ...(ofAdmins?.queries ?? [])]
  const isSettled = asked.every(({ isPending }) => !isPending)
  const times = asked.map(({ dataUpdatedAt }) => dataUpdatedAt).filter(Boolean)

  return {
    // What failed at first and is asked for again hides nothing that is there.
    loading: !asked.every(({ isFetched }) => isFetched),
    refreshing,
    lastUpdated: isSettled && times.length > 0 ? serverTime(Math.min(...times)) : undefined,
    failure: asked.find(({ error }) => error)?.error ?? undefined,
    health: health.data,
    isHealthKnown: health.isSuccess,
    status: status.data,
    quota: quota.data,
    jobs: ofAdmins?.jobs,
    channels: ofAdmins?.channels,
    channelInstances: ofAdmins?.channelInstances,
    traces: traces.query.data?.items ?? [],
    isAdmin: !!ofAdmins,
    refreshAll() {
      setRefreshing(true)
      void cache.invalidateQueries()
      // Nobody waits here for what stands around the overview.
      const own = asked.map(({ refetch }) => refetch({ cancelRefetch: false }))
      void Promise.all(own).finally(() => setRefreshing(false))
    },
  }
}

/** Asked anew whenever the overview opens, and for another workspace. */
function useOverviewCall<Answer>(method: 'health' | 'status' | 'quota.usage') {
  const ws = useWs()
  const tenantId = useAuthStore((state) => state.tenantId)
  return useQuery({
    queryKey: ['overview', method, tenantId],
    queryFn: async () => (await ws.call<Answer>(method)) ?? ({} as Answer),
    staleTime: 0,
    gcTime: 0,
    retry: false,
    refetchOnWindowFocus: false,
  })
}
