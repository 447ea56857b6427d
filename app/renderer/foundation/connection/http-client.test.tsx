// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { type Backend, credentialsOf, openTab, startBackend } from '../testing/open-tab'
import { isNotFound, LostResponseError, SessionChangedError } from './api-error'
import { pathSegment } from './path-segment'

const ASK = 'GET /v1/contacts/resolve'
const PATH = '/v1/contacts/resolve'

let backend: Backend
beforeAll(async () => {
  backend = await startBackend()
})
beforeEach(() => {
  backend.faults.clear()
  backend.faults.received.length = 0
})
afterAll(() => backend.stop())

function openSignedInTab() {
  const tab = openTab()
  tab.session.getState().signIn(credentialsOf(backend))
  tab.session.getState().chooseTenant('river-books')
  return tab
}

function answerWith(body: string, status = 200, statusText = '') {
  return vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(body, { status, statusText }))
}

const NESTED = { error: { code: 'ALREADY_EXISTS', message: 'Taken', retryable: true } }
const FLAT = { code: 'BUSY', message: 'Later', retryable: false }

test.each([
  [
    'an error object',
    JSON.stringify(NESTED),
    { code: 'ALREADY_EXISTS', message: 'Taken', retryable: true, details: NESTED },
  ],
  ['a flat body', JSON.stringify(FLAT), { code: 'BUSY', message: 'Later', retryable: false, details: FLAT }],
  ['an error text', '{"error":"No such file"}', { code: 'HTTP_ERROR', message: 'No such file', retryable: undefined }],
  ['no JSON', '<html>', { code: 'HTTP_ERROR', message: 'Conflict', details: { error: 'Conflict' } }],
  ['an empty body', '', { code: 'HTTP_ERROR', message: 'Conflict' }],
  ['null', 'null', { code: 'HTTP_ERROR', message: 'Conflict' }],
])('an error response with %s becomes an ApiError', async (_name, body, expected) => {
  answerWith(body, 409, 'Conflict')
  await expect(openSignedInTab().http.post('/v1/x')).rejects.toMatchObject(expected)
})

test.each([
  ['', undefined],
  ['  \n', undefined],
  ['{"a":1}', { a: 1 }],
])('a successful response %j returns %j', async (body, expected) => {
  answerWith(body)
  expect(await openSignedInTab().http.get('/v1/x')).toEqual(expected)
})

const PAGE = '<html>Please wait</html>'
const JSON_503 = JSON.stringify({ error: { code: 'UNAVAILABLE', message: 'Restarting' } })

test.each([
  ['502 with a page', 502, PAGE, true],
  ['503 with a text', 503, 'upstream connect error', true],
  ['504 with nothing', 504, '', true],
  ['200 with a page', 200, PAGE, true],
  ["the backend's own 503", 503, JSON_503, false],
  ['500 with a page', 500, PAGE, false],
])('detects whether the response to a change was lost: %s', async (_name, status, body, isLost) => {
  answerWith(body, status)
  const { http } = openSignedInTab()
  const failure = await http.post('/v1/x').catch((reason) => reason)
  expect(failure).toMatchObject({ name: 'ApiError', httpStatus: status })
  expect(failure instanceof LostResponseError).toBe(isLost)
  // A read never rejects with a lost response.
  const unread = await http.get('/v1/x').catch((reason) => reason)
  expect(unread).toMatchObject({ name: 'ApiError', httpStatus: status })
  expect(unread).not.toBeInstanceOf(LostResponseError)
})

test('detects a missing record by the status, whatever the response contains', async () => {
  const { http } = openSignedInTab()
  for (const body of ['{"error":"no rows"}', 'page not found', '']) {
    answerWith(body, 404)
    await expect(http.get('/v1/x').catch(isNotFound)).resolves.toBe(true)
    await expect(http.fetchBlob('/v1/x').catch(isNotFound)).resolves.toBe(true)
  }
  answerWith('{"error":"not found in your plan"}', 403)
  await expect(http.get('/v1/x').catch(isNotFound)).resolves.toBe(false)
})

test('rejects an HTML page that was sent instead of a file', async () => {
  const { http } = openSignedInTab()
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url) => {
    const response = new Response(PAGE, { headers: { 'content-type': 'text/html' } })
    return Object.defineProperty(response, 'url', { value: String(url) })
  })
  await expect(http.downloadBlob('/v1/customers/export.csv?q=a.html')).rejects.toMatchObject({ code: 'INTERNAL' })
  await expect(http.fetchBlob('/v1/storage/files/menu.html', { raw: true })).resolves.toBeInstanceOf(Blob)
})

