import type { Product } from '@/commerce/products/product'
import type { Bench, Measurement } from '../bench'
import { measureLongTask } from '../long-task'

export async function measure({ backend, openPage }: Bench): Promise<Measurement[]> {
  const products = Array.from({ length: 100 }, (_, index) => sampleProduct(`P-${index}`, 50))
  backend.faults.respond('GET /v1/product-catalog/products', { products })
  backend.faults.respond('GET /v1/product-catalog/products/:id', sampleProduct('P-1', 500))

  const list = await openPage('/product-catalog')
  await list.getByRole('button', { name: 'Product P-3', exact: true }).waitFor()
  const filter = async () => {
    await list.getByRole('combobox', { name: 'Category' }).click()
    await list.getByRole('option', { name: 'Category 3' }).click()
    await list.getByText('Showing 20 of 100 products').last().waitFor()
    await list.getByRole('button', { name: 'Reset filters' }).click()
    await list.getByText('Showing 100 of 100 products').last().waitFor()
  }
  const select = async () => {
    await list.getByRole('checkbox', { name: 'Select Product P-2', exact: true }).click()
    await list.getByRole('checkbox', { name: 'Select all products' }).click()
  }

  const editor = await openPage('/product-catalog/P-1')
  const row = editor.getByRole('row', { name: /^Value 7 / })
  await row.waitFor()
  const edit = async () => {
    await row.getByRole('button', { name: 'Sửa' }).click()
    await editor.getByLabel('Barcode').pressSequentially('8938500123')
    await editor.getByLabel('Retail Price').fill('125000')
    // Without the pause, the next click at the same place would be ignored as a double click.
    await editor.waitForTimeout(1000)
    await row.getByRole('button', { name: 'Cancel' }).click()
    await editor.waitForTimeout(1000)
  }
  return [
    await measureLongTask(list, 'filtering 100 products', filter),
    await measureLongTask(list, 'selecting them', select),
    await measureLongTask(editor, 'editing one of 500 variants', edit),
  ]
}

function sampleProduct(sku: string, variants: number): Product {
  return {
    id: sku,
    sku,
    name: `Product ${sku}`,
    category: `Category ${Number(sku.slice(2)) % 5}`,
    status: 'active',
    aliases: [],
    attributes: {},
    revision: 1,
    created_at: '2026-01-01T00:00:00Z',
    media: [],
    readiness: { ready: false, issues: [{ code: 'primary_media_required' }] },
    retail_details: { tags: ['new', 'summer', 'gift'] },
    options: [],
    variants: Array.from({ length: variants }, (_, index) => ({
      id: `${sku}-${index}`,
      variant_sku: `${sku}-${index}`,
      price_minor: 10_000 + index,
      currency: 'VND',
      availability_status: 'in_stock',
      status: 'active',
      is_default: false,
      attributes: {},
      revision: 1,
      selected_options: [{ option_value_id: `v${index}`, value: `Value ${index}` }],
    })),
  }
}
