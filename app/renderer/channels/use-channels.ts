import { useQuery, useQueryClient } from '@tanstack/react-query'
import { channelKeys } from '@/channels/use-channel-instances'
import { useWs } from '@/foundation/connection/use-ws'
import { withoutNulls } from '@/foundation/data/without-nulls'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import type { ChannelRuntimeStatus } from './channel-instance'

/**
 * How the channels are doing, by instance id, and the names that deliveries can go to. Loaded when a screen opens,
 * when the connection or the workspace changes, and by `refresh`; never by a timer.
 */
export function useChannels(tenantId?: string | null, enabled = true) {
  const ws = useWs()
  const params = buildTenantParams(tenantId)
  // Outside the family of the instances: changing one of them doesn't ask every platform how it is.
  const queryKey = [...HEALTH, params?.tenant_id ?? '']
  const options = { enabled, staleTime: 0, retry: false, refetchOnWindowFocus: false }
  const query = useQuery({
    queryKey,
    queryFn: async () => {
      const answer = await ws.call<{ channels?: Record<string, ChannelRuntimeStatus> | null } | null>(
        'channels.status',
        params,
      )
      return { channels: withoutNulls(answer?.channels ?? NO_STATUSES) }
    },
    ...options,
  })
  // Asked for by itself: a channel that is down must be told of whether or not this is answered.
  const names = useQuery({
    queryKey: [...queryKey, 'names'],
    queryFn: async () =>
      (await ws.call<{ channels?: string[] | null } | null>('channels.list', params))?.channels ?? NO_NAMES,
    ...options,
  })

  return {
    /** For `DataState`. */
    query,
    channels: query.data?.channels ?? NO_STATUSES,
    channelNames: names.data ?? NO_NAMES,
    /** Also before the first load, while there is no connection. */
    loading: query.isPending || query.isFetching,
    error: query.error ? getErrorMessage(query.error) : undefined,
    /** Settles when it is known how the channels are, or that has failed; does nothing without a connection. */
    async refresh(): Promise<void> {
      if (ws.isAway) return
      void names.refetch()
      await query.refetch()
    },
  }
}

/**
 * For when a channel was told to connect, which takes it some seconds: reads the channels and their health again once
 * it has had the time. What is no longer on screen by then isn't read.
 */
export function useFollowConnecting() {
  const queryClient = useQueryClient()
  return () => {
    for (const delay of [1500, 4000])
      setTimeout(() => {
        void queryClient.invalidateQueries({ queryKey: HEALTH })
        void queryClient.invalidateQueries({ queryKey: channelKeys.all })
      }, delay)
  }
}

const HEALTH = ['channel-status']

const NO_STATUSES: Record<string, ChannelRuntimeStatus> = {}
const NO_NAMES: string[] = []

/** What the gateway is asked with: the workspace, or nothing for the connection's own. */
function buildTenantParams(tenantId: string | null | undefined): { tenant_id: string } | undefined {
  const id = tenantId?.trim()
  return id ? { tenant_id: id } : undefined
}
