import type { Locator, Page } from '@playwright/test'
import { inboxPath, ROUTES } from '../app/renderer/foundation/routes'
import { expect, settled, test } from './app'
import { formNamed } from './forms'
import { openAndFill, saveButton, storedText } from './forms/form'

const REFRESH = 'POST /v1/user-auth/refresh'

const title = (page: Page) => page.getByRole('heading', { level: 1, name: 'Dashboard' })
const signInForm = (page: Page) => page.getByLabel('E-mail address')

test.beforeEach(({ page }) => page.goto('/overview'))

test('two tabs whose token expires at the same time both stay signed in', async ({ page, context, backend }) => {
  const other = await context.newPage()
  await other.goto('/overview')
  for (const tab of [page, other]) await expect(title(tab)).toBeVisible()

  backend.accounts.expireTokens()
  backend.dropSockets()
  await expect.poll(() => backend.faults.requests('connect').length).toBeGreaterThanOrEqual(4)
  for (const tab of [page, other]) {
    await expect(title(tab)).toBeVisible()
    await tab.reload()
    await expect(title(tab)).toBeVisible()
  }
  expect(backend.faults.requests(REFRESH)).toHaveLength(1)
})

test('signing out ends the session in every tab', async ({ page, context, backend }) => {
  const other = await context.newPage()
  await other.goto('/overview')
  await expect(title(other)).toBeVisible()
  await page.getByRole('button', { name: /^Account menu/ }).click()
  await page.getByRole('menuitem', { name: 'Sign out' }).click()
  for (const tab of [page, other]) await expect(signInForm(tab)).toBeVisible()
  await expect.poll(() => backend.faults.requests('POST /v1/user-auth/logout').length).toBe(1)
  await page.reload()
  await expect(signInForm(page)).toBeVisible()
})

test('reconnects after a restart of the backend, and on "Retry" after giving up', async ({ page, backend }) => {
  await expect(title(page)).toBeVisible()
  await page.evaluate(() => Object.assign(window, { isSamePage: true }))
  await backend.stop()
  await expect(title(page)).toBeHidden()
  await backend.listen()
  await expect(title(page)).toBeVisible()

  backend.faults.fail('connect', { code: 'UNAVAILABLE' })
  backend.dropSockets()
  await expect(page.getByText('Server Unreachable')).toBeVisible()
  await expect.poll(() => backend.faults.requests('connect').length, { timeout: 10_000 }).toBeGreaterThanOrEqual(5)
  backend.faults.clear()
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(title(page)).toBeVisible()
  expect(await page.evaluate(() => 'isSamePage' in window)).toBe(true)
})

test('reloads once for a newer version of the server, but not while text is being entered', async ({
  page,
  backend,
}) => {
  await page.goto('/agents')
  const search = page.getByRole('searchbox')
  await search.fill('half a wo')
  let loads = 0
  page.on('load', () => {
    loads += 1
  })
  const reconnect = async () => {
    const connects = () => backend.faults.requests('connect').length
    const before = connects()
    backend.dropSockets()
    await expect.poll(connects).toBeGreaterThan(before)
    await settled(page)
  }
  backend.version = '99.0.0'
  await reconnect()
  expect(loads).toBe(0)

  await search.clear()
  backend.dropSockets()
  await expect.poll(() => loads).toBe(1)
  await expect(search).toBeVisible()
  await reconnect()
  expect(loads).toBe(1)
})

test('a short disconnection loses neither typed text nor the focus', async ({ page, backend }) => {
  const text = 'Dạ, the cups are on their way to you, and the beans follow later.'
  const connects = () => backend.faults.requests('connect').length
  async function typeThrough(field: Locator) {
    await field.pressSequentially(text.slice(0, 20), { delay: 20 })
    const before = connects()
    backend.dropSockets()
    await page.keyboard.type(text.slice(20), { delay: 40 })
    await expect(field).toHaveValue(text)
    await expect.poll(connects).toBe(before + 1)
    await settled(page)
    await expect(field).toHaveValue(text)
    await expect(field).toBeFocused()
  }
  await page.goto(inboxPath('talk-wedding'))
  await typeThrough(page.locator('textarea'))
  await typeThrough(page.getByRole('searchbox').first())
})

