import type { Locator, Page, Route } from '@playwright/test'
import { agentPath, customerPath, inboxPath, productPath, ROUTES } from '../app/renderer/foundation/routes'
import { cliCredentials } from '../backend/areas/cli-credentials'
import { customerId } from '../backend/samples/customers'
import { expect, settled, test } from './app'
import { FORMS } from './forms'
import { click, type FormEntry } from './forms/form'
import { signIn } from './sign-in'

/** Dialogs without a form: how to open them, and which control has the initial focus. */
const OTHERS: Pick<FormEntry, 'path' | 'open' | 'initialFocus'>[] = [
  { path: ROUTES.AGENTS, open: ['Delete'], initialFocus: /^Type/ },
  { path: agentPath('agent-barista'), open: ['Delete AI Assistant'], initialFocus: /^Type/ },
  { path: ROUTES.SKILLS, open: [/^Custom/, 'Upload'], initialFocus: /^Click or drag/ },
  { path: ROUTES.SKILLS, open: [/^Custom/, 'Delete'], initialFocus: /^Type/ },
  { path: ROUTES.CRON, open: ['Delete'], initialFocus: 'Cancel' },
  { path: customerPath(customerId(0)), open: ['Archive'], initialFocus: 'Cancel' },
  { path: ROUTES.PRODUCT_CATALOG, open: [/^Sales data sync/], initialFocus: 'Add sync connection' },
  { path: ROUTES.CHANNELS, open: ['Add Internal Channel'], initialFocus: /^Telegram/ },
  { path: ROUTES.ZALO_ACCOUNTS, open: ['Load Contacts'], initialFocus: 'Search contacts...' },
  // The only button closes the dialog, so it doesn't get the focus.
  { path: ROUTES.ZALO_ACCOUNTS, open: ['Sign in again'], initialFocus: /^Login with QR/ },
  { path: ROUTES.STORAGE, open: ['Upload'], initialFocus: /^Drop files/ },
  { path: inboxPath('talk-wedding'), open: ['Attach campaign'], initialFocus: /^Nhắc lại/ },
  { path: ROUTES.API_KEYS, open: ['Revoke'], initialFocus: /^Type/ },
  { path: ROUTES.CLI_CREDENTIALS, open: ['User Credentials'], initialFocus: 'Edit' },
]

const dialogForms = [...Object.values(FORMS), ...OTHERS].filter(({ initialFocus }) => initialFocus)

for (const path of new Set(dialogForms.map((one) => one.path)))
  test(`dialogs of ${path} set the initial focus, and don't scroll sideways`, async ({ page }) => {
    await page.goto(path)
    for (const { open = [], initialFocus = '' } of dialogForms.filter((one) => one.path === path)) {
      for (const control of open) await click(page, control)
      await expect(page.locator('[data-dialog] :focus, [data-dialog]:focus')).toHaveAccessibleName(initialFocus)
      // No open list covers the form.
      await expect(page.getByRole('listbox')).toHaveCount(0)
      expect(await page.locator('[data-dialog]').evaluate(tryToScroll)).toEqual({ down: 0, sideways: 0 })
      await page.keyboard.press('Escape')
      await expect(page.locator('[data-dialog]')).toHaveCount(0)
    }
  })

/** Returns how far a dialog scrolls where it mustn't: as a whole, which would hide its heading, or sideways. */
function tryToScroll(dialog: Element) {
  const contents = dialog.firstElementChild ?? dialog
  dialog.scrollTop = 100
  contents.scrollLeft = 100
  return { down: dialog.scrollTop, sideways: contents.scrollLeft }
}

test('on touch devices a text field gets the initial focus only if it comes first', async ({ browser, backend }) => {
  const page = await browser.newPage({ baseURL: backend.url, hasTouch: true, isMobile: true })
  await signIn(page, backend, 'owner')
  for (const [path, opener, place] of [
    ['/customers', 'Create customer', /^Display name/],
    ['/wallet', 'Top up wallet', 'Top Up Organization Wallet'],
  ] as const) {
    await page.goto(path)
    await page.getByRole('button', { name: opener }).first().tap()
    await expect(page.locator('[data-dialog] :focus, [data-dialog]:focus')).toHaveAccessibleName(place)
  }
  await page.close()
})

test('a dialog with an empty list focuses its "Add" button', async ({ page, backend }) => {
  for (const one of backend.stateOf(cliCredentials).credentials) one.users.clear()
  await page.goto('/cli-credentials')
  await click(page, 'User Credentials')
  await expect(page.getByRole('dialog').getByRole('button', { name: /^Add/ })).toBeFocused()
})

test('focuses a field that loads later, unless the user has moved the focus', async ({ page, backend }) => {
  await page.goto(ROUTES.CUSTOMERS)
  const name = page.getByLabel('Display name')
  const open = async () => {
    const release = backend.faults.hold('GET /v1/customers/:id')
    await click(page, 'Edit')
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

test('a dialog whose code loads late focuses its first field, and restores the focus when it closes', async ({
  page,
}) => {
  const codeRequests: Route[] = []
  await page.route('**/assets/api-key-create-dialog*.js', (route) => void codeRequests.push(route))
  await page.goto('/api-keys')
  await click(page, 'Create API Key')
  await expect(page.getByRole('dialog', { name: 'Loading' })).toBeFocused()
  for (const request of codeRequests) await request.continue()
  await expect(page.getByLabel('Name', { exact: true })).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('button', { name: 'Create API Key' })).toBeFocused()
})

/** Enters a value that the server will reject, and returns its field. */
const REJECTED: Record<string, { request: string; type: (page: Page) => Promise<Locator> }> = {
  'an invitation': {
    request: 'POST /v1/tenants/:id/invitations',
    async type(page) {
      await page.goto(ROUTES.ADMINISTRATION)
      await click(page, 'Invite Member')
      await page.getByLabel('Email').fill('mai@example.com')
      return page.getByLabel('Email')
    },
  },
  'a price in a row': {
    request: 'PATCH /v1/product-catalog/products/:id/variants/:variantId',
    async type(page) {
      await page.goto(productPath('cf-dua'))
      await click(page, () =>
        page.getByRole('row', { name: /CF-DUA-M/ }).getByRole('button', { name: 'Sửa', exact: true }),
      )
      await page.getByRole('textbox', { name: 'Retail Price' }).fill('70000')
      return page.getByRole('textbox', { name: 'Retail Price' })
    },
  },
}

for (const [what, { request, type }] of Object.entries(REJECTED))
  test(`returns the focus to the field when ${what} is rejected`, async ({ page, backend }) => {
    const field = await type(page)
    const release = backend.faults.hold(request)
    backend.faults.fail(request, { message: 'Not today' })
    await field.press('Enter')
    await release()
    await expect(field).toBeEnabled()
    await settled(page)
    await expect(field).toBeFocused()
  })

test('deactivating a value keeps the focus within its drawer', async ({ page }) => {
  await page.goto(productPath('cf-dua'))
  const value = page.getByRole('listitem').filter({ has: page.getByRole('button', { name: /^Vô hiệu hóa/ }) })
  const button = value.last().getByRole('button', { name: /^Vô hiệu hóa/ })
  await button.click()
  await click(page, 'Vô hiệu hóa')
  await expect(page.getByRole('dialog')).toHaveCount(1)
  await expect(page.getByRole('dialog').locator('li:focus, li :focus')).toHaveCount(1)
})
