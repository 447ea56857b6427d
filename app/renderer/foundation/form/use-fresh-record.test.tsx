import { QueryClient, useQuery } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { useFreshRecord } from './use-fresh-record'

test('returns data only once a fetch that started after mounting has finished, and then keeps it', async () => {
  const cache = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const responses: { resolve: (text: string) => void; reject: (failure: Error) => void }[] = []
  const load = () => new Promise<string>((resolve, reject) => responses.push({ resolve, reject }))
  cache.setQueryData(['order'], 'cached')
  // Started before the form was opened, so its data may be outdated.
  cache.fetchQuery({ queryKey: ['order'], queryFn: load }).catch(() => {})
  const hook = renderDataHook(
    () => useFreshRecord(useQuery({ queryKey: ['order'], queryFn: load, staleTime: 60_000 })),
    {},
    cache,
  )
  const waitForRequest = async (count: number) => {
    await vi.waitFor(() => expect(responses).toHaveLength(count))
    return responses[count - 1] as (typeof responses)[number]
  }

  const first = await waitForRequest(2)
  responses[0]?.resolve('old')
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(hook.now).toMatchObject({ data: undefined, error: null, fetchStatus: 'fetching' })
  first.reject(new Error('busy'))
  await vi.waitFor(() => expect(hook.now).toMatchObject({ data: undefined, error: new Error('busy') }))

  void hook.now.refetch()
  const second = await waitForRequest(3)
  second.resolve('new')
  await vi.waitFor(() => expect(hook.now).toMatchObject({ data: 'new', error: null }))

  // Neither a refetch nor its failure removes the data.
  void cache.invalidateQueries()
  const third = await waitForRequest(4)
  expect(hook.now.data).toBe('new')
  third.reject(new Error('busy'))
  await vi.waitFor(() => expect(hook.now).toMatchObject({ data: 'new', error: new Error('busy') }))
})