// One of them saves over the gateway, the other over HTTP.
for (const name of ['heartbeat', 'customer']) {
  test(`a click on "Save" during a short disconnection is sent once: ${name}`, async ({ page, backend }) => {
    const form = formNamed(name)
    const disconnected = new Promise((resolve) => page.on('websocket', (socket) => socket.on('close', resolve)))
    const field = await openAndFill(page, form, '17')
    let loads = 0
    page.on('load', () => {
      loads += 1
    })
    await backend.stop()
    await disconnected
    await saveButton(page, form).click()
    // A restart often brings a new version. Reloading the page for it must not lose the click.
    backend.version = '99.0.0'
    await backend.listen()
    await expect.poll(() => storedText(backend, form)).toBe('17')
    await expect(field).toBeHidden()
    await settled(page)
    expect(backend.faults.requests(form.request)).toHaveLength(1)
    expect(loads).toBe(0)
  })
}

test('a reply and a deletion during a long disconnection are reported as failed and never sent', async ({
  page,
  backend,
}) => {
  await page.clock.install()
  async function pressWhileOffline(press: () => Promise<void>) {
    await backend.stop()
    await disconnected
    await press()
    await page.clock.fastForward('01:00')
  }
  let disconnected = Promise.resolve()
  page.on('websocket', (socket) => {
    disconnected = new Promise((resolve) => socket.on('close', () => resolve()))
  })
  await page.goto(inboxPath('talk-wedding'))
  const reply = page.locator('textarea')
  await reply.fill('One moment, please')
  await pressWhileOffline(() => reply.press('ControlOrMeta+Enter'))
  await expect(page.getByText('Reply failed')).toBeVisible()
  await backend.listen()
  await expect(reply).toBeEditable()
  await expect(reply).toHaveValue('One moment, please')

  await page.goto(ROUTES.STORAGE)
  await page.getByRole('button', { name: 'Delete file' }).first().click()
  await pressWhileOffline(() => page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click())
  await expect(page.getByText('Failed to delete file')).toBeVisible()
  await backend.listen()
  await expect(page.getByRole('dialog')).toBeVisible()
  await settled(page)
  expect(backend.faults.received.filter(({ name }) => /^DELETE|reply$/.test(name))).toEqual([])
})

/** Requests that are pending when the connection is lost: the first one of a page, or a refetch after an event. */
const LOADING = [
  { path: ROUTES.CONTACTS, request: 'GET /v1/contacts' },
  { path: ROUTES.CUSTOMER_INBOX, request: 'GET /v1/customer-inbox/conversations', event: 'customer_inbox.updated' },
]

for (const { path, request, event } of LOADING)
  test(`repeats a request that a long disconnection has interrupted: ${path}`, async ({ page, backend }) => {
    await page.clock.install()
    let isDown = false
    let fail = () => {}
    const failed = new Promise<void>((resolve) => {
      fail = resolve
    })
    // A request that was sent while offline may fail only once the network is back.
    await page.route(`**${request.slice(4)}?*`, (route) =>
      isDown ? failed.then(() => route.abort()) : route.fallback(),
    )
    const hold = () => backend.faults.hold(request)
    if (!event) hold()
    await page.goto(path)
    if (event) {
      await expect(page.getByRole('main').getByRole('listitem').first()).toBeVisible()
      hold()
      backend.faults.received.length = 0
      backend.send(event, {})
    }
    await expect.poll(() => backend.faults.requests(request).length).toBeGreaterThan(0)
    await backend.stop()
    isDown = true
    await expect(page.getByText('Connection lost. Reconnecting…')).toBeVisible()
    for (let seconds = 0; seconds < 35; seconds += 1) await page.clock.runFor(1000)
    backend.faults.clear()
    isDown = false
    await backend.listen()
    await page.evaluate(() => window.dispatchEvent(new Event('online')))
    await expect(page.getByText('Connection lost. Reconnecting…')).toBeHidden()
    fail()
    await page.clock.runFor(5000)
    await expect(page.getByRole('main').getByRole('listitem').or(page.getByRole('row')).first()).toBeVisible()
    await settled(page)
    await expect(page.getByRole('alert')).toHaveCount(0)
  })
