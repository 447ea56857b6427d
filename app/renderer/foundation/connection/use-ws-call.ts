import { useRef, useState } from 'react'
import type { GatewayMethod } from './gateway-methods'
import { useWs } from './use-ws'

interface CallState<Payload> {
  /** The last payload; it stays while the next call runs and when that fails. */
  data: Payload | null
  loading: boolean
  error: Error | null
}

/** One gateway method, called when the screen asks for it. Lists and records belong into the query cache instead. */
export function useWsCall<Payload = unknown>(method: GatewayMethod) {
  const ws = useWs()
  const [state, setState] = useState<CallState<Payload>>({ data: null, loading: false, error: null })
  // Only the latest call may tell its result: an earlier one can answer later.
  const latest = useRef(0)

  const call = async (params?: object): Promise<Payload> => {
    latest.current += 1
    const turn = latest.current
    const settle = (result: Partial<CallState<Payload>>) => {
      if (turn === latest.current) setState((before) => ({ ...before, loading: false, ...result }))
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
