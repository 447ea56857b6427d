import { afterEach, describe, expect, test, vi } from 'vitest'
import { gatewayUrl, openBackendWebPath, openExternalUrl, resolveApiUrl } from './urls'

afterEach(() => {
  window.tavelmirDesktop = undefined
})

function onDesktop(backendUrl: string) {
  const openExternal = vi.fn().mockResolvedValue({ ok: true })
  window.tavelmirDesktop = { isDesktop: true, backendUrl, openExternal }
  return openExternal
}

describe('in a browser', () => {
  test('URLs of the backend are relative to the page', () => {
    expect(resolveApiUrl('/v1/files/a')).toBe('/v1/files/a')
    expect(gatewayUrl()).toBe(`${location.origin.replace('http', 'ws')}/ws`)
  })

  test('opens only http and https URLs', async () => {
    const open = vi.spyOn(window, 'open').mockReturnValue(null)
    expect(await openExternalUrl('https://example.com/a')).toBe(true)
    expect(open).toHaveBeenCalledWith('https://example.com/a', '_blank', 'noopener,noreferrer')
    for (const url of ['javascript:alert(1)', ' JavaScript:alert(1)', 'data:text/html,x', 'file:///etc', 'http://'])
      expect(await openExternalUrl(url), url).toBe(false)
    expect(open).toHaveBeenCalledTimes(1)
    expect(await openBackendWebPath('/wallet')).toBe(false)
  })
})

describe('on the desktop', () => {
  test('URLs start with the configured backend', () => {
    onDesktop('https://api.example.com/base//')
    const given = ['/v1/files/a', 'HTTPS://cdn.example.com/a', '', 'logo.png']
    expect(given.map(resolveApiUrl)).toEqual([
      'https://api.example.com/base/v1/files/a',
      'HTTPS://cdn.example.com/a',
      '',
      'logo.png',
    ])
    expect(gatewayUrl()).toBe('wss://api.example.com/base/ws')
  })

  test.each([
    ['https://api.example.com/base', '/wallet?topup=1', 'https://api.example.com/wallet?topup=1'],
    ['https://api.example.com', '//evil.example.com', undefined],
    ['https://api.example.com', '/\\evil.example.com', undefined],
    ['https://api.example.com', 'wallet', undefined],
    ['http://api.example.com', '/wallet', undefined],
    ['https://me:secret@api.example.com', '/wallet', undefined],
    ['', '/wallet', undefined],
  ])('with the backend %j, the path %j opens %j', async (backendUrl, path, opened) => {
    const openExternal = onDesktop(backendUrl)
    expect(await openBackendWebPath(path)).toBe(opened !== undefined)
    expect(openExternal.mock.calls.flat()).toEqual(opened ? [opened] : [])
  })

  test('returns false if the desktop app fails to open the page', async () => {
    onDesktop('https://api.example.com').mockRejectedValue(new Error('no browser'))
    expect(await openBackendWebPath('/wallet')).toBe(false)
  })
})
