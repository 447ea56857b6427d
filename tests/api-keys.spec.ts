import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

test('creates a key, shows it once and revokes it', async ({ page, backend }) => {
  await page.goto('/hooks')
  await page.getByRole('link', { name: 'API Keys' }).click()
  await expect(page.getByRole('row', { name: /Old website/ })).toContainText('Revoked')
  await expect(page.getByRole('row', { name: /Branch office/ })).toContainText('Unknown')
  await page.getByRole('button', { name: 'Create API Key' }).click()
  const form = page.getByRole('dialog', { name: 'Create API Key' })
  const create = form.getByRole('button', { name: 'Create' })
  await form.getByLabel('Name', { exact: true }).fill(' Stock check ')
  await expect(create).toBeDisabled()
  const scope = form.getByRole('checkbox', { name: /read Read-only/ })
  await scope.click()
  await scope.click()
  await expect(form.getByText('Select at least one scope')).toBeVisible()
  await scope.click()
  await form.getByRole('combobox', { name: 'Expiry' }).click()
  await page.getByRole('option', { name: '30 days' }).click()
  await expectAccessible(page)
  backend.faults.fail('POST /v1/api-keys', { code: 'RESOURCE_EXHAUSTED', message: 'Too many keys' }, { times: 1 })
  await create.click()
  await expect(page.getByText('Too many keys')).toBeVisible()
  // The key must be shown even if refetching the list fails.
  backend.faults.fail('GET /v1/api-keys')
  await create.click()

  const created = page.getByRole('dialog', { name: 'API Key Created' })
  const text = await created.locator('code').innerText()
  expect(text).toMatch(/^tvm_.{20}/)
  expect(backend.faults.requests('POST /v1/api-keys')[1]?.params).toMatchObject({
    name: 'Stock check',
    scopes: ['operator.read'],
    expires_in: 2_592_000,
  })
  backend.faults.clear()
  // Until the key is copied, only the dialog's button closes it.
  await page.keyboard.press('Escape')
  await page.mouse.click(5, 5)
  await settled(page)
  await expect(created).toBeVisible()
  await page.goBack()
  await page.getByRole('dialog', { name: 'Close without copying?' }).getByRole('button', { name: 'Go back' }).click()
  await expect(created.locator('code')).toHaveText(text)
  await created.getByRole('button', { name: 'Done' }).click()
  const stored = await page.evaluate(() => JSON.stringify({ ...localStorage, ...sessionStorage }) + location.href)
  expect(stored).not.toContain(text)

  await page.getByRole('button', { name: 'Refresh' }).click()
  const row = page.getByRole('row', { name: /Stock check/ })
  await row.getByRole('button', { name: 'Revoke' }).click()
  const question = page.getByRole('dialog', { name: 'Revoke API Key' })
  await question.getByRole('textbox').fill('stock CHECK')
  await question.getByRole('button', { name: 'Revoke' }).click()
  await expect(row).toContainText('Revoked')
  await expect(row.getByRole('button')).toHaveCount(0)
})

test('a personal key is limited to the workspace', async ({ page }) => {
  await page.goto('/api-keys')
  await page.getByRole('button', { name: 'Create API Key' }).click()
  const choose = async (field: string, option: string) => {
    await page.getByRole('dialog').getByRole('combobox', { name: field }).click()
    await page.getByRole('option', { name: option }).click()
  }
  const tenant = page.getByRole('dialog').getByRole('combobox', { name: 'Tenant' })
  await choose('Tenant', 'Entire system')
  await expect(tenant).toHaveText(/Entire system/)
  await choose('Key type', 'Personal API Key')
  await expect(tenant).toHaveText('Lotus Coffee')
  await choose('Tenant', 'Entire system')
  await expect(tenant).toHaveText('Lotus Coffee')
})

test('the code samples contain placeholders for the key and the server', async ({ page }) => {
  await page.goto('/api-keys')
  await page.getByRole('button', { name: 'API Key Usage' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.locator('pre')).toContainText('YOUR-LUMBEK-API-KEY')
  await dialog.getByRole('tab', { name: 'Go' }).click()
  await expect(dialog.locator('pre')).toContainText('https://YOUR-LUMBEK-BACKEND')
  await expectAccessible(page)
})

test.describe('as an operator', () => {
  test.use({ signedInAs: 'operator' })

  test('creates a personal key', async ({ page, backend }) => {
    await page.goto('/api-keys')
    await expect(page.getByRole('row')).toHaveCount(2)
    await expect(page.getByRole('button', { name: 'API Key Usage' })).toHaveCount(0)
    await page.getByRole('button', { name: 'Create API Key' }).click()
    const form = page.getByRole('dialog')
    await expect(form.getByLabel('User ID')).toHaveValue('user-operator')
    await form.getByLabel('Name', { exact: true }).fill('Laptop')
    await form.getByRole('button', { name: 'Create' }).click()
    const created = page.getByRole('dialog', { name: 'API Key Created' })
    await created.getByRole('button', { name: 'Copy to clipboard' }).click()
    await expect(created.getByText('Copied!')).toBeVisible()
    await page.keyboard.press('Escape')
    await expect(created).toBeHidden()
    // The key is in the clipboard, so leaving the page needs no confirmation.
    await page.getByRole('link', { name: 'Chat', exact: true }).click()
    await expect(page).toHaveURL(/chat/)
    expect(backend.faults.requests('POST /v1/me/api-keys')[0]?.params).toEqual({
      name: 'Laptop',
      purpose: 'extension_sync',
    })
  })
})

test('keeps the buttons of a row visible when the table is too wide for the window', async ({ page }) => {
  await page.setViewportSize({ width: 1024, height: 768 })
  await page.goto('/api-keys')
  const row = page.getByRole('row', { name: /Till system/ })
  const revoke = row.getByRole('button', { name: 'Revoke' })
  await expect(row.getByText('Till system')).toBeInViewport({ ratio: 1 })
  await expect(revoke).toBeInViewport({ ratio: 1 })
  // Scrolled to the last column, the button is still visible.
  await row.locator('time').last().scrollIntoViewIfNeeded()
  await expect(revoke).toBeInViewport({ ratio: 1 })
})
