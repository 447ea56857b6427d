import type { Locator, Page, Route } from '@playwright/test'
import { agentPath, customerPath, inboxPath, productPath, ROUTES } from '../app/renderer/foundation/routes'
import { cliCredentials } from '../backend/areas/cli-credentials'
import { customerId } from '../backend/samples/customers'
import { expect, settled, test } from './app'
import { FORMS } from './forms'
import { type Form, press } from './forms/form'
import { signIn } from './sign-in'

/** Windows that hold no form: how they are opened, and where each begins. */
const OTHERS: Pick<Form, 'at' | 'open' | 'begins'>[] = [
  { at: ROUTES.AGENTS, open: ['Delete'], begins: /^Type/ },
  { at: agentPath('agent-barista'), open: ['Delete AI Assistant'], begins: /^Type/ },
  { at: ROUTES.SKILLS, open: [/^Custom/, 'Upload'], begins: /^Click or drag/ },
  { at: ROUTES.SKILLS, open: [/^Custom/, 'Delete'], begins: /^Type/ },
  { at: ROUTES.CRON, open: ['Delete'], begins: 'Cancel' },
  { at: customerPath(customerId(0)), open: ['Archive'], begins: 'Cancel' },
  { at: ROUTES.PRODUCT_CATALOG, open: [/^Sales data sync/], begins: 'Add sync connection' },
  { at: ROUTES.CHANNELS, open: ['Add Internal Channel'], begins: /^Telegram/ },
  { at: ROUTES.ZALO_ACCOUNTS, open: ['Load Contacts'], begins: 'Search contacts...' },
  // Its only button closes it.
  { at: ROUTES.ZALO_ACCOUNTS, open: ['Sign in again'], begins: /^Login with QR/ },
  { at: ROUTES.STORAGE, open: ['Upload'], begins: /^Drop files/ },
  { at: inboxPath('talk-wedding'), open: ['Attach campaign'], begins: /^Nhắc lại/ },
  { at: ROUTES.API_KEYS, open: ['Revoke'], begins: /^Type/ },
  { at: ROUTES.CLI_CREDENTIALS, open: ['User Credentials'], begins: 'Edit' },
]

const windows = [...Object.values(FORMS), ...OTHERS].filter(({ begins }) => begins)

for (const at of new Set(windows.map((one) => one.at)))
  test(`windows of ${at} open where one begins, and scroll downwards only`, async ({ page }) => {
    await page.goto(at)
    for (const { open = [], begins = '' } of windows.filter((one) => one.at === at)) {
      for (const control of open) await press(page, control)
      await expect(page.locator('[data-window] :focus, [data-window]:focus')).toHaveAccessibleName(begins)
      // No list lies over the form.
      await expect(page.getByRole('listbox')).toHaveCount(0)
      expect(await page.locator('[data-window]').evaluate(push)).toEqual({ down: 0, sideways: 0 })
      await page.keyboard.press('Escape')
      await expect(page.locator('[data-window]')).toHaveCount(0)
    }
  })

/** How far a window gives way where it mustn't: as a whole, which would take its heading away, or sideways. */
function push(dialog: Element) {
  const contents = dialog.firstElementChild ?? dialog
  dialog.scrollTop = 100
  contents.scrollLeft = 100
  return { down: dialog.scrollTop, sideways: contents.scrollLeft }
}

test('on a touch device the keyboard jumps up only where typing comes first', async ({ browser, backend }) => {
  const page = await browser.newPage({ baseURL: backend.url, hasTouch: true, isMobile: true })
  await signIn(page, backend, 'owner')
  for (const [path, opener, place] of [
    ['/customers', 'Create customer', /^Display name/],
    ['/wallet', 'Top up wallet', 'Top Up Organization Wallet'],
  ] as const) {
    await page.goto(path)
    await page.getByRole('button', { name: opener }).first().tap()
    await expect(page.locator('[data-window] :focus, [data-window]:focus')).toHaveAccessibleName(place)
  }
  await page.close()
})

test('a window with nothing in it yet begins with what adds the first', async ({ page, backend }) => {
  for (const one of backend.stateOf(cliCredentials).credentials) one.users.clear()
  await page.goto('/cli-credentials')
  await press(page, 'User Credentials')
  await expect(page.getByRole('dialog').getByRole('button', { name: /^Add/ })).toBeFocused()
})

test('what loads later gets the focus, unless its user is elsewhere by then', async ({ page, backend }) => {
  await page.goto(ROUTES.CUSTOMERS)
  const name = page.getByLabel('Display name')
  const open = async () => {
    const release = backend.steering.hold('GET /v1/customers/:id')
    await press(page, 'Edit')
    await expect(page.getByRole('dialog')).toBeFocused()
    return release
  }
  const release = await open()
  await release()
  await expect(name).toBeFocused()
  await page.keyboard.press('Escape')

  const releaseLater = await open()
  await page.keyboard.press('Tab')
  await releaseLater()
  await expect(name).toBeVisible()
  await settled(page)
  await expect(page.getByRole('button', { name: 'Close' })).toBeFocused()
})

test('a window whose code loads late begins at its field, and ends where it was opened', async ({ page }) => {
  const asked: Route[] = []
  await page.route('**/assets/api-key-create-dialog*.js', (route) => void asked.push(route))
  await page.goto('/api-keys')
  await press(page, 'Create API Key')
  await expect(page.getByRole('dialog', { name: 'Loading' })).toBeFocused()
  for (const code of asked) await code.continue()
  await expect(page.getByLabel('Name', { exact: true })).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('button', { name: 'Create API Key' })).toBeFocused()
})

/** Each types something that the server refuses, and gives the field. */
const REFUSED: Record<string, { request: string; type: (page: Page) => Promise<Locator> }> = {
  'an invitation': {
    request: 'POST /v1/tenants/:id/invitations',
    async type(page) {
      await page.goto(ROUTES.ADMINISTRATION)
      await press(page, 'Invite Member')
      await page.getByLabel('Email').fill('mai@example.com')
      return page.getByLabel('Email')
    },
  },
  'a price in a row': {
    request: 'PATCH /v1/product-catalog/products/:id/variants/:variantId',
    async type(page) {
      await page.goto(productPath('cf-dua'))
      await press(page, () =>
        page.getByRole('row', { name: /CF-DUA-M/ }).getByRole('button', { name: 'Sửa', exact: true }),
      )
      await page.getByRole('textbox', { name: 'Retail Price' }).fill('70000')
      return page.getByRole('textbox', { name: 'Retail Price' })
    },
  },
}

for (const [what, { request, type }] of Object.entries(REFUSED))
  test(`the focus returns to its field when ${what} is refused`, async ({ page, backend }) => {
    const field = await type(page)
    const release = backend.steering.hold(request)
    backend.steering.fail(request, { message: 'Not today' })
    await field.press('Enter')
    await release()
    await expect(field).toBeEnabled()
    await settled(page)
    await expect(field).toBeFocused()
  })

test('a deactivated value hands the focus on within its drawer', async ({ page }) => {
  await page.goto(productPath('cf-dua'))
  const value = page.getByRole('listitem').filter({ has: page.getByRole('button', { name: /^Vô hiệu hóa/ }) })
  const button = value.last().getByRole('button', { name: /^Vô hiệu hóa/ })
  await button.click()
  await press(page, 'Vô hiệu hóa')
  await expect(page.getByRole('dialog')).toHaveCount(1)
  await expect(page.getByRole('dialog').locator('li:focus, li :focus')).toHaveCount(1)
})
