import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { invalidateCoalesced } from '@/foundation/cache/invalidate-coalesced'
import { useAuthStore } from '@/foundation/session/auth-store'
import { queryKeysInvalidatedBy } from './event-invalidations'
import { useWsEvent } from './use-ws-event'

/** Invalidates queries when the gateway reports a change, and all queries after a reconnect. */
export function QueryInvalidationBridge() {
  const queries = useQueryClient()

  useWsEvent('*', (event, payload) => {
    for (const queryKey of queryKeysInvalidatedBy(event, payload)) void invalidateCoalesced(queries, queryKey)
  })

  useEffect(() => {
    let wasConnected = useAuthStore.getState().connected
    return useAuthStore.subscribe((now, before) => {
      if (!now.connected || before.connected) return
      if (wasConnected) void queries.invalidateQueries()
      wasConnected = true
    })
  }, [queries])

  return null
}
