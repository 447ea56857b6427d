import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import type { ProductVariant } from '../app/renderer/commerce/products/product'
import { productImport } from '../backend/areas/product-import'
import { products } from '../backend/areas/products'
import { expectAccessible } from './accessibility'
import { recordAnnouncements } from './announcements'
import { expect, test } from './app'

const row = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name }).first()
const csv = (text: string) => ({ name: 'menu.csv', mimeType: 'text/csv', buffer: Buffer.from(text) })

async function previewFile(page: Page, file: Parameters<ReturnType<Page['getByLabel']>['setInputFiles']>[0]) {
  await page.locator('input[type=file]').setInputFiles(file)
  await page.getByRole('button', { name: 'Create preview' }).click()
}

async function mapColumn(page: Page, title: string, target: string) {
  await page.getByRole('combobox', { name: `Target system field: ${title}` }).click()
  await page.getByRole('option', { name: target }).click()
  // The closing list stays visible for a moment, and the next one has the same options.
  await expect(page.getByRole('option')).toHaveCount(0)
}

test('imports thousands of products from a file, and the rows that failed once they are corrected', async ({
  page,
  backend,
}) => {
  const { expectAnnounced } = await recordAnnouncements(page)
  // Pauses the import until the test has seen that it is running.
  backend.stateOf(productImport).rowsPerSecond = 0
  const lines = Array.from({ length: 5000 }, (_, index) => {
    const price = index === 41 ? 'ask us' : `${10 + (index % 90)}.000`
    return `IM-${index >> 1},Tea ${index >> 1},${index % 2 ? 'L' : 'M'},${price},Green,"Hot, or iced"`
  })
  await page.goto('/product-catalog')
  await page.getByRole('button', { name: 'Bulk import' }).click()
  await previewFile(page, csv(['Kiểu mã,Name,Size,Price,Story,Served', ...lines].join('\n')))
  await expect(page.getByText('Read 5,000 rows (1 sheet)')).toBeVisible()

  // The server can't recognize the column with the SKU by its title.
  const confirm = page.getByRole('button', { name: 'Confirm and run' })
  await expect(page.getByText('Sheet menu has no product SKU mapping.')).toBeVisible()
  await expect(confirm).toBeDisabled()
  await mapColumn(page, 'Kiểu mã', 'Product SKU')
  await mapColumn(page, 'Story', 'Price')
  await expect(page.getByText('cannot merge multiple columns into ‘Price’')).toBeVisible()
  await mapColumn(page, 'Story', 'Description')
  await mapColumn(page, 'Served', 'Description')
  await expect(row(page, 'Merge 2 columns')).toContainText('Green')
  await expectAccessible(page)

  await confirm.click()
  await expect(page.getByRole('button', { name: 'Cancel operation' })).toBeVisible()
  // After a reload, the page still follows the import.
  await page.reload()
  await expect(page.getByRole('button', { name: 'Cancel operation' })).toBeVisible()
  backend.stateOf(productImport).rowsPerSecond = 2000
  await expect(page.getByText('Partial', { exact: true })).toBeVisible({ timeout: 20_000 })
  await expectAnnounced(/Partial.*Failed: [1-9]/)
  await expect(page.getByText('Row 43: "ask us" is no price.')).toBeVisible()

  const saving = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Download error report' }).click()
  const report = await saving
  expect(report.suggestedFilename()).toMatch(/^product-catalog-import-errors-[0-9a-f]{8}\.csv$/)
  const failed = readFileSync(await report.path(), 'utf8')
  expect(failed.trim().split('\n')).toHaveLength(2)

  await previewFile(page, csv(failed.replace('ask us', '52.000')))
  await mapColumn(page, 'Kiểu mã', 'Product SKU')
  await confirm.click()
  await expect(page.getByText('Completed', { exact: true })).toBeVisible({ timeout: 20_000 })
  const tea = backend.stateOf(products).products.find(({ sku }) => sku === 'IM-20')
  expect(tea?.variants.map(({ price_minor }) => price_minor)).toEqual([50_000, 50_000, 52_000])
  expect(tea?.description).toBe('Green\nHot, or iced')
})

