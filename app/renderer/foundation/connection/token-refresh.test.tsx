// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { type Backend, credentialsOf, openTab, SharedStorage, startBackend } from '../testing/open-tab'
import { SessionChangedError } from './api-error'
import { signOut } from './sign-out'

const REFRESH = 'POST /v1/user-auth/refresh'
const LOGOUT = 'POST /v1/user-auth/logout'
const ASK = '/v1/contacts/resolve'

let backend: Backend
beforeAll(async () => {
  backend = await startBackend()
})
beforeEach(() => {
  vi.stubGlobal('navigator', {})
  backend.faults.clear()
  backend.faults.received.length = 0
})
afterAll(() => backend.stop())

/** A tab whose access token has just expired. */
function openExpiredTab(storage = new SharedStorage()) {
  const tab = openTab(storage)
  tab.session.getState().signIn(credentialsOf(backend))
  backend.accounts.expireTokens()
  return tab
}

test('many requests with an expired token share one refresh and all succeed', async () => {
  const { http } = openExpiredTab()
  await Promise.all(Array.from({ length: 8 }, () => http.get(ASK)))
  expect(backend.faults.requests(REFRESH)).toHaveLength(1)
  expect(backend.faults.requests('GET /v1/contacts/resolve')).toHaveLength(16)
})

test('downloads and uploads are repeated with a new token, too', async () => {
  const { http } = openExpiredTab()
  expect(await (await http.fetchBlob(ASK)).text()).toContain('contacts')
  backend.accounts.expireTokens()
  backend.faults.respond('POST /v1/user-auth/invitations/accept', { stored: true })
  // The faked response skips the check of the token, so the rejection is faked as well.
  backend.faults.fail('POST /v1/user-auth/invitations/accept', { code: 'UNAUTHORIZED' }, { times: 1 })
  const form = new FormData()
  form.set('file', new Blob(['hello']))
  expect(await http.upload('/v1/user-auth/invitations/accept', form)).toEqual({ stored: true })
})

test('a request that is rejected again after the refresh fails without another attempt', async () => {
  const { http } = openExpiredTab()
  backend.faults.fail('GET /v1/contacts/resolve', { code: 'UNAUTHORIZED', message: 'No' })
  await expect(http.get(ASK)).rejects.toMatchObject({ code: 'UNAUTHORIZED', message: 'No' })
  expect(backend.faults.requests('GET /v1/contacts/resolve')).toHaveLength(2)
})

test.each([
  ['with locks', true],
  ['without locks', false],
])('two tabs whose token expires at the same time both stay signed in, %s', async (_name, hasLocks) => {
  vi.stubGlobal('navigator', hasLocks ? { locks: fakeLocks() } : {})
  const storage = new SharedStorage()
  const first = openExpiredTab(storage)
  const second = openTab(storage.inOtherTab())
  await Promise.all([first.http.get(ASK), second.http.get(ASK)])
  if (hasLocks) expect(backend.faults.requests(REFRESH)).toHaveLength(1)
  await vi.waitFor(() => {
    first.session.getState().syncFromStorage()
    expect(first.session.getState().token).toBe(second.session.getState().token)
  })
  expect(second.session.getState().userId).toBe('user-owner')
})

test('a tab uses the tokens that another tab has renewed', async () => {
  const storage = new SharedStorage()
  const first = openExpiredTab(storage)
  const second = openTab(storage)
  await first.http.get(ASK)
  await second.http.get(ASK)
  expect(backend.faults.requests(REFRESH)).toHaveLength(1)
})

