import { QueryClientProvider } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { queryClient } from '@/foundation/cache/query-client'
import { type Clients, ClientsContext } from '@/foundation/connection/clients'
import { QueryInvalidationBridge } from '@/foundation/connection/query-invalidation-bridge'
import { Announcer } from '@/foundation/ui/announcer'
import { Toaster } from '@/foundation/ui/toaster'

/** The providers and global components that every screen needs. */
export function AppProviders({ clients, children }: { clients: Clients; children: ReactNode }) {
  return (
    <QueryClientProvider client={queryClient}>
      <ClientsContext value={clients}>
        <QueryInvalidationBridge />
        {children}
        <Toaster />
        <Announcer />
      </ClientsContext>
    </QueryClientProvider>
  )
}
