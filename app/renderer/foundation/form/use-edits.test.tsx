import { QueryClient, useQuery } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { useChange } from '@/foundation/data/use-change'
import { runDataHook } from '@/foundation/testing/run-data-hook'
import { useEdits } from './use-edits'

test('what was saved stays in sight until a later reading brings it', async () => {
  let server = { voice: 'An', speed: 1 }
  let isReadable = true
  const cache = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const load = async () => {
    if (isReadable) return server
    throw new Error('busy')
  }
  const hook = runDataHook(
    () => {
      const { data = server } = useQuery({ queryKey: ['speech'], queryFn: load })
      const change = useChange({ send: async (next: typeof server) => (server = next), stale: [['speech']] })
      const edits = useEdits(data)
      return { ...edits, saveAll: () => edits.save(() => change.run(edits.values)) }
    },
    {},
    cache,
  )
  const settled = () => vi.waitFor(() => expect(hook.now).toMatchObject({ saving: false, isDirty: false }))
  const save = async (changes: Partial<typeof server>) => {
    hook.now.change(changes)
    await vi.waitFor(() => expect(hook.now.isDirty).toBe(true))
    hook.now.saveAll()
    await settled()
  }
  await vi.waitFor(() => expect(cache.getQueryData(['speech'])).toEqual(server))

  isReadable = false
  await save({ voice: 'Binh' })
  expect(hook.now.values.voice).toBe('Binh')
  await save({ speed: 2 })
  expect(server).toEqual({ voice: 'Binh', speed: 2 })

  // From then on others are followed again, also back to the former value.
  server = { voice: 'An', speed: 3 }
  isReadable = true
  await cache.invalidateQueries()
  await vi.waitFor(() => expect(hook.now.values).toEqual(server))
})

test('a unit stays with the number that was typed for it', async () => {
  const every = (count: number, unit: string, name = 'Count') => ({ count, unit, name })
  const cache = new QueryClient()
  const store = (job: ReturnType<typeof every>) => cache.setQueryData(['job'], job)
  store(every(1, 'hours'))
  const hook = runDataHook(
    () => {
      const { data = every(0, '') } = useQuery({ queryKey: ['job'], queryFn: () => every(0, ''), enabled: false })
      return useEdits(data, undefined, { together: [['count', 'unit']] })
    },
    {},
    cache,
  )
  await vi.waitFor(() => expect(hook.now.values.count).toBe(1))
  hook.now.change({ count: 3 })
  await vi.waitFor(() => expect(hook.now.isDirty).toBe(true))
  store(every(30, 'minutes', 'Count all'))
  await vi.waitFor(() => expect(hook.now.values).toEqual(every(3, 'hours', 'Count all')))
  expect(hook.now.over(every(5, 'days'))).toEqual(every(3, 'hours'))
})