test('an import changes only the given values, and a rejected row leaves nothing behind', async ({ page, backend }) => {
  const catalog = backend.stateOf(products)
  const stored = (sku: string) => catalog.products.find((product) => product.sku === sku)
  const [cards, scale] = ['GF-CARD-USD', 'GR-SCALE'].map((sku) => structuredClone(stored(sku)?.variants))
  const [, ...matcha] = structuredClone(stored('TE-MATCHA')?.variants ?? [])
  const count = catalog.products.length
  await page.goto('/product-catalog/import')
  const rows = [
    'Mã hàng,Tên hàng,Mã biến thể,Giá bán,Tồn kho',
    'GF-CARD-USD,Gift card',
    'GR-SCALE,Scale',
    `TE-MATCHA,Matcha latte,${matcha[1]?.variant_sku},65.000,0`,
    'GR-KETTLE,Kettle,,,0',
    'TIN-1,Tea tin,,80.000,12',
    `TIN-2,Tea tin,${matcha[0]?.variant_sku},80.000,12`,
    'TE-MATCHA,Matcha,,70.000',
    'TIN-3,Tea tin,,35,000,12',
  ]
  await previewFile(page, csv(rows.join('\n')))
  await page.getByRole('button', { name: 'Confirm and run' }).click()
  await expect(page.getByText('Row 7: variant_sku_conflict')).toBeVisible()
  await expect(page.getByText('Row 8: TE-MATCHA has several variants. Which one is meant?')).toBeVisible()
  await expect(page.getByText('Row 9: The row has more values than there are titles.')).toBeVisible()
  expect(catalog.products).toHaveLength(count + 1)
  expect(stored('GF-CARD-USD')).toMatchObject({ name: 'Gift card', variants: cards })
  expect(stored('GR-SCALE')).toMatchObject({ name: 'Scale', variants: scale })
  expect(stored('GR-KETTLE')?.variants).toMatchObject([{ price_minor: 1_150_000, availability_status: 'out_of_stock' }])
  expect(stored('TIN-1')?.variants).toMatchObject([{ price_minor: 80_000, availability_status: 'in_stock' }])
  const changed = { ...matcha[1], price_minor: 65_000, availability_status: 'out_of_stock', revision: 2 }
  expect(stored('TE-MATCHA')?.name).toBe('Matcha latte')
  expect(stored('TE-MATCHA')?.variants.slice(1)).toEqual(matcha.with(1, changed as ProductVariant))

  // A row of the error report that wasn't corrected is rejected again.
  const saving = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Download error report' }).click()
  const [titles, ...failedRows] = readFileSync(await (await saving).path(), 'utf8')
    .trim()
    .split('\n')
  await page.goto('/product-catalog/import')
  await previewFile(page, csv([titles, failedRows.at(-1)].join('\n')))
  await page.getByRole('button', { name: 'Confirm and run' }).click()
  await expect(page.getByText('Row 2: The row has more values than there are titles.')).toBeVisible()
})

test('"Create only" adds a new product with all its variants, and doesn\'t change existing ones', async ({
  page,
  backend,
}) => {
  await page.goto('/product-catalog/import')
  const rows = ['TIN,Tea tin,S,40.000', 'TIN,,L,60.000', 'TE-MATCHA,Matcha,L,1', 'TIN,Tin,L,9', 'TE-SEN-HOT,Tea,L,9']
  await previewFile(page, csv(['SKU,Name,Size,Price', ...rows].join('\n')))
  await page.getByRole('combobox', { name: /^Import strategy/ }).click()
  await page.getByRole('option', { name: 'Create only' }).click()
  await page.getByRole('button', { name: 'Confirm and run' }).click()
  await expect(page.getByText('Row 4: sku_conflict')).toBeVisible()
  await expect(page.getByText(/^Row \d/)).toHaveText([/^Row 4/, /^Row 5: sku_conflict/, /^Row 6: variant_sku_conflict/])
  const tin = backend.stateOf(products).products.find(({ sku }) => sku === 'TIN')
  expect(tin?.variants.slice(1)).toMatchObject([{ price_minor: 40_000 }, { price_minor: 60_000 }])
})

