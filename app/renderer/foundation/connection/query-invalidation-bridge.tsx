import { type QueryClient, type QueryKey, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useAuthStore } from '@/foundation/session/auth-store'
import { staleFamilies } from './stale-families'
import { useWsEvent } from './use-ws-event'

/** Marks cached data as old when the gateway tells of a change, and all of it after a time without connection. */
export function QueryInvalidationBridge() {
  const queries = useQueryClient()
  const [refresh] = useState(() => steadyRefresh(queries))

  useWsEvent('*', (event, payload) => {
    for (const queryKey of staleFamilies(event, payload)) void refresh(queryKey)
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

/**
 * Reads the same data once at a time, and once more when it became old meanwhile. A busy workspace has more events than
 * a slow server has answers, and would otherwise drop each answer for the next.
 */
function steadyRefresh(queries: QueryClient) {
  const running = new Map<string, { isOld: boolean }>()
  return async (queryKey: QueryKey) => {
    const name = JSON.stringify(queryKey)
    const current = running.get(name)
    if (current) {
      current.isOld = true
      return
    }
    const read = { isOld: true }
    running.set(name, read)
    while (read.isOld) {
      read.isOld = false
      await queries.invalidateQueries({ queryKey })
    }
    running.delete(name)
  }
}
