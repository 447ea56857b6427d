import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { useWs } from '@/foundation/connection/use-ws'
import { useAuthStore } from '@/foundation/session/auth-store'

/** Somebody on a chat channel who wants to talk with the workspace's agents. */
export interface PairingRequest {
  /** Unique among the pending ones. */
  code: string
  channel: string
  sender_id: string
  chat_id?: string
  created_at: string
}

/** Somebody who may; unique by channel and sender together. */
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

/** Who asks for a connection and who has one, for the sidebar and the screen alike. */
export function usePairings() {
  const ws = useWs()
  const connected = useAuthStore((state) => state.connected)
  return useQuery({
    queryKey: queryKeys.pairing.all,
    queryFn: async () => {
      const answer = await ws.call<PairingList | undefined>('device.pair.list')
      return { pending: answer?.pending ?? [], paired: answer?.paired ?? [] }
    },
    enabled: connected,
    // The gateway tells of requests, not of every device that was disconnected.
    staleTime: 0,
  })
}
