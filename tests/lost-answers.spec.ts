import type { Page } from '@playwright/test'
import { customerPath, inboxPath, orderPath, ROUTES } from '../app/renderer/foundation/routes'
import { storage } from '../backend/areas/storage'
import { customerId } from '../backend/samples/customers'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

const dialog = (page: Page) => page.getByRole('dialog')
const question = (page: Page) => page.getByRole('dialog', { name: 'Did your last try go through?' })

/** What the platform makes anew at every try, the way there, and the button that sends it. */
const CREATIONS: [name: string, call: string, open: (page: Page) => Promise<void>, button: string][] = [
  [
    'a customer',
    'POST /v1/customers',
    async (page) => {
      await page.goto(ROUTES.CUSTOMERS)
      await page.getByRole('button', { name: 'Create customer' }).click()
      await dialog(page).getByLabel('Display name').fill('Đào Vy')
    },
    'Save',
  ],
  [
    'a care sequence',
    'POST /v1/customer-care/campaigns',
    async (page) => {
      await page.goto(ROUTES.CUSTOMER_CARE_CAMPAIGNS)
      await page.getByRole('button', { name: 'Create sequence' }).click()
      await dialog(page).getByLabel('Sequence name').fill('Price follow-up')
      await dialog(page).getByRole('textbox').last().fill('Hello')
    },
    'Create sequence',
  ],
  [
    'an API key',
    'POST /v1/api-keys',
    async (page) => {
      await page.goto(ROUTES.API_KEYS)
      await page.getByRole('button', { name: 'Create API Key' }).click()
      await dialog(page).getByLabel('Name', { exact: true }).fill('Stock check')
      await dialog(page)
        .getByRole('checkbox', { name: /read Read-only/ })
        .check()
    },
    'Create',
  ],
  [
    'a hook, over the gateway',
    'hooks.create',
    async (page) => {
      await page.goto(ROUTES.HOOKS)
      await page.getByRole('button', { name: 'Create hook' }).click()
      await dialog(page).getByLabel('Name', { exact: true }).fill('Ask before refunds')
      await dialog(page).getByRole('radio', { name: 'prompt' }).click()
      await dialog(page).getByLabel('Prompt Template').fill('Is this refund fair?')
      await dialog(page).getByText('Advanced filters').click()
      await dialog(page).getByLabel('Condition (CEL)').fill('true')
    },
    'Save',
  ],
  [
    'a note',
    'POST /v1/customers/:id/notes',
    async (page) => {
      await page.goto(customerPath(customerId(0)))
      await page.getByPlaceholder('Write an internal note...').fill('Allergic to nuts')
    },
    'Add note',
  ],
  [
    'an assistant',
    'POST /v1/agents',
    async (page) => {
      await page.goto(ROUTES.AGENTS)
      await page.getByRole('button', { name: 'Create AI assistant' }).click()
      await dialog(page).getByRole('button', { name: 'HR' }).click()
    },
    'Create',
  ],
  [
    'a product',
    'POST /v1/product-catalog/products',
    async (page) => {
      await page.goto(ROUTES.PRODUCT_CATALOG)
      await page.getByRole('button', { name: 'New product' }).click()
      await dialog(page).getByLabel('Name *').fill('Bạc xỉu nóng')
    },
    'Create Product',
  ],
  [
    'a scheduled task, over the gateway',
    'cron.create',
    async (page) => {
      await page.goto(ROUTES.CRON)
      await page.getByRole('button', { name: 'New Scheduled Task' }).click()
      await dialog(page).getByLabel('Display name').fill('Evening count')
      await dialog(page).getByLabel('Task request').fill('Count the cups')
      await dialog(page).getByLabel('Executing AI assistant').click()
      await page.getByRole('option', { name: 'Order Desk' }).click()
    },
    'Create scheduled task',
  ],
  [
    'a record of a dataset',
    'POST /v1/ai-data/datasets/:id/records/batch',
    async (page) => {
      await page.goto('/ai-data/dataset-suppliers')
      await page.getByRole('button', { name: 'New record' }).click()
      await dialog(page).getByLabel('Name', { exact: true }).fill('Ong mật')
      await dialog(page).getByLabel('E-mail').fill('ong@example.com')
    },
    'Create record',
  ],
  [
    'a payment',
    'POST /v1/billing/orders',
    async (page) => {
      await page.goto('/wallet?topup=1')
      await dialog(page)
        .getByLabel(/^Or enter custom amount/)
        .fill('200.000')
    },
    'Proceed to Payment',
  ],
]

