import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { MEDIA_BLOB_TTL_MS } from './media/media-blobs'
import { useSignedMediaUrl } from './use-signed-media-url'

const revoked: string[] = []

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  vi.stubGlobal('fetch', async () => new Response('picture'))
  let made = 0
  vi.spyOn(URL, 'createObjectURL').mockImplementation(() => `blob:${made++}`)
  vi.spyOn(URL, 'revokeObjectURL').mockImplementation((url) => void revoked.push(url))
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('a picture stays as it is when its file comes with a new signature', async () => {
  const shown: (string | undefined)[] = []
  const root = createRoot(document.createElement('div'))
  const show = (address: string) =>
    act(async () => root.render(<Picture address={address} onDraw={(url) => shown.push(url)} />))

  await show('/v1/media/proxy/cup?ft=a')
  await show('/v1/media/proxy/cup?ft=b')
  expect([...new Set(shown)]).toEqual(['/v1/media/proxy/cup?ft=a', 'blob:0'])

  vi.advanceTimersByTime(MEDIA_BLOB_TTL_MS)
  await show('/v1/media/proxy/cup?ft=c')
  expect([...new Set(shown)]).toEqual(['/v1/media/proxy/cup?ft=a', 'blob:0', 'blob:1'])
  expect(revoked).toEqual(['blob:0'])

  await show('/v1/media/proxy/plate?ft=a')
  expect(shown.slice(-2)).toEqual(['/v1/media/proxy/plate?ft=a', 'blob:2'])
  await act(async () => root.unmount())
})

function Picture({ address, onDraw }: { address: string; onDraw: (url: string | undefined) => void }) {
  onDraw(useSignedMediaUrl(address))
  return null
}
