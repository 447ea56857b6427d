import type { ImportPreview } from '@/commerce/products/use-catalog-import'
import type { Bench, Measurement } from '../bench'
import { measureLongTask } from '../long-task'

/** The size of a very large workbook. */
const SHEETS = 25
const COLUMNS = 40

export async function measure({ backend, openPage }: Bench): Promise<Measurement[]> {
  backend.faults.respond('POST /v1/product-catalog/import/preview', workbook())
  const page = await openPage('/product-catalog/import')
  const price = page.getByRole('combobox', { name: 'Target system field: Price' }).first()

  const choose = async () => {
    const remove = page.getByRole('button', { name: 'Remove' })
    if (await remove.isVisible()) await remove.click()
    await page
      .locator('input[type=file]')
      .setInputFiles({ name: 'shop.csv', mimeType: 'text/csv', buffer: Buffer.from('SKU') })
  }
  const show = async () => {
    await page.getByRole('button', { name: 'Create preview' }).click()
    await price.waitFor()
  }
  const map = async () => {
    await price.click()
    await page.getByRole('option', { name: 'Brand' }).click()
    await price.getByText('Brand').waitFor()
    await price.click()
    await page.getByRole('option', { name: 'Price' }).click()
    await price.getByText('Price').waitFor()
  }
  return [
    await measureLongTask(page, `showing an import of ${SHEETS} sheets`, show, choose),
    await measureLongTask(page, 'choosing the target of a column', map),
    await measureLongTask(page, 'scrolling through the sheets', async () => {
      await price.hover()
      for (let turn = 0; turn < 60; turn++) {
        await page.mouse.wheel(0, 200)
        await page.waitForTimeout(16)
      }
    }),
  ]
}

function workbook(): ImportPreview {
  const headers = ['SKU', 'Name', 'Price', ...Array.from({ length: COLUMNS - 3 }, (_, index) => `Column ${index + 4}`)]
  return {
    operation_id: 'long',
    total_rows: SHEETS * 100,
    media_items: [],
    sheets: Array.from({ length: SHEETS }, (_, sheet) => ({
      id: `sheet-${sheet + 1}`,
      sheet_name: `Sheet ${sheet + 1}`,
      total_rows: 100,
      headers,
      sample_rows: Array.from({ length: 5 }, (_, row) => headers.map((title) => `${title} ${row}`)),
      mapping: { SKU: 'product_sku', Name: 'product_name', Price: 'price' },
      target_mode: 'upsert',
    })),
  }
}
