import { QueryClientProvider } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { queryClient } from '@/foundation/cache/query-client'
import { QueryInvalidationBridge } from '@/foundation/connection/query-invalidation-bridge'
import { WsProvider } from '@/foundation/connection/ws-provider'
import { Toaster } from '@/foundation/ui/toaster'

/** What every screen stands in. */
export function AppProviders({ children }: { children: ReactNode }) {
  return (
    <QueryClientProvider client={queryClient}>
      <WsProvider>
        <QueryInvalidationBridge />
        {children}
        <Toaster />
      </WsProvider>
    </QueryClientProvider>
  )
}
