import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { invalidateCoalesced } from './invalidate-coalesced'

test('events that are faster than responses delay neither the screen nor a mutation', async () => {
  vi.useFakeTimers()
  const cache = new QueryClient()
  let stored = 0
  const load = async () => {
    const response = stored
    await new Promise((resolve) => setTimeout(resolve, 500))
    return response
  }
  const shown: unknown[] = []
  const stop = new QueryObserver(cache, { queryKey: ['records'], queryFn: load }).subscribe(({ data }) => {
    if (data !== shown.at(-1)) shown.push(data)
  })
  const events = setInterval(() => {
    stored += 1
    void invalidateCoalesced(cache, ['records'])
  }, 220)

  await vi.advanceTimersByTimeAsync(10_000)
  expect(shown.length).toBeGreaterThan(15)

  const saved = stored
  const readAfterSave = vi.fn(() => expect(shown.at(-1)).toBeGreaterThanOrEqual(saved))
  void cache.invalidateQueries({ queryKey: ['records'] }).then(readAfterSave)
  await vi.advanceTimersByTimeAsync(1100)
  expect(readAfterSave).toHaveReturned()

  // After the last event, a final refetch loads what is stored.
  clearInterval(events)
  await vi.advanceTimersByTimeAsync(2000)
  expect(shown.at(-1)).toBe(stored)
  expect(cache.isFetching()).toBe(0)
  stop()
  vi.useRealTimers()
})
