import { useQuery, useQueryClient } from '@tanstack/react-query'
import { GATEWAY_EVENTS } from '@/foundation/connection/gateway-events'
import { useWs } from '@/foundation/connection/use-ws'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { useAuthStore } from '@/foundation/session/auth-store'

const KEY = ['pairing', 'pending-count']

/** Devices that wait for somebody to approve them; 0 while unknown and for members who may not know. */
export function usePendingPairingCount(): number {
  const ws = useWs()
  const cache = useQueryClient()
  const connected = useAuthStore((state) => state.connected)
  const { data } = useQuery({
    queryKey: KEY,
    queryFn: async () => {
      const answer = await ws.call<{ pending?: unknown[] }>('device.pair.list').catch(() => undefined)
      return answer?.pending?.length ?? 0
    },
    enabled: connected,
  })
  const reload = () => cache.invalidateQueries({ queryKey: KEY })
  useWsEvent(GATEWAY_EVENTS.DEVICE_PAIR_REQUESTED, reload)
  useWsEvent(GATEWAY_EVENTS.DEVICE_PAIR_RESOLVED, reload)
  return data ?? 0
}
