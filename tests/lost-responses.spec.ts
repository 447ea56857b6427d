import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { customerPath, inboxPath, orderPath, productPath, ROUTES } from '../app/renderer/foundation/routes'
import { storage } from '../backend/areas/storage'
import { customerId } from '../backend/samples/customers'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'
import { FORMS } from './forms'
import { openAndFill, saveButton } from './forms/form'

const dialog = (page: Page) => page.getByRole('dialog')
const question = (page: Page) => page.getByRole('dialog', { name: 'Did your last try go through?' })

for (const [name, form] of Object.entries(FORMS)) {
  const { fillRequired, request = '' } = form
  if (!fillRequired) continue
  test(`asks before repeating a request whose response was lost: ${name}`, async ({ page, backend }) => {
    await openAndFill(page, form, '17')
    await fillRequired(page)
    backend.faults.lose(request, { times: 1 })
    const send = saveButton(page, form)
    await send.click()
    await expect(page.getByText('The change may have been saved')).toBeVisible()
    await send.click()
    await expect(question(page)).toBeVisible()
    await expectAccessible(page)
    await page.keyboard.press('Escape')
    await expect(question(page)).toBeHidden()
    expect(backend.faults.requests(request)).toHaveLength(1)

    await send.click()
    await question(page).getByRole('button', { name: 'Send Again' }).click()
    await expect.poll(() => backend.faults.requests(request).length).toBe(2)
  })
}

test('removes a deleted file from the list even if the response was lost', async ({ page, backend }) => {
  await page.goto(ROUTES.STORAGE)
  const file = page.getByRole('button', { name: /^shop\.json/ })
  await file.hover()
  await file.locator('..').getByRole('button', { name: 'Delete file' }).click()
  backend.faults.lose('DELETE /v1/storage/files/:path')
  await dialog(page).getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByText('The change may have been saved')).toBeVisible()
  expect([...backend.stateOf(storage).keys()]).not.toContain('shop.json')
  await dialog(page).getByRole('button', { name: 'Cancel' }).click()
  await expect(file).toHaveCount(0)
})

test('uploads files and photos in spite of a disconnection', async ({ page, backend }) => {
  const photo = (name: string) => ({
    name,
    mimeType: 'image/jpeg',
    buffer: readFileSync('backend/samples/media/latte.jpg'),
  })
  async function disconnectDuring(request: string, send: () => Promise<unknown>) {
    backend.faults.hold(request, { times: 1 })
    await send()
    await expect.poll(() => backend.faults.requests(request)).not.toHaveLength(0)
    await backend.stop()
    await expect(page.getByText('Connection lost. Reconnecting…')).toBeVisible()
    await backend.listen()
  }
  await page.goto(inboxPath('talk-wedding'))
  await page.locator('input[type=file]').last().setInputFiles(photo('menu.jpg'))
  await disconnectDuring('POST /v1/media/upload', () => page.locator('textarea').press('ControlOrMeta+Enter'))
  await expect(page.getByText('Reply delivered to customer channel')).toBeVisible({ timeout: 20_000 })

  await page.goto(productPath('cf-dua'))
  await page.getByRole('tab', { name: 'Media' }).click()
  const photos = ['one.jpg', 'two.jpg', 'three.jpg', 'four.jpg', 'five.jpg']
  await disconnectDuring('POST /v1/product-catalog/media/uploads', () =>
    page.getByLabel('Upload images').setInputFiles(photos.map(photo)),
  )
  for (const name of photos) await expect(page.getByText(`"${name}"`)).toBeVisible({ timeout: 20_000 })
})

test("doesn't send an interrupted file hours later, nor the reply that it belongs to", async ({ page, backend }) => {
  await page.clock.install()
  await page.goto(inboxPath('talk-wedding'))
  const note = { name: 'note.txt', mimeType: 'text/plain', buffer: Buffer.from('The way') }
  await page.locator('input[type=file]').last().setInputFiles(note)
  const reply = page.locator('textarea')
  await reply.fill('I come in ten minutes')
  backend.faults.hold('POST /v1/media/upload', { times: 1 })
  await reply.press('ControlOrMeta+Enter')
  await expect.poll(() => backend.faults.requests('POST /v1/media/upload')).toHaveLength(1)
  await page.clock.setSystemTime(Date.now() + 8 * 60 * 60_000)
  await backend.stop()
  await expect(page.getByText('Reply failed')).toBeVisible()
  await backend.listen()
  await expect(reply).toHaveValue('I come in ten minutes')
  await settled(page)
  expect(backend.faults.received.filter(({ name }) => name.endsWith('/reply'))).toEqual([])
})

const MISSING: [name: string, call: string, path: string, says: string][] = [
  ['an order', 'GET /v1/orders/:id', orderPath('gone'), 'No orders yet'],
  ['a customer', 'GET /v1/customers/:id', customerPath('gone'), 'Customer was not found.'],
  [
    'a care sequence',
    'GET /v1/customer-care/campaigns/:id',
    `${ROUTES.CUSTOMER_CARE_CAMPAIGNS}/gone`,
    'Sequence not found',
  ],
  ['a trace', 'GET /v1/traces/:id', `${ROUTES.TRACES}/gone`, 'Trace not found.'],
  ['a conversation', 'GET /v1/customer-inbox/conversations/:id/messages', inboxPath('gone'), 'Select a conversation'],
]

for (const [name, request, path, text] of MISSING)
  test(`a 404 response for ${name} means "not found", whatever its body is`, async ({ page, backend }) => {
    for (const body of ['404 page not found', '{"error":"no rows in result set"}']) {
      backend.faults.respond(request, () => new Response(body, { status: 404 }))
      await page.goto(path)
      await expect(page.getByText(text)).toBeVisible()
    }
  })

const accountMenu = (page: Page) => page.getByRole('button', { name: /^Account menu/ })

const SESSION_CHANGES: [name: string, item: 'menuitem' | 'menuitemradio', label: string, arrived: string][] = [
  ['signed out', 'menuitem', 'Sign out', 'input[type=email]'],
  ['switched to another workspace', 'menuitemradio', 'River Books', 'main h1:text("Dashboard")'],
]

for (const [name, item, label, nextScreen] of SESSION_CHANGES)
  test(`doesn't report a failed change once the user has ${name}`, async ({ page, backend }) => {
    await page.goto(ROUTES.CUSTOMER_CARE_CAMPAIGNS)
    const switches = page.getByRole('main').getByRole('switch')
    backend.faults.fail('PUT /v1/customer-care/campaigns/:id', {}, { times: 1 })
    const release = backend.faults.hold('PUT /v1/customer-care/campaigns/:id')
    await switches.nth(0).click()
    await switches.nth(1).click()
    await expect.poll(() => backend.faults.requests('PUT /v1/customer-care/campaigns/:id').length).toBe(2)
    await accountMenu(page).click()
    await page.getByRole(item, { name: label }).click()
    await expect(page.locator(nextScreen)).toBeVisible()
    await release()
    await settled(page)
    await expect(page.locator('[aria-live=polite] [data-variant]')).toHaveCount(0)
  })

test("doesn't request the record of the previous screen after a switch of workspaces", async ({ page, backend }) => {
  await page.goto(customerPath(customerId(0)))
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
  await accountMenu(page).click()
  // On a slow device the connection is ready before the next screen is rendered.
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 8 })
  await page.getByRole('menuitemradio', { name: 'River Books' }).click()
  await expect(page.getByRole('heading', { level: 1, name: 'Dashboard' })).toBeVisible()
  expect(backend.faults.requests('GET /v1/customers/:id')).toHaveLength(1)
})
