import type { Page } from '@playwright/test'
import { ROUTES } from '../app/renderer/foundation/routes'
import type { PrefetchRequest } from '../app/renderer/foundation/screens/screen'
import type { LocalBackend } from '../backend/server'
import { SCREENS } from '../scripts/browsers/screens'
import { listScreens } from '../scripts/screen-list'
import { expect, settled, test } from './app'
import { storedSession } from './sign-in'

const GROUPS = 8

for (let group = 0; group < GROUPS; group += 1)
  test(`prefetches exactly the requests of each screen, and sends them once, ${group + 1} of ${GROUPS}`, async ({
    page,
    backend,
  }) => {
    const requestsOf = async (url: string) => {
      backend.faults.received.length = 0
      await page.goto(url)
      await page.waitForLoadState('networkidle')
      // On a busy machine the network may be idle before the page is rendered.
      await expect(page.locator('main').getByRole('heading').first()).toBeVisible()
      await expect(page.locator('div.animate-pulse')).toHaveCount(0)
      await settled(page)
      return backend.faults.received.map(({ name, url, params }) => url || `${name} ${JSON.stringify(params)}`)
    }
    const sidebarRequests = await requestsOf(ROUTES.LOGS)
    const { id: tenantId } = backend.accounts.first
    const screens = (await listScreens()).filter(({ prefetch }) => prefetch)
    for (const { path, prefetch } of screens.filter((_, index) => index % GROUPS === group)) {
      const [pattern = ''] = [path].flat()
      const url = SCREENS[Object.values(ROUTES).indexOf(pattern as (typeof ROUTES)['CHAT'])] ?? ''
      const id = pattern.includes(':') ? (url.split('/')[2] ?? '') : ''
      const expected = (prefetch?.({ id, tenantId, canManage: true, pageSize: 20 }) ?? []).map(describeRequest)
      const requests = (await requestsOf(url)).filter((one) => expected.includes(one) || !sidebarRequests.includes(one))
      const alike = requests.filter((one) => expected.some((other) => endpointOf(other) === endpointOf(one)))
      // A request that the sidebar makes too is sent twice if its response arrives before the page's code.
      const once = alike.filter((one, index) => !sidebarRequests.includes(one) || alike.indexOf(one) === index)
      expect.soft(once.sort(), url).toEqual(expected.sort())
    }
  })

/** Formats a prefetch request like the calls that the backend has recorded. */
function describeRequest(request: PrefetchRequest): string {
  return typeof request === 'string' ? request : `${request[0]} ${JSON.stringify(request[1] ?? {})}`
}

function endpointOf(request: string): string {
  return request.split(/[ ?]/)[0] ?? ''
}

test.describe('as a viewer', () => {
  test.use({ signedInAs: 'viewer' })
  test("doesn't prefetch what only administrators may read", async ({ page }) => {
    const rejected: string[] = []
    page.on('response', (response) => response.status() === 403 && rejected.push(response.url()))
    page.on('websocket', (socket) =>
      socket.on('framereceived', ({ payload }) => /FORBIDDEN/.test(String(payload)) && rejected.push(page.url())),
    )
    const adminScreens = (await listScreens()).filter(({ admin, prefetch }) => admin && prefetch)
    for (const path of [ROUTES.API_KEYS, ...adminScreens.flatMap(({ path }) => path)]) {
      await page.goto(path)
      await expect(page.locator('main').getByRole('heading').first()).toBeVisible()
      await settled(page)
    }
    expect(rejected).toEqual([])
  })
})

test('the chat prefetches the conversations of the assistant in the stored filter', async ({ page, backend }) => {
  await page.addInitScript(() => localStorage.setItem('tavelmir_chat_agent_filter', 'order-desk'))
  await page.goto(ROUTES.CHAT)
  await expect(page.getByRole('button', { name: 'New Chat' }).first()).toBeVisible()
  await settled(page)
  expect(backend.faults.requests('sessions.list').map(({ params }) => params.agentId)).toEqual(['order-desk'])
})

test('loads the code of closed dialogs after the content of the screen', async ({ page, backend }) => {
  const release = backend.faults.hold('GET /v1/api-keys')
  const files: string[] = []
  page.on('request', (request) => files.push(request.url()))
  const dialogFiles = () => files.filter((file) => file.includes('api-key-create-dialog'))
  await page.goto(ROUTES.API_KEYS)
  await expect(page.getByRole('heading', { name: 'API Keys' })).toBeVisible()
  await expect(page.getByText('Loading...')).toBeAttached()
  expect(dialogFiles()).toEqual([])
  await release()
  await expect.poll(() => dialogFiles().length).toBeGreaterThan(0)
})