test('an unreachable server and an aborted request are network errors', async () => {
  const { http } = openSignedInTab()
  const aborted = new AbortController()
  backend.faults.delay('*', 100)
  const request = http.post('/v1/user-auth/login', {}, { signal: aborted.signal })
  aborted.abort()
  await expect(request).rejects.toMatchObject({ code: 'NETWORK_ERROR' })
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('fetch failed'))
  await expect(http.get('/v1/x')).rejects.toMatchObject({
    code: 'NETWORK_ERROR',
    message: 'Cannot connect to server. Check if the gateway is running.',
  })
})

test('sends the session headers to the backend only', async () => {
  const fetched = answerWith('file')
  const { http, session } = openSignedInTab()
  await http.downloadBlob('/v1/files/report.pdf')
  await http.downloadBlob(`${backend.url}/v1/files/report.pdf`)
  await http.downloadBlob('https://storage.example.com/report.pdf?signature=1')
  await http.downloadBlob('//storage.example.com/report.pdf')
  await expect(http.downloadBlob('data:text/plain,report')).rejects.toMatchObject({ code: 'INVALID_REQUEST' })
  const sent = fetched.mock.calls.map(([, init]) => new Headers(init?.headers))
  expect(sent.map((headers) => headers.get('authorization'))).toEqual([
    `Bearer ${session.getState().token}`,
    `Bearer ${session.getState().token}`,
    null,
    null,
  ])
  expect(sent[0]?.get('x-tavelmir-tenant-id')).toBe('river-books')
  expect(sent[0]?.get('x-tavelmir-user-id')).toBe('user-owner')
  expect([...(sent[2]?.keys() ?? [])]).toEqual([])
})

test('omits falsy query values, and keeps the query of the path', () => {
  const { http } = openSignedInTab()
  const query = { q: 'cà phê', empty: '', zero: 0, off: false, none: undefined, offset: '0' }
  const url = new URL(http.rawUrl('/v1/x?tab=a', query))
  expect(url.origin).toBe(backend.url)
  expect(Object.fromEntries(url.searchParams)).toEqual({ tab: 'a', q: 'cà phê', offset: '0' })
})

test.each(['a response', 'an error'])('rejects instead of returning %s for the previous workspace', async (kind) => {
  const { http, session } = openSignedInTab()
  if (kind === 'an error') backend.faults.fail(ASK)
  backend.faults.delay(ASK, 30)
  const request = http.get(PATH)
  session.getState().chooseTenant('lotus-coffee')
  await expect(request).rejects.toBeInstanceOf(SessionChangedError)
})

test('a change is not repeated if the workspace has changed while the tokens were renewed', async () => {
  const { http, session } = openSignedInTab()
  backend.accounts.expireTokens()
  backend.faults.delay('POST /v1/user-auth/refresh', 150)
  const name = 'POST /v1/user-auth/invitations/accept'
  const request = http.post('/v1/user-auth/invitations/accept', { token: 'x' })
  await vi.waitFor(() => expect(backend.faults.requests('POST /v1/user-auth/refresh')).toHaveLength(1))
  session.getState().chooseTenant('lotus-coffee')
  await expect(request).rejects.toBeInstanceOf(SessionChangedError)
  expect(backend.faults.requests(name)).toHaveLength(1)
})

test('a revoked membership signs the user out, and the session stores the reason', async () => {
  const { http, session } = openSignedInTab()
  backend.faults.fail(ASK, { code: 'TENANT_ACCESS_REVOKED' })
  await expect(http.get(PATH)).rejects.toMatchObject({ code: 'TENANT_ACCESS_REVOKED' })
  expect(session.getState()).toMatchObject({ userId: '', isRevoked: true })
  session.getState().signIn(credentialsOf(backend))
  expect(session.getState().isRevoked).toBe(false)
})

test('encodes an id as exactly one path segment', () => {
  expect(['a/b', 'a?b#c', 'agent:x:ws', '%2e%2e', 'đơn 1', '...'].map(pathSegment)).toEqual([
    'a%2Fb',
    'a%3Fb%23c',
    'agent%3Ax%3Aws',
    '%252e%252e',
    '%C4%91%C6%A1n%201',
    '...',
  ])
  for (const id of ['', '.', '..']) expect(() => pathSegment(id)).toThrow(`"${id}"`)
})
