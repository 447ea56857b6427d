import type { Page } from '@playwright/test'
import type { Product } from '@/commerce/products/product'
import { expect, test } from './app'
import { longestTask } from './main-thread'

/** What a person notices as a hitch, in milliseconds. */
const LIMIT = 50

/** The quickest of some tries: whatever else the machine does only adds to a task. */
async function quickest(page: Page, act: () => Promise<unknown>): Promise<number> {
  let time = Number.POSITIVE_INFINITY
  for (let round = 0; round < 5 && time >= LIMIT; round += 1) time = Math.min(time, await longestTask(page, act))
  return time
}

test('a full list stays quick while it is filtered and selected', async ({ page, backend }) => {
  const products = Array.from({ length: 100 }, (_, index) => product(`P-${index}`, 50))
  backend.steering.answer('GET /v1/product-catalog/products', { products })
  await page.goto('/product-catalog')
  await page.getByRole('button', { name: 'Product P-3', exact: true }).waitFor()

  const filtering = await quickest(page, async () => {
    await page.getByRole('combobox', { name: 'Category' }).click()
    await page.getByRole('option', { name: 'Category 3' }).click()
    await expect(page.getByText('Showing 20 of 100 products')).toBeVisible()
    await page.getByRole('button', { name: 'Reset filters' }).click()
    await expect(page.getByText('Showing 100 of 100 products')).toBeVisible()
  })
  const selecting = await quickest(page, async () => {
    await page.getByRole('checkbox', { name: 'Select Product P-2', exact: true }).click()
    await page.getByRole('checkbox', { name: 'Select all products' }).click()
  })
  expect(filtering).toBeLessThan(LIMIT)
  expect(selecting).toBeLessThan(LIMIT)
})

test('a product with 500 variants stays quick while one of them is edited', async ({ page, backend }) => {
  backend.steering.answer('GET /v1/product-catalog/products/:id', product('P-1', 500))
  await page.goto('/product-catalog/P-1')
  const row = page.getByRole('row', { name: /^Value 7 / })
  await row.waitFor()
  const editing = await quickest(page, async () => {
    await row.getByRole('button', { name: 'Sửa' }).click()
    await page.getByLabel('Barcode').pressSequentially('8938500123')
    await page.getByLabel('Retail Price').fill('125000')
    await row.getByRole('button', { name: 'Cancel' }).click()
  })
  expect(editing).toBeLessThan(LIMIT)
})

function product(sku: string, variants: number): Product {
  return {
    ...{ id: sku, sku, name: `Product ${sku}`, category: `Category ${Number(sku.slice(2)) % 5}`, status: 'active' },
    ...{ aliases: [], attributes: {}, revision: 1, created_at: '2026-01-01T00:00:00Z', media: [] },
    readiness: { ready: false, issues: [{ code: 'primary_media_required' }] },
    retail_details: { tags: ['new', 'summer', 'gift'] },
    options: [],
    variants: Array.from({ length: variants }, (_, index) => ({
      ...{ id: `${sku}-${index}`, variant_sku: `${sku}-${index}`, price_minor: 10_000 + index, currency: 'VND' },
      ...{ availability_status: 'in_stock', status: 'active', is_default: false, attributes: {}, revision: 1 },
      selected_options: [{ option_value_id: `v${index}`, value: `Value ${index}` }],
    })),
  }
}
