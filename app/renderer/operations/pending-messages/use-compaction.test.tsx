import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { translator } from '@/foundation/texts/translator'
import { useCompaction } from './use-compaction'
import type { PendingMessageGroup } from './use-pending-messages'

const group = (history_key: string, has_summary = false): PendingMessageGroup => ({
  channel_name: 'club',
  history_key,
  has_summary,
  message_count: 3,
  last_activity: '2027-01-01T00:00:00Z',
})
const http = { get: vi.fn(), post: vi.fn() }

beforeAll(() => translator.load())

beforeEach(() => {
  vi.resetAllMocks()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] })
  return () => vi.useRealTimers()
})

/** Advances the timers and lets the hook re-render. */
async function pass(milliseconds: number) {
  await vi.advanceTimersByTimeAsync(milliseconds)
  for (let turn = 0; turn < 5; turn += 1) await new Promise((resolve) => setImmediate(resolve))
}

async function compacting(key: string) {
  const screen = renderDataHook(useCompaction, { http })
  await vi.waitFor(() => expect(screen.now?.query.data).toHaveLength(2))
  void screen.now.start(group(key))
  await pass(100)
  http.get.mockClear()
  return screen
}

test('refetches until the compacted group has its summary', async () => {
  http.get.mockResolvedValue({ groups: [group('a'), group('b', true)] })
  http.post.mockResolvedValue({})
  const screen = await compacting('a')
  await pass(2000)
  expect(http.get).toHaveBeenCalledTimes(1)
  expect([screen.now.isBusy(group('a')), screen.now.isBusy(group('b'))]).toEqual([true, false])
  http.get.mockResolvedValue({ groups: [group('a', true)] })
  await pass(5100)
  expect(screen.now.isBusy(group('a'))).toBe(false)
  await pass(60_000)
  expect(http.get).toHaveBeenCalledTimes(2)
})

test('stops waiting after two minutes, and immediately if the server rejects the compaction', async () => {
  http.get.mockResolvedValue({ groups: [group('a'), group('b')] })
  http.post.mockResolvedValueOnce({ method: 'deleted' }).mockRejectedValueOnce(new Error('busy'))
  const screen = await compacting('a')
  await pass(119_000)
  expect(screen.now.isBusy(group('a'))).toBe(true)
  await pass(2000)
  expect(screen.now.isBusy(group('a'))).toBe(false)

  void screen.now.start(group('a'))
  await pass(100)
  expect(screen.now.isBusy(group('a'))).toBe(false)
})