test('rows that fail again stay listed, and are imported once the mapping is corrected', async ({ page }) => {
  await page.goto('/product-catalog/import')
  await previewFile(page, csv('SKU,Name,Price,Counter\nRT-1,Tea,12.000,12.000\nRT-2,Cup,ask us,90.000'))
  const confirm = page.getByRole('button', { name: 'Confirm and run' })
  await confirm.click()
  const error = page.getByText('Row 3: "ask us" is no price.')
  await expect(error).toBeVisible()
  const retry = page.getByRole('button', { name: 'Retry safe failures' })
  await retry.click()
  await expect(retry).toBeEnabled()
  await expect(error).toBeVisible()

  await mapColumn(page, 'Price', 'Skip (Unmapped)')
  await mapColumn(page, 'Counter', 'Price')
  await confirm.click()
  await expect(page.getByText('Completed', { exact: true })).toBeVisible()
  await expect(error).toBeHidden()
  await expect(confirm).toBeDisabled()
})

test('on a phone every column can be mapped, even if its title is missing or unusual', async ({ page, backend }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await page.goto('/product-catalog/import')
  backend.faults.respond('POST /v1/product-catalog/import/preview', {
    operation_id: 'gaps',
    total_rows: 2,
    media_items: null,
    sheets: [
      {
        id: 'menu',
        sheet_name: null,
        total_rows: 2,
        target_mode: 'upsert',
        headers: ['constructor', 'Name', null, '__proto__'],
        sample_rows: [null, ['TE-1', null, 'Green']],
        mapping: { Name: null },
      },
    ],
  })
  backend.faults.respond('GET /v1/product-catalog/import/:id', {
    id: 'gaps',
    status: 'previewed',
    proposal_revision: 1,
  })
  backend.faults.respond('POST /v1/product-catalog/import/:id/confirm', { id: 'gaps' })
  await previewFile(page, csv('SKU,Name\nTE-1,Tea'))
  await mapColumn(page, 'constructor', 'Product SKU')
  await mapColumn(page, 'Name', 'Product Name')
  await mapColumn(page, '__proto__', 'Aliases / Keywords')
  const strategy = page.getByRole('combobox', { name: /^Import strategy/ })
  await strategy.scrollIntoViewIfNeeded()
  await expect(strategy).toBeInViewport({ ratio: 1 })
  await expect(page.getByText('Mapped', { exact: true })).toHaveCount(3)
  await page.getByRole('button', { name: 'Confirm and run' }).click()
  await expect(page.getByText('Import operation confirmed')).toBeVisible()
  const [sent] = backend.faults.requests('POST /v1/product-catalog/import/:id/confirm')
  expect(JSON.stringify(sent?.params.sheets)).toContain(
    '"mapping":{"constructor":"product_sku","Name":"product_name","__proto__":"aliases"}',
  )
})

test('pictures without a product must be ignored before the import can start', async ({ page, backend }) => {
  await page.goto('/product-catalog/import')
  await previewFile(page, { name: 'gear.zip', mimeType: 'application/zip', buffer: Buffer.from('PK') })
  const confirm = page.getByRole('button', { name: 'Confirm and run' })
  await expect(page.getByText(/^2 ambiguous or unmatched images/)).toBeVisible()
  await expect(confirm).toBeDisabled()
  await row(page, 'carafe-detail.jpg').getByRole('button', { name: 'Ignore' }).click()
  await row(page, 'carafe-detail.jpg').getByRole('button', { name: 'Restore' }).click()
  await page.getByRole('button', { name: 'Ignore all 2 without a product' }).click()
  backend.faults.fail('POST /v1/product-catalog/import/:id/confirm', { message: 'product_catalog.revision_conflict' })
  await confirm.click()
  await expect(page.getByText('Could not confirm import')).toBeVisible()
  await expect(row(page, 'IMG_2041.jpg')).toContainText('Ignored')
  backend.faults.clear()
  await confirm.click()
  await expect(page.getByText('Completed', { exact: true })).toBeVisible()
})
