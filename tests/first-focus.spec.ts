import type { Locator, Page, Route } from '@playwright/test'
import { channelPath, customerPath, inboxPath, productPath, ROUTES } from '../app/renderer/foundation/routes'
import { cliCredentials } from '../backend/areas/cli-credentials'
import { expect, settled, test } from './app'
import { signIn } from './sign-in'

const press = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true }).first().click()

/** By screen, what opens its windows, and where each begins. Without a place it is a tab on the way to them. */
const WINDOWS: Record<string, Record<string, string | RegExp | undefined>> = {
  '/agents': { 'Create AI assistant': 'Display Name *', Delete: /^Type/ },
  '/agents/agent-barista': {
    'Heartbeat: Not Set': 'Interval in minutes',
    Advanced: 'Shared Memory',
    'Delete AI Assistant': /^Type/,
  },
  '/knowledge': { 'Add source': 'Title' },
  '/skills': { Custom: undefined, Upload: /^Click or drag/, Edit: 'Name', Delete: /^Type/ },
  '/cron': { 'New Scheduled Task': 'Display name', Delete: 'Cancel' },
  '/customers': { 'Create customer': /^Display name/, Edit: /^Display name/ },
  [customerPath('5c1e9a01-4b7d-4c11-9d2e-6f1a2b3c4d5e')]: { Archive: 'Cancel', 'Edit note': 'Note content' },
  '/customers/care-campaigns': { 'Create sequence': /^Sequence name/ },
  '/product-catalog': { 'New product': 'Name *', 'Sales data sync': 'Add sync connection' },
  '/channels': { 'Add Internal Channel': /^Telegram/ },
  [channelPath('channel-night-alerts')]: { Advanced: 'API Server URL' },
  '/zalo-accounts': {
    'Add account': 'Account name',
    'Account settings': /^Customer support/,
    'Load Contacts': 'Search contacts...',
    // Its only button closes it.
    'Sign in again': /^Login with QR/,
  },
  '/administration': { 'Invite Member': 'Email' },
  '/wallet': { 'Top up wallet': /^Or enter custom amount/, 'Set budget': /^Daily limit/ },
  '/billing': { 'Buy New Organization': 'New Organization Name' },
  '/storage': { Upload: /^Drop files/ },
  '/ai-data': { 'New dataset': 'Name' },
  '/ai-data/dataset-suppliers': { 'New record': 'Name', Schema: undefined, 'Add field': 'Name' },
  [inboxPath('talk-wedding')]: { 'Edit nickname': 'Nickname', 'Attach campaign': /^Nhắc lại/ },
  '/api-keys': { 'Create API Key': 'Name', Revoke: /^Type/ },
  '/hooks': { 'Create hook': 'Name', Edit: 'Name', Test: 'Tool name' },
  '/cli-credentials': { 'Add Credential': 'Preset', Edit: 'Variable name', 'User Credentials': 'Edit' },
}

for (const [path, windows] of Object.entries(WINDOWS))
  test(`windows of ${path} open where one begins`, async ({ page }) => {
    await page.goto(path)
    for (const [opener, place] of Object.entries(windows)) {
      await page
        .getByRole(place ? 'button' : 'tab', { name: opener })
        .first()
        .click()
      if (!place) continue
      await expect(page.locator('[data-window] :focus, [data-window]:focus')).toHaveAccessibleName(place)
      // No list lies over the form.
      await expect(page.getByRole('listbox')).toHaveCount(0)
      await page.keyboard.press('Escape')
      await expect(page.locator('[data-window]')).toHaveCount(0)
    }
  })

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
      await press(page.getByRole('row', { name: /CF-DUA-M/ }), 'Sửa')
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
    await expect(field).toBeDisabled()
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
  await press(page.getByRole('dialog').last(), 'Vô hiệu hóa')
  await expect(page.getByRole('dialog')).toHaveCount(1)
  await expect(page.getByRole('dialog').locator('li:focus, li :focus')).toHaveCount(1)
})
