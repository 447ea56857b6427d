import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useChannelChanges } from '@/channels/use-channel-instances'
import { queryKeys } from '@/foundation/cache/query-keys'

export type ChannelRecovery = ReturnType<typeof useChannelRecovery>

/** Brings channels back from the inbox: by connecting them anew, or by signing in again. */
export function useChannelRecovery(conversationId: string) {
  const cache = useQueryClient()
  const { restartInstance } = useChannelChanges()
  const [reconnectingId, setReconnectingId] = useState('')
  const [signingInId, setSigningInId] = useState('')
  // Whoever leaves the conversation has left its sign-in too.
  const [formerId, setFormerId] = useState(conversationId)
  if (formerId !== conversationId) {
    setFormerId(conversationId)
    setSigningInId('')
  }

  async function reconnect(instanceId: string) {
    if (instanceId === reconnectingId) return
    setReconnectingId(instanceId)
    try {
      await restartInstance.run(instanceId)
      lookAgainSoon(cache)
    } catch {
      // Told by whoever sent it.
    }
    setReconnectingId((current) => (current === instanceId ? '' : current))
  }

  return {
    /** Empty when none is. */
    reconnectingId,
    reconnect,
    /** The channel whose sign-in is open. */
    signingInId,
    signIn: setSigningInId,
    closeSignIn: () => setSigningInId(''),
    signedIn: () => {
      lookAgain(cache)
      lookAgainSoon(cache)
    },
  }
}

/** A channel takes some seconds to come up. */
const LOOKS_AFTER = [1500, 4000]
let pending: ReturnType<typeof setTimeout>[] = []

function lookAgainSoon(cache: QueryClient) {
  pending.forEach(clearTimeout)
  pending = LOOKS_AFTER.map((delay) => setTimeout(() => lookAgain(cache), delay))
}

/** Reads what is on screen of the inbox, nothing once it has been left. */
function lookAgain(cache: QueryClient) {
  void cache.invalidateQueries({ queryKey: queryKeys.customerInbox.conversationLists })
  void cache.invalidateQueries({ queryKey: [...queryKeys.customerInbox.all, 'messages'] })
}
