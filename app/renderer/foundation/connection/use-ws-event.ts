import { useEffect, useEffectEvent } from 'react'
import type { GatewayPayloads } from './gateway-events'
import { useWs } from './use-ws'

/**
 * Subscribes to a gateway event, or to all events with `*`, while the component is mounted. The handler needs no
 * `useCallback`: the latest one is called.
 */
export function useWsEvent(event: '*', handler: (event: string, payload: unknown) => void): void
export function useWsEvent<Name extends keyof GatewayPayloads>(
  event: Name,
  handler: (payload: GatewayPayloads[Name]) => void,
): void
export function useWsEvent(event: string, handler: (...given: never[]) => void): void {
  const ws = useWs()
  const handle = useEffectEvent(handler as (...given: unknown[]) => void)
  useEffect(() => ws.on(event, (...given: unknown[]) => handle(...given)), [ws, event])
}
