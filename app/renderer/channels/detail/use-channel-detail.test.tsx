import { expect, test, vi } from 'vitest'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { useChannelSessions } from './use-channel-detail'

test.each([
  [450, undefined, [0, 200, 400]],
  // Without a total, only an incomplete page shows that it was the last.
  [400, undefined, [0, 200, 400]],
  [400, 400, [0, 200]],
  [0, undefined, [0]],
])('loads %i conversations with a total of %s at the offsets %o', async (count, total, offsets) => {
  const call = vi.fn(async (_method: string, { offset, limit }: { offset: number; limit: number }) => ({
    sessions: Array.from({ length: Math.min(limit, count - offset) }, (_, index) => ({ key: String(offset + index) })),
    total,
  }))
  const shown = renderDataHook(() => useChannelSessions('club'), { ws: { call } })
  await vi.waitFor(() => expect(shown.now?.data).toHaveLength(count))
  expect(call.mock.calls.map(([, params]) => params)).toEqual(
    offsets.map((offset) => ({ channel: 'club', limit: 200, offset })),
  )
})
