import type { Page } from '@playwright/test'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

const select = (page: Page, name: string) => page.getByRole('checkbox', { name: `Select ${name}`, exact: true }).click()

test('finds contacts, merges them into a new user and unmerges them', async ({ page, backend }) => {
  await page.goto('/contacts')
  await select(page, 'Vũ Gia Huy')
  await select(page, 'coffee_an')
  await expect(page.getByText('2 selected')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Unmerge' })).toHaveCount(0)
  await expectAccessible(page)

  // Changing the page clears the selection, because the selected rows are no longer visible.
  await page.getByRole('button', { name: 'Next page' }).click()
  await page.getByRole('button', { name: 'Previous page' }).click()
  await expect(page.getByText('2 selected')).toBeHidden()

  await page.getByRole('searchbox').fill('huy')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Ca sáng – Quận 1')).toHaveCount(0)
  await page.getByText('giahuy').click()
  await page.getByRole('button', { name: 'Merge' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByRole('button', { name: 'Merge' })).toBeDisabled()
  await dialog.getByRole('radio', { name: 'Create new user' }).click()
  await expect(dialog.getByText('Default: giahuy')).toBeVisible()
  await expectAccessible(page)
  const merge = 'POST /v1/contacts/merge'
  backend.faults.fail(merge, { code: 'ALREADY_EXISTS', message: 'Taken' }, { times: 1 })
  await dialog.getByRole('button', { name: 'Merge' }).click()
  await expect(page.getByText('Taken')).toBeVisible()
  await dialog.getByRole('button', { name: 'Merge' }).click()
  await expect(page.getByText('Contacts merged successfully')).toBeVisible()
  expect(backend.faults.requests(merge)[1]?.params).toEqual({
    contact_ids: ['contact-6'],
    create_user: { user_id: 'giahuy' },
  })

  const row = page.getByRole('row', { name: /@giahuy/ })
  await expect(row.getByLabel('Merged')).toBeVisible()
  await row.click()
  await page.getByRole('button', { name: 'Unmerge' }).click()
  await expect(row.getByLabel('Merged')).toHaveCount(0)
  await expect(page.getByText('1 selected')).toBeHidden()
})

test('merges contacts into an existing user of the workspace', async ({ page, backend }) => {
  await page.goto('/contacts')
  await select(page, 'Adam')
  await page.getByRole('button', { name: 'Merge' }).click()
  await page.getByRole('combobox', { name: 'Select an organization user...' }).fill('adam')
  await page.getByRole('option', { name: /^Adam Admin/ }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Merge' }).click()
  await expect(page.getByRole('row', { name: /Adam/ }).getByLabel('Merged')).toBeVisible()
  expect(backend.faults.requests('POST /v1/contacts/merge')[0]?.params.tenant_user_id).toMatch(/1002$/)
})

test('a search without results can be cleared together with the filters', async ({ page }) => {
  await page.goto('/contacts')
  await page.getByRole('combobox', { name: 'Type' }).click()
  await page.getByRole('option', { name: 'Group' }).click()
  await page.getByRole('searchbox').fill('nobody like this')
  await page.keyboard.press('Enter')
  await expect(page.getByText('No matching contacts')).toBeVisible()
  await page.getByRole('button', { name: 'Clear filters' }).click()
  await expect(page.getByRole('row', { name: /giahuy/ })).toBeVisible()
  await expect(page.getByRole('searchbox')).toHaveValue('')
  await expect(page.getByRole('combobox', { name: 'Type' })).toHaveText('All Types')
})