for (const [name, call, open, button] of CREATIONS)
  test(`${name} whose answer was lost is not made twice unasked`, async ({ page, backend }) => {
    await open(page)
    backend.steering.lose(call, { times: 1 })
    const send = page.getByRole('button', { name: button, exact: true }).last()
    await send.click()
    await expect(page.getByText('The change may have been saved')).toBeVisible()
    await send.click()
    await expect(question(page)).toBeVisible()
    await expectAccessible(page)
    await page.keyboard.press('Escape')
    await expect(question(page)).toBeHidden()
    expect(backend.steering.calls(call)).toHaveLength(1)

    await send.click()
    await question(page).getByRole('button', { name: 'Send Again' }).click()
    await expect.poll(() => backend.steering.calls(call).length).toBe(2)
  })

test('a file whose deletion was answered by a proxy leaves the list', async ({ page, backend }) => {
  await page.goto(ROUTES.STORAGE)
  const file = page.getByRole('button', { name: /^shop\.json/ })
  await file.hover()
  await file.locator('..').getByRole('button', { name: 'Delete file' }).click()
  backend.steering.lose('DELETE /v1/storage/files/:path')
  await dialog(page).getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByText('The change may have been saved')).toBeVisible()
  expect([...backend.stateOf(storage).keys()]).not.toContain('shop.json')
  await dialog(page).getByRole('button', { name: 'Cancel' }).click()
  await expect(file).toHaveCount(0)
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

for (const [name, call, path, says] of MISSING)
  test(`${name} that is gone is no failure, in whatever words the server says so`, async ({ page, backend }) => {
    for (const body of ['404 page not found', '{"error":"no rows in result set"}']) {
      backend.steering.answer(call, () => new Response(body, { status: 404 }))
      await page.goto(path)
      await expect(page.getByText(says)).toBeVisible()
    }
  })

const accountMenu = (page: Page) => page.getByRole('button', { name: /^Account menu/ })

const WAYS_OUT: [name: string, item: 'menuitem' | 'menuitemradio', label: string, arrived: string][] = [
  ['signed out', 'menuitem', 'Sign out', 'input[type=email]'],
  ['went to another workspace', 'menuitemradio', 'River Books', 'main h1:text("Dashboard")'],
]

for (const [name, item, label, arrived] of WAYS_OUT)
  test(`who ${name} hears nothing of what becomes of a change`, async ({ page, backend }) => {
    await page.goto(ROUTES.CUSTOMER_CARE_CAMPAIGNS)
    const switches = page.getByRole('main').getByRole('switch')
    backend.steering.fail('PUT /v1/customer-care/campaigns/:id', {}, { times: 1 })
    const release = backend.steering.hold('PUT /v1/customer-care/campaigns/:id')
    await switches.nth(0).click()
    await switches.nth(1).click()
    await expect.poll(() => backend.steering.calls('PUT /v1/customer-care/campaigns/:id').length).toBe(2)
    await accountMenu(page).click()
    await page.getByRole(item, { name: label }).click()
    await expect(page.locator(arrived)).toBeVisible()
    await release()
    await settled(page)
    await expect(page.locator('[aria-live=polite] [data-variant]')).toHaveCount(0)
  })

test('the next workspace is asked for nothing that the former screen showed', async ({ page, backend }) => {
  await page.goto(customerPath(customerId(0)))
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
  await accountMenu(page).click()
  // The connection stands before a slow processor has drawn the next screen.
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 8 })
  await page.getByRole('menuitemradio', { name: 'River Books' }).click()
  await expect(page.getByRole('heading', { level: 1, name: 'Dashboard' })).toBeVisible()
  expect(backend.steering.calls('GET /v1/customers/:id')).toHaveLength(1)
})
