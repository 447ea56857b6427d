import { expect, test } from 'vitest'
import { isPublicIpv4Literal, normalizePublicHttpsUrl } from './public-https-url'
import { sha256Hex, unmaskedSecretOrEmpty } from './secrets'

test.each([
  [' HTTPS://Hooks.Shop.example:443/Replies?x=1 ', 'https://hooks.shop.example/Replies?x=1'],
  ['https://shop.example', 'https://shop.example/'],
  ['https://172.32.0.1/', 'https://172.32.0.1/'],
  ['https://[2a00::1]/', 'https://[2a00::1]/'],
  // `fd:1::1` means `00fd:1::1`, which isn't in the reserved range `fd00::/8`.
  ['https://[fd:1::1]/', 'https://[fd:1::1]/'],
  ['https://[::ffff:8.8.8.8]/', 'https://[::ffff:808:808]/'],
])('accepts the public URL %s', (text, url) => {
  expect(normalizePublicHttpsUrl(text)).toBe(url)
})

test.each([
  '',
  undefined,
  'shop.example/replies',
  'http://shop.example/',
  'https://shop.example:8443/',
  'https://user:pass@shop.example/',
  'https://@shop.example/',
  'https://shop.example/#',
  'https://localhost/',
  'https://api.localhost/',
  'https://10.0.0.5/',
  'https://100.64.0.1/',
  'https://169.254.169.254/latest',
  'https://192.168.1.1/',
  'https://0.0.0.0/',
  // The loopback address in other notations.
  'https://2130706433/',
  'https://0x7f.1/',
  'https://[::1]/',
  'https://[fd00::1]/',
  'https://[fe80::1]/',
  'https://[::ffff:192.168.1.1]/',
])('rejects %s as a public URL', (text) => {
  expect(normalizePublicHttpsUrl(text)).toBeUndefined()
})

test.each([
  ['01.2.3.4', undefined],
  ['256.1.1.1', undefined],
  ['1.2.3', undefined],
  ['100.128.0.1', true],
  ['172.31.255.255', false],
  ['100.127.255.255', false],
  ['192.0.2.1', false],
  ['255.255.255.255', false],
])('%s is public: %s', (host, isPublic) => {
  expect(isPublicIpv4Literal(host)).toBe(isPublic)
})

test('hashes secrets with their prefix, and treats masked ones as empty', () => {
  expect(sha256Hex('ak_đ')).toMatch(/^[\da-f]{64}$/)
  expect(sha256Hex('abc')).toBe('ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad')
  expect(['lotus ', ' ****', '', null, 7].map(unmaskedSecretOrEmpty)).toEqual(['lotus', '', '', '', ''])
})
