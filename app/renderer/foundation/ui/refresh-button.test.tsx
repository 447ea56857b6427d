import { QueryClient, QueryClientProvider, useQuery } from '@tanstack/react-query'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { translatorReady } from '@/foundation/texts/translator'
import { RefreshButton } from './refresh-button'

function Section({ name, read }: { name: string; read: (name: string) => string }) {
  return useQuery({ queryKey: [name], queryFn: () => read(name) }).data
}

test('"Refresh" refetches all queries on screen, and invalidates those of other screens', async () => {
  await translatorReady
  const cache = new QueryClient({ defaultOptions: { queries: { staleTime: 60_000 } } })
  cache.setQueryData(['of another screen'], 1)
  const read = vi.fn((name: string) => name)
  const page = document.createElement('div')
  createRoot(page).render(
    <QueryClientProvider client={cache}>
      <RefreshButton refreshing={false} />
      <Section name="list" read={read} />
      <Section name="figures" read={read} />
    </QueryClientProvider>,
  )
  await vi.waitFor(() => expect(page.textContent).toBe('listfigures'))
  page.querySelector('button')?.click()
  expect(read.mock.calls.flat()).toEqual(['list', 'figures', 'list', 'figures'])
  expect(cache.getQueryState(['of another screen'])?.isInvalidated).toBe(true)
})
