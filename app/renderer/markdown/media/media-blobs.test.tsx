import { beforeEach, expect, test, vi } from 'vitest'
import { useAuthStore } from '@/foundation/session/auth-store'
import { fetchMediaBlobUrl, MEDIA_BLOB_TTL_MS, mediaBlobCacheKey, retainMediaUrl } from './media-blobs'

const fetched = vi.fn<typeof fetch>()
const revoked: string[] = []
let file = 0

beforeEach(() => {
  vi.useFakeTimers()
  revoked.length = 0
  fetched.mockReset().mockImplementation(async () => new Response('picture'))
  vi.stubGlobal('fetch', fetched)
  let made = 0
  vi.spyOn(URL, 'createObjectURL').mockImplementation(() => `blob:${file}-${made++}`)
  vi.spyOn(URL, 'revokeObjectURL').mockImplementation((url) => void revoked.push(url))
  file += 1
})

const signed = (signature: string) => `/v1/media/proxy/${file}?ft=${signature}`

test('downloads a file once, whatever its signature', async () => {
  const [first, second] = await Promise.all([fetchMediaBlobUrl(signed('a')), fetchMediaBlobUrl(signed('b'))])
  expect(first).toMatch(/^blob:/)
  expect([second, await fetchMediaBlobUrl(signed('c'))]).toEqual([first, first])
  expect(fetched).toHaveBeenCalledTimes(1)
})

test('keeps an expired copy while it is on screen', async () => {
  const copy = await fetchMediaBlobUrl(signed('a'))
  const release = retainMediaUrl(copy)
  vi.advanceTimersByTime(MEDIA_BLOB_TTL_MS)
  expect(await fetchMediaBlobUrl(signed('b'))).not.toBe(copy)
  expect(revoked).not.toContain(copy)
  release()
  expect(revoked).toContain(copy)
})

test('revokes an expired copy that is not on screen', async () => {
  const copy = await fetchMediaBlobUrl(signed('a'))
  retainMediaUrl(copy)()
  expect(revoked).not.toContain(copy)
  vi.advanceTimersByTime(MEDIA_BLOB_TTL_MS)
  await fetchMediaBlobUrl(signed('b'))
  expect(revoked).toContain(copy)
})

test('aborts a download when another workspace is chosen', async () => {
  useAuthStore.setState({ tenantSlug: 'lotus-coffee' })
  fetched.mockImplementationOnce((_, init) => {
    const { signal } = init as RequestInit
    return new Promise((_resolve, reject) => signal?.addEventListener('abort', () => reject(signal.reason)))
  })
  const previous = fetchMediaBlobUrl(signed('a'))
  useAuthStore.getState().chooseTenant('river-books')
  await expect(fetchMediaBlobUrl(signed('b'))).resolves.toMatch(/^blob:/)
  await expect(previous).resolves.toBe(signed('a'))
})

test('returns the original URL if the file cannot be downloaded', async () => {
  fetched.mockResolvedValueOnce(new Response('', { status: 403 })).mockRejectedValueOnce(new TypeError('offline'))
  expect(await fetchMediaBlobUrl(signed('a'))).toBe(signed('a'))
  expect(await fetchMediaBlobUrl(signed('b'))).toBe(signed('b'))
  expect(await fetchMediaBlobUrl(`/v1/media/proxy/${file}`)).toBe('')
  expect(await fetchMediaBlobUrl('https://elsewhere.example/a.png')).toBe('https://elsewhere.example/a.png')
  expect(fetched).toHaveBeenCalledTimes(2)
})

test.each([
  ['/a?ft=x', '/a'],
  ['/a?ft=x&b=1', '/a?b=1'],
  ['/a?b=1&ft=x&c=2', '/a?b=1&c=2'],
  ['/a?soft=x', '/a?soft=x'],
])('caches %s as %s', (url, key) => {
  expect(mediaBlobCacheKey(url)).toBe(key)
})
