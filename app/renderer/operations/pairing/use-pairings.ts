import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'
import { useAuthStore } from '@/foundation/session/auth-store'

/** A person on a chat channel who asks for access to the workspace's agents. */
export interface PairingRequest {
  /** Unique among the pending requests. */
  code: string
  channel: string
  sender_id: string
  chat_id?: string
  created_at: string
}

/** A person whose request was approved. Unique by channel and sender. */
export interface PairedDevice {
  channel: string
  sender_id: string
  paired_at: string
  paired_by?: string
}

interface PairingList {
  pending?: PairingRequest[] | null
  paired?: PairedDevice[] | null
}

/** The pending requests and the approved devices, for the sidebar and the page. */
export function usePairings() {
  const ws = useWs()
  const connected = useAuthStore((state) => state.connected)
  return useQuery({
    queryKey: queryKeys.pairing.all,
    queryFn: async () => {
      const response = await ws.call<PairingList | undefined>('device.pair.list')
      return { pending: response?.pending ?? [], paired: response?.paired ?? [] }
    },
    enabled: connected,
    // Events report requests, but not every revoked device.
    staleTime: 0,
  })
}
