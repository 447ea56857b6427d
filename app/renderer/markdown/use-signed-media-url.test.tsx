import { act } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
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

test('keeps the URL of an image when only its signature changes', async () => {
  const shown: (string | undefined)[] = []
  let url = '/v1/media/proxy/cup?ft=a'
  const picture = renderDataHook(() => shown.push(useSignedMediaUrl(url)))
  const show = (next: string) => {
    url = next
    return act(async () => picture.render())
  }

  await show('/v1/media/proxy/cup?ft=a')
  await show('/v1/media/proxy/cup?ft=b')
  expect([...new Set(shown)]).toEqual(['/v1/media/proxy/cup?ft=a', 'blob:0'])

  vi.advanceTimersByTime(MEDIA_BLOB_TTL_MS)
  await show('/v1/media/proxy/cup?ft=c')
  expect([...new Set(shown)]).toEqual(['/v1/media/proxy/cup?ft=a', 'blob:0', 'blob:1'])
  expect(revoked).toEqual(['blob:0'])

  await show('/v1/media/proxy/plate?ft=a')
  expect(shown.slice(-2)).toEqual(['/v1/media/proxy/plate?ft=a', 'blob:2'])
  await act(async () => picture.stop())
})
