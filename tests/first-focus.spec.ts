import type { Locator, Page } from '@playwright/test'
import { ROUTES } from '../app/renderer/foundation/routes'
import { expect, settled, test } from './app'

const press = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true }).first().click()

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
      await page.goto(`${ROUTES.PRODUCT_CATALOG}/cf-dua`)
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
  await page.goto(`${ROUTES.PRODUCT_CATALOG}/cf-dua`)
  const value = page.getByRole('listitem').filter({ has: page.getByRole('button', { name: /^Vô hiệu hóa/ }) })
  const button = value.last().getByRole('button', { name: /^Vô hiệu hóa/ })
  await button.click()
  await press(page.getByRole('dialog').last(), 'Vô hiệu hóa')
  await expect(page.getByRole('dialog')).toHaveCount(1)
  await expect(page.getByRole('dialog').locator('li:focus, li :focus')).toHaveCount(1)
})