test('a rejected refresh ends the session in all tabs but keeps the user id, and a failed one changes nothing', async () => {
  const storage = new SharedStorage()
  const { http, session } = openExpiredTab(storage)
  const other = openTab(storage.inOtherTab())
  session.getState().chooseTenant('lotus-coffee')
  backend.faults.fail(REFRESH, { code: 'INTERNAL' }, { times: 1 })
  await expect(http.get(ASK)).rejects.toMatchObject({ code: 'UNAUTHORIZED' })
  expect(session.getState().userId).toBe('user-owner')

  backend.faults.fail(REFRESH, { code: 'UNAUTHORIZED' })
  await expect(http.get(ASK)).rejects.toMatchObject({ code: 'UNAUTHORIZED' })
  const ended = { userId: 'user-owner', token: '', refreshToken: '' }
  expect(session.getState()).toMatchObject({ ...ended, tenantSlug: 'lotus-coffee' })
  await vi.waitFor(() => {
    other.session.getState().syncFromStorage()
    expect(other.session.getState()).toMatchObject(ended)
  })
  session.getState().signIn(credentialsOf(backend, 'viewer'))
  expect(session.getState()).toMatchObject({ userId: 'user-viewer', tenantSlug: '' })
})

test.each([
  ['signed out', (tab: ReturnType<typeof openTab>) => tab.session.getState().clear(), ''],
  [
    'signed out in another tab',
    (_: ReturnType<typeof openTab>, other: ReturnType<typeof openTab>) => other.session.getState().clear(),
    '',
  ],
  [
    'signed in as somebody else',
    (tab: ReturnType<typeof openTab>) => tab.session.getState().signIn(credentialsOf(backend, 'viewer')),
    'user-viewer',
  ],
])('a refresh that ends after the user has %s changes nothing', async (_name, leave, expected) => {
  const storage = new SharedStorage()
  const tab = openExpiredTab(storage)
  const other = openTab(storage.inOtherTab())
  backend.faults.delay(REFRESH, 150)
  const request = tab.http.get(ASK)
  await vi.waitFor(() => expect(backend.faults.requests(REFRESH)).toHaveLength(1))
  leave(tab, other)
  const { token } = tab.session.getState()
  await expect(request).rejects.toBeInstanceOf(SessionChangedError)
  expect(tab.session.getState()).toMatchObject({ userId: expected, ...(expected && { token }) })
  // The unused tokens are revoked.
  await vi.waitFor(() => expect(backend.faults.requests(LOGOUT)).toHaveLength(1))
})

test.each(['sent', 'stored'])(
  'a sign-out in another tab is final, even while new tokens are being %s',
  async (moment) => {
    vi.stubGlobal('navigator', { locks: fakeLocks() })
    const storage = new SharedStorage()
    const tab = openExpiredTab(storage)
    const other = openTab(storage.inOtherTab())
    const leaveWhen = (now: string) => moment === now && void signOut(other.session)
    backend.faults.respond(REFRESH, (params: Record<string, string>) => {
      leaveWhen('sent')
      return backend.accounts.refresh(params.refresh_token ?? '')
    })
    const store = storage.setItem
    storage.setItem = (key, value) => {
      store(key, value)
      leaveWhen('stored')
    }
    await expect(tab.http.get(ASK)).rejects.toBeInstanceOf(SessionChangedError)
    await new Promise((resolve) => setTimeout(resolve, 100))
    for (const { session } of [tab, other]) {
      session.getState().syncFromStorage()
      expect(session.getState().userId).toBe('')
    }
  },
)

/** Simulates `navigator.locks`: an exclusive lock has one holder at a time, a shared one any number. */
function fakeLocks() {
  const held: { name: string }[] = []
  let last: Promise<unknown> = Promise.resolve()
  const hold = async (name: string, work: () => unknown) => {
    const lock = { name }
    held.push(lock)
    return Promise.resolve(work()).finally(() => held.splice(held.indexOf(lock), 1))
  }
  return {
    query: async () => ({ held }),
    request: (name: string, ...given: unknown[]) => {
      const work = given.at(-1) as () => unknown
      if (given.length > 1) return hold(name, work)
      last = last.then(() => hold(name, work))
      return last
    },
  }
}
