import { useRef, useState } from 'react'
import type { GatewayMethod } from './gateway-methods'
import { useWs } from './use-ws'

interface CallState<Payload> {
  /** The last payload. It is kept during the next call, and if that fails. */
  data: Payload | null
  loading: boolean
  error: Error | null
}

/** Calls a gateway method on demand. Use `useQuery` for lists and records, and `useAppMutation` for changes. */
export function useWsCall<Payload = unknown>(method: GatewayMethod) {
  const ws = useWs()
  const [state, setState] = useState<CallState<Payload>>({ data: null, loading: false, error: null })
  // Only the latest call may set the state, because responses can arrive in a different order.
  const latest = useRef(0)

  const call = async (params?: object): Promise<Payload> => {
    latest.current += 1
    const callId = latest.current
    const settle = (result: Partial<CallState<Payload>>) => {
      if (callId === latest.current) setState((before) => ({ ...before, loading: false, ...result }))
    }
    setState((before) => ({ ...before, loading: true, error: null }))
    try {
      const data = await ws.call<Payload>(method, params)
      settle({ data })
      return data
    } catch (failure) {
      settle({ error: failure as Error })
      throw failure
    }
  }

  const reset = () => {
    latest.current += 1
    setState({ data: null, loading: false, error: null })
  }

  return { ...state, call, reset }
}
