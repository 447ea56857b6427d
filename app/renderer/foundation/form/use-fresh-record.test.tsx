import { QueryClient, useQuery } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { runDataHook } from '@/foundation/testing/run-data-hook'
import { useFreshRecord } from './use-fresh-record'

test('returns data only once a fetch that started after mounting has finished, and then keeps it', async () => {
  const cache = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const answers: { tell: (text: string) => void; fail: (failure: Error) => void }[] = []
  const load = () => new Promise<string>((tell, fail) => answers.push({ tell, fail }))
  cache.setQueryData(['order'], 'cached')
  // Started before the form was opened, so its data may be outdated.
  cache.fetchQuery({ queryKey: ['order'], queryFn: load }).catch(() => {})
  const hook = runDataHook(
    () => useFreshRecord(useQuery({ queryKey: ['order'], queryFn: load, staleTime: 60_000 })),
    {},
    cache,
  )
  const answered = async (count: number) => {
    await vi.waitFor(() => expect(answers).toHaveLength(count))
    return answers[count - 1] as (typeof answers)[number]
  }

  const first = await answered(2)
  answers[0]?.tell('old')
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(hook.now).toMatchObject({ data: undefined, error: null, fetchStatus: 'fetching' })
  first.fail(new Error('busy'))
  await vi.waitFor(() => expect(hook.now).toMatchObject({ data: undefined, error: new Error('busy') }))

  void hook.now.refetch()
  const second = await answered(3)
  second.tell('new')
  await vi.waitFor(() => expect(hook.now).toMatchObject({ data: 'new', error: null }))

  // Neither a refetch nor its failure removes the data.
  void cache.invalidateQueries()
  const third = await answered(4)
  expect(hook.now.data).toBe('new')
  third.fail(new Error('busy'))
  await vi.waitFor(() => expect(hook.now).toMatchObject({ data: 'new', error: new Error('busy') }))
})