test('a screen changes from its skeleton to its content without a gap', async ({ page, backend }) => {
  backend.faults.delay('*', 300)
  await page.route('**/assets/orders-page*', async (route) => {
    // The responses arrive before the code of the page.
    await page.waitForFunction(() => (window as unknown as { seen: string[] }).seen.includes('skeleton'))
    await page.waitForTimeout(1000)
    await route.continue()
  })
  await page.addInitScript(() => {
    const seen: string[] = []
    Object.assign(window, { seen })
    const check = () => {
      const main = document.querySelector('main')
      const isVisible = (element: Element) => element.checkVisibility({ visibilityProperty: true })
      const hasSkeleton = [...(main?.querySelectorAll('.animate-pulse') ?? [])].some(isVisible)
      const state = hasSkeleton ? 'skeleton' : main?.querySelector('td') ? 'content' : 'nothing'
      if (state !== seen.at(-1)) seen.push(state)
      requestAnimationFrame(check)
    }
    check()
  })
  await page.goto(ROUTES.ORDERS)
  await expect(page.getByRole('cell').first()).toBeVisible()
  expect(await page.evaluate(() => (window as unknown as { seen: string[] }).seen)).toEqual([
    'nothing',
    'skeleton',
    'content',
  ])
})

for (const [when, milliseconds] of [
  ['before the code has loaded', 0],
  ['while everything else waits for it', 1500],
] as const)
  test(`retries a stylesheet that fails once, ${when}`, async ({ page }) => {
    const requested: string[] = []
    await page.route('**/assets/*.css', async (route) => {
      requested.push(route.request().url())
      if (requested.length > 1) return route.continue()
      await new Promise((resolve) => setTimeout(resolve, milliseconds))
      await route.abort()
    })
    await page.goto(ROUTES.ORDERS)
    await expect(page.getByRole('cell').first()).toBeVisible()
    await expect(page.locator('body')).toHaveCSS('font-family', /Inter/)
    expect(requested).toHaveLength(2)
  })

/** Events that may happen between a prefetch and its use. `visit` opens the page and waits for the prefetch. */
const EVENTS: Record<string, (page: Page, backend: LocalBackend, visit: () => Promise<void>) => Promise<unknown>> = {
  'another user has signed in in another tab': async (page, backend, visit) => {
    const connect = backend.faults.hold('connect')
    await visit()
    const other = await page.context().newPage()
    await other.goto(`${backend.url}/tavelmir-icon.svg`)
    await other.evaluate((stored) => Object.assign(localStorage, stored), storedSession(backend, 'viewer'))
    await connect()
  },
  'the server has selected another workspace': async (_, backend, visit) => {
    backend.faults.respond('connect', (params: object, handle: () => unknown) => {
      Object.assign(params, { tenant_id: 'river-books' })
      return handle()
    })
    const connect = backend.faults.hold('connect')
    await visit()
    await connect()
  },
  'the first attempt to connect has failed': async (_, backend, visit) => {
    const connect = backend.faults.hold('connect')
    await visit()
    backend.dropSockets()
    await connect()
  },
  'connecting has taken long': async (page, backend, visit) => {
    const connect = backend.faults.hold('connect')
    await page.clock.install()
    await visit()
    await page.clock.fastForward(6000)
    await connect()
  },
  'the connection was lost for a moment': async (_, backend, visit) => {
    await visit()
    await expect.poll(() => backend.faults.requests('tenants.mine').length).toBe(1)
    backend.dropSockets()
    await expect.poll(() => backend.faults.requests('tenants.mine').length).toBe(2)
  },
}

for (const [event, happen] of Object.entries(EVENTS))
  test(`ignores a prefetched response when ${event}`, async ({ page, backend }) => {
    let sendPage = () => {}
    const isWanted = new Promise<void>((resolve) => {
      sendPage = resolve
    })
    await page.route('**/assets/customers-page*', (route) => isWanted.then(() => route.continue()))
    await happen(page, backend, async () => {
      await page.goto(ROUTES.CUSTOMERS, { waitUntil: 'commit' })
      await expect.poll(() => backend.faults.requests('GET /v1/customers').length).toBe(1)
      await settled(page)
      backend.faults.respond('GET /v1/customers', { customers: [], total: 0 })
    })
    await expect(page.getByRole('navigation').first()).toBeVisible()
    sendPage()
    await expect(page.getByText('No customers', { exact: true })).toBeVisible()
  })
