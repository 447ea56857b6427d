import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useChannelChanges } from '@/channels/use-channel-instances'
import { queryKeys } from '@/foundation/cache/query-keys'

export type ChannelRecovery = ReturnType<typeof useChannelRecovery>

/** Restores channels from the inbox, by reconnecting them or by signing in again. */
export function useChannelRecovery(conversationId: string) {
  const cache = useQueryClient()
  const { restartInstance } = useChannelChanges()
  const [reconnectingId, setReconnectingId] = useState('')
  const [signingInId, setSigningInId] = useState('')
  // Opening another conversation closes the sign-in.
  const [previousId, setPreviousId] = useState(conversationId)
  if (previousId !== conversationId) {
    setPreviousId(conversationId)
    setSigningInId('')
  }

  async function reconnect(instanceId: string) {
    if (instanceId === reconnectingId) return
    setReconnectingId(instanceId)
    try {
      await restartInstance.mutateAsync(instanceId)
      refetchInboxSoon(cache)
    } catch {
      // `restartInstance` has already shown the error.
    }
    setReconnectingId((current) => (current === instanceId ? '' : current))
  }

  return {
    /** The channel that is being reconnected; empty for none. */
    reconnectingId,
    reconnect,
    /** The channel whose sign-in is open; empty for none. */
    signingInId,
    signIn: setSigningInId,
    closeSignIn: () => setSigningInId(''),
    signedIn: () => {
      refetchInbox(cache)
      refetchInboxSoon(cache)
    },
  }
}

/** In milliseconds. A channel takes some seconds to start. */
const REFETCH_DELAYS = [1500, 4000]
let pending: ReturnType<typeof setTimeout>[] = []

function refetchInboxSoon(cache: QueryClient) {
  pending.forEach(clearTimeout)
  pending = REFETCH_DELAYS.map((delay) => setTimeout(() => refetchInbox(cache), delay))
}

/** Refetches the visible data of the inbox. Does nothing after the user has left it. */
function refetchInbox(cache: QueryClient) {
  void cache.invalidateQueries({ queryKey: queryKeys.customerInbox.conversationLists })
  void cache.invalidateQueries({ queryKey: [...queryKeys.customerInbox.all, 'messages'] })
}
