import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { createRoot } from 'react-dom/client'
import { ClientsContext } from '../connection/clients'
import type { GatewayClient } from '../connection/gateway-client'
import type { HttpClient } from '../connection/http-client'

/**
 * Runs a data hook in a component, with a cache of its own and what stands in for the clients. `now` is
 * what the hook last gave.
 */
export function runDataHook<Result>(
  useHook: () => Result,
  clients: { http?: object; ws?: object },
  queryClient = new QueryClient(),
) {
  const running = { now: undefined as Result, queryClient }
  const give = (result: Result) => {
    running.now = result
  }
  createRoot(document.createElement('div')).render(
    <QueryClientProvider client={queryClient}>
      <ClientsContext value={{ http: clients.http as HttpClient, ws: clients.ws as GatewayClient }}>
        <Probe useHook={useHook} give={give} />
      </ClientsContext>
    </QueryClientProvider>,
  )
  return running
}

function Probe<Result>({ useHook, give }: { useHook: () => Result; give: (result: Result) => void }): ReactNode {
  give(useHook())
  return null
}
