import { useQuery, useQueryClient } from '@tanstack/react-query'
import { channelKeys } from '@/channels/use-channel-instances'
import { useWs } from '@/foundation/connection/use-ws'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import type { ChannelRuntimeStatus } from './channel-instance'

/**
 * The health of the channels by instance id, and the names of channels that deliveries can go to. Loaded when a screen
 * opens, when the connection or the workspace changes, and by `refresh`, but never on a timer.
 */
export function useChannels(tenantId?: string | null, enabled = true) {
  const ws = useWs()
  const params = buildTenantParams(tenantId)
  // Not below `channelKeys.all`: otherwise every change of a channel would query the health of all platforms.
  const queryKey = [...HEALTH, params?.tenant_id ?? '']
  const options = { enabled, staleTime: 0, retry: false, refetchOnWindowFocus: false }
  const query = useQuery({
    queryKey,
    queryFn: async () => {
      const response = await ws.call<{ channels?: Record<string, ChannelRuntimeStatus> | null } | null>(
        'channels.status',
        params,
      )
      return { channels: withoutNulls(response?.channels ?? NO_STATUSES) }
    },
    ...options,
  })
  // A separate request, so that a channel's failure is shown even if this one fails.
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
    /** Also true while there is no connection before the first load. */
    loading: query.isPending || query.isFetching,
    error: query.error ? getErrorMessage(query.error) : undefined,
    /** Resolves once the health has been refetched, even if that failed. Does nothing while offline. */
    async refresh(): Promise<void> {
      if (ws.isOffline) return
      void names.refetch()
      await query.refetch()
    },
  }
}

/**
 * Returns a function to call after a channel was told to connect. Connecting takes some seconds, so the function
 * refetches the channels and their health twice after a delay.
 */
export function useRefetchWhileConnecting() {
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

/** The request parameters. Without a tenant, the gateway uses that of the connection. */
function buildTenantParams(tenantId: string | null | undefined): { tenant_id: string } | undefined {
  const id = tenantId?.trim()
  return id ? { tenant_id: id } : undefined
}
