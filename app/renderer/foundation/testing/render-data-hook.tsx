import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { Activity, act, type ReactNode } from 'react'
import { createRoot } from 'react-dom/client'
import { ClientsContext } from '../connection/clients'
import type { GatewayClient } from '../connection/gateway-client'
import type { HttpClient } from '../connection/http-client'

/**
 * Renders a hook with its own query cache and mocks of the clients. `now` is the latest return value of the hook. If a
 * test sets `IS_REACT_ACT_ENVIRONMENT`, renders and effects are synchronous.
 */
export function renderDataHook<Result>(
  useHook: () => Result,
  clients: { http?: object; ws?: object } = {},
  queryClient = new QueryClient(),
) {
  const root = createRoot(document.createElement('div'))
  const give = (result: Result) => {
    running.now = result
  }
  const running = {
    now: undefined as Result,
    queryClient,
    /** Renders the hook again. `hidden` pauses it, like a screen that has lost its connection. */
    render: (mode: 'visible' | 'hidden' = 'visible') =>
      finish(() =>
        root.render(
          <QueryClientProvider client={queryClient}>
            <ClientsContext value={{ http: clients.http as HttpClient, ws: clients.ws as GatewayClient }}>
              <Activity mode={mode}>
                <Probe useHook={useHook} give={give} />
              </Activity>
            </ClientsContext>
          </QueryClientProvider>,
        ),
      ),
    stop: () => finish(() => root.unmount()),
  }
  running.render()
  return running
}

function finish(change: () => void) {
  if ('IS_REACT_ACT_ENVIRONMENT' in globalThis) act(change)
  else change()
}

function Probe<Result>({ useHook, give }: { useHook: () => Result; give: (result: Result) => void }): ReactNode {
  give(useHook())
  return null
}
