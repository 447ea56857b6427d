import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { products } from '../backend/areas/products'
import type { LocalBackend } from '../backend/server'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

const drawer = (page: Page) => page.getByRole('dialog').first()
const row = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name })
const stored = (backend: LocalBackend, sku: string) =>
  backend.stateOf(products).products.find((product) => product.sku === sku)
const photo = { name: 'cup.jpg', mimeType: 'image/jpeg', buffer: readFileSync('backend/samples/media/latte.jpg') }

test('publishes a product with options, variants, prices and a photo', async ({ page, backend }) => {
  await page.goto('/product-catalog')
  await page.getByRole('button', { name: 'New product' }).click()
  const form = page.getByRole('dialog', { name: 'Create New Product' })
  await expect(form.getByRole('button', { name: 'Create Product' })).toBeDisabled()
  await form.getByLabel('Name *').fill('Oat latte')
  await form.getByLabel('SKU').fill('cf-suada')
  await form.getByRole('tab', { name: 'Notes' }).click()
  await form.getByLabel('Ghi chú nội bộ').fill('Keep the oat milk cold.')
  await form.getByRole('button', { name: 'Create Product' }).click()
  // The SKU is taken. The entered values stay.
  await expect(page.getByText('This SKU is already used in the Team.')).toBeVisible()
  await form.getByRole('tab', { name: 'Information' }).click()
  await form.getByLabel('SKU').fill('CF-OAT')
  await form.getByRole('button', { name: 'Create Product' }).click()

  const editor = drawer(page)
  await expect(editor.getByRole('heading', { name: 'Oat latte' })).toBeVisible()
  await expect(page).toHaveURL(/\/product-catalog\/[\w-]{36}$/)
  await expect(editor.getByRole('button', { name: 'Publish' })).toBeDisabled()
  await expect(editor.getByText('Primary media is required')).toBeVisible()
  await expectAccessible(page)

  await editor.getByRole('button', { name: 'Add new option' }).click()
  await editor.getByRole('combobox', { name: 'Loại thuộc tính' }).click()
  await page.getByRole('option', { name: 'Size' }).click()
  await expect(editor.getByLabel('Option name *')).toHaveValue('Size')
  await editor.getByLabel('Values *').pressSequentially('S,M')
  await editor.getByRole('button', { name: 'Add', exact: true }).click()
  await editor.getByRole('button', { name: 'Generate all combinations (2)' }).click()
  await expect(row(page, 'CF-OAT-M')).toBeVisible()

  await editor.getByRole('button', { name: 'Apply bulk price / stock' }).click()
  const prices = page.getByRole('dialog', { name: 'Apply bulk price / stock' })
  // In Vietnam, a point separates the thousands.
  await prices.getByLabel('Retail Price').fill('55.000')
  await prices.getByRole('button', { name: 'Áp dụng' }).click()
  await expect(prices).toBeHidden()
  await row(page, 'CF-OAT-M').getByRole('button', { name: 'Sửa' }).click()
  await page.getByRole('textbox', { name: 'Retail Price' }).fill('61000')
  await page.getByRole('textbox', { name: 'Barcode' }).fill('893')
  await page.keyboard.press('Enter')
  await expect(row(page, 'CF-OAT-M')).toContainText('61.000')

  await editor.getByRole('tab', { name: 'Media' }).click()
  await editor
    .getByLabel('Upload images')
    .setInputFiles([
      photo,
      { ...photo, name: 'notes.txt', mimeType: 'text/plain' },
      { ...photo, name: 'broken.jpg', buffer: Buffer.from('no photo') },
    ])
  await expect(page.getByText('Choose actual JPEG, PNG, or WebP images in place of notes.txt.')).toBeVisible()
  await expect(page.getByText(/^broken\.jpg: /)).toBeVisible()
  await expect(editor.getByText('"cup.jpg"')).toBeVisible()
  await editor.getByRole('button', { name: 'Publish' }).click()
  await expect(editor.getByText('Active', { exact: true })).toBeVisible()
  await expect(editor.getByText('Backend selected 1 photo from product scope.')).toBeVisible()
  await expectAccessible(page)

  const product = stored(backend, 'CF-OAT')
  expect(product?.variants.map((variant) => [variant.variant_sku, variant.price_minor, variant.barcode])).toEqual([
    ['CF-OAT', 0, undefined],
    ['CF-OAT-S', 55_000, undefined],
    ['CF-OAT-M', 61_000, '893'],
  ])
  expect(product).toMatchObject({ status: 'active', retail_details: { note: 'Keep the oat milk cold.' } })
  await page.keyboard.press('Escape')
  await expect(page).toHaveURL(/\/product-catalog$/)
  await expect(row(page, 'Oat latte')).toContainText('Active')
})

test('merges the changes that two users make to a product', async ({ page, backend }) => {
  await page.goto('/product-catalog/cf-dua')
  const editor = drawer(page)
  await editor.getByRole('button', { name: 'Edit information' }).click()
  await editor.getByLabel('Brand').fill('Lotus Bar')
  const changed = editor.getByText('This product has changed since you began.')
  // The user's own change of a variant also creates a new revision of the product.
  await row(page, 'CF-DUA-M').getByRole('button', { name: 'Sửa' }).click()
  await expect(page.getByRole('textbox', { name: 'Retail Price' })).toBeFocused()
  await page.keyboard.type('71000')
  await page.keyboard.press('Enter')
  await expect(row(page, 'CF-DUA-M')).toContainText('71.000')
  await expect(row(page, 'CF-DUA-M').getByRole('button', { name: 'Sửa' })).toBeFocused()
  await expect(editor.getByLabel('Brand')).toHaveValue('Lotus Bar')
  await expect(changed).toBeHidden()

  const product = stored(backend, 'CF-DUA')
  if (!product) throw new Error('The sample is missing')
  product.name = 'Coconut coffee, frozen'
  product.revision += 1
  await editor.getByRole('button', { name: 'Save changes' }).click()
  await expect(page.getByText('The product changed elsewhere. Refresh and try again.')).toBeVisible()
  // The user's edits are merged into the colleague's version, so that the next attempt can succeed.
  await expect(changed).toBeVisible()
  await expect(editor.getByLabel('Name *')).toHaveValue('Coconut coffee, frozen')
  await expect(editor.getByLabel('Brand')).toHaveValue('Lotus Bar')

  // Neither another tab nor an accidental Escape discards the edits.
  await editor.getByRole('tab', { name: 'Notes' }).click()
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Keep editing' }).click()
  await editor.getByRole('tab', { name: 'Information' }).click()
  await editor.getByRole('button', { name: 'Save changes' }).click()
  await expect(page.getByText('Product saved')).toBeVisible()
  await expect(editor.getByRole('button', { name: 'Edit information' })).toBeFocused()
  expect(stored(backend, 'CF-DUA')).toMatchObject({ name: 'Coconut coffee, frozen', brand: 'Lotus Bar' })
})

test("renames an option and its values without overwriting a colleague's changes", async ({ page, backend }) => {
  await page.goto('/product-catalog/cf-dua')
  const option = stored(backend, 'CF-DUA')?.options[0]
  const value = option?.values[0]
  if (!option || !value) throw new Error('The sample is missing')
  const card = drawer(page).getByRole('listitem').filter({ hasText: option.label }).first()
  await expect(card).toBeVisible()
  option.sort_order = 7
  value.sort_order = 5

  await card.getByRole('button', { name: 'Sửa', exact: true }).click()
  const name = page.getByRole('dialog', { name: 'Sửa tùy chọn' }).getByLabel('Option name')
  await expect(name).toBeFocused()
  await name.fill('Cup')
  await page.keyboard.press('Enter')
  await expect(name).toBeHidden()
  expect(option).toMatchObject({ label: 'Cup', sort_order: 7 })

  await drawer(page)
    .getByRole('button', { name: `Sửa ${value.display_value}` })
    .click()
  const text = page.getByRole('dialog', { name: 'Sửa giá trị tùy chọn' }).getByLabel('Tên hiển thị')
  await text.fill('Small')
  await page.keyboard.press('Enter')
  await expect(text).toBeHidden()
  expect(value).toMatchObject({ display_value: 'Small', sort_order: 5 })
})

test("edits several variants at once, and reports a colleague's change once", async ({ page, backend }) => {
  await page.goto('/product-catalog/cf-dua')
  const edited = (name: string) => page.getByRole('row').filter({ has: page.getByTitle(name, { exact: true }) })
  await row(page, 'CF-DUA-M').getByRole('button', { name: 'Sửa' }).click()
  await edited('M').getByRole('textbox', { name: 'Barcode' }).fill('8935')
  await row(page, 'CF-DUA-L').getByRole('button', { name: 'Sửa' }).click()
  const other = edited('L').getByRole('textbox', { name: 'Retail Price' })
  await expect(other).toBeFocused()
  await other.fill('72.000')
  const variant = stored(backend, 'CF-DUA')?.variants.find(({ variant_sku }) => variant_sku === 'CF-DUA-M')
  Object.assign(variant ?? {}, { price_minor: 70_000, revision: 2 })

  await edited('M').getByRole('button', { name: 'Lưu' }).click()
  await expect(page.getByText('The product changed elsewhere. Refresh and try again.')).toBeVisible()
  await expect(edited('M')).toContainText('This variant has changed since you began.')
  await expect(edited('M').getByRole('textbox', { name: 'Retail Price' })).toHaveValue('70000')
  const release = backend.faults.hold('PATCH /v1/product-catalog/products/:id/variants/:variantId', { times: 1 })
  await edited('M').getByRole('button', { name: 'Lưu' }).click()
  // Saving one row must not take the focus from another.
  await other.fill('73.000')
  await release()
  await expect(row(page, 'CF-DUA-M')).toContainText('70.000')
  await expect(other).toBeFocused()
  expect(variant).toMatchObject({ barcode: '8935', price_minor: 70_000, revision: 3 })
  await page.keyboard.press('Enter')
  await expect(row(page, 'CF-DUA-L')).toContainText('73.000')
  await expect(row(page, 'CF-DUA-L').getByRole('button', { name: 'Sửa' })).toBeFocused()
})

test('adds the missing code of a variant, and ignores a wholesale tier for 0 pieces', async ({ page, backend }) => {
  const variant = stored(backend, 'CF-DUA')?.variants.find(({ variant_sku }) => variant_sku === 'CF-DUA-M')
  Object.assign(variant ?? {}, { variant_sku: undefined })
  await page.goto('/product-catalog/cf-dua')
  await row(page, '61.000').getByRole('button', { name: 'Sửa' }).dblclick()
  await page.keyboard.type('65.000')
  await page.getByRole('button', { name: '(+) Add Wholesale' }).click()
  const tiers = page.getByRole('dialog', { name: 'Manage Wholesale Price Tiers' })
  for (const [index, quantity] of ['0', '12,5'].entries()) {
    await tiers.getByRole('button', { name: 'Add wholesale tier' }).click()
    await tiers.getByLabel('Quantity from').nth(index).fill(quantity)
    await tiers.getByLabel('Wholesale Price').nth(index).fill('50.000')
  }
  await tiers.getByRole('button', { name: 'Xác nhận & Lưu' }).click()
  await page.getByRole('textbox', { name: 'Variant Code' }).fill('CF-DUA-MID')
  await page.keyboard.press('Enter')
  await expect(row(page, 'CF-DUA-MID')).toContainText('65.000')
  expect(variant).toMatchObject({
    variant_sku: 'CF-DUA-MID',
    price_minor: 65_000,
    retail_details: { wholesale_price: [{ quantity: 12.5, price: 50_000 }] },
  })
})

test('saves the first wholesale price of a variant with the button of its dialog', async ({ page, backend }) => {
  await page.goto('/product-catalog/cf-dua')
  await row(page, 'CF-DUA-M').getByRole('button', { name: '(+) Thêm sỉ' }).click()
  const tiers = page.getByRole('dialog', { name: 'Manage Wholesale Price Tiers' })
  await tiers.getByRole('button', { name: 'Add wholesale tier' }).click()
  await page.keyboard.type('10')
  await page.keyboard.press('Tab')
  await page.keyboard.type('50.000')
  await tiers.getByRole('button', { name: 'Xác nhận & Lưu' }).click()
  await expect(row(page, 'CF-DUA-M')).toContainText('1 mức sỉ')
  const variant = stored(backend, 'CF-DUA')?.variants.find(({ variant_sku }) => variant_sku === 'CF-DUA-M')
  expect(variant?.retail_details?.wholesale_price).toEqual([{ quantity: 10, price: 50_000 }])
})

test("doesn't duplicate a wholesale price that two users have changed", async ({ page, backend }) => {
  const variant = stored(backend, 'CF-DUA')?.variants.find(({ variant_sku }) => variant_sku === 'CF-DUA-M')
  const store = (price: number, revision: number) =>
    Object.assign(variant ?? {}, { revision, retail_details: { wholesale_price: [{ quantity: 10, price }] } })
  store(50_000, 1)
  await page.goto('/product-catalog/cf-dua')
  await row(page, 'CF-DUA-M').getByRole('button', { name: 'Sửa' }).click()
  await page.getByRole('button', { name: '1 mức' }).click()
  const tiers = page.getByRole('dialog', { name: 'Manage Wholesale Price Tiers' })
  for (const [field, text] of [
    ['Quantity from', '20'],
    ['Wholesale Price', '40.000'],
  ] as const) {
    await tiers.getByLabel(field).selectText()
    await page.keyboard.type(text)
  }
  await tiers.getByRole('button', { name: 'Xác nhận & Lưu' }).click()
  await expect(tiers).toBeHidden()

  store(48_000, 2)
  const save = page.getByRole('button', { name: 'Lưu' })
  await save.click()
  await expect(page.getByText('This variant has changed since you began.')).toBeVisible()
  await save.click()
  await expect(save).toBeHidden()
  expect(variant?.retail_details?.wholesale_price).toEqual([{ quantity: 20, price: 40_000 }])
})

test('stores the retail price in cents, and the other prices as they were entered', async ({ page, backend }) => {
  await page.goto('/product-catalog/gf-card-usd')
  await row(page, '$50').getByRole('button', { name: 'Sửa' }).click()
  await page.getByRole('textbox', { name: 'Retail Price' }).fill('49.99')
  await page.getByRole('textbox', { name: 'Counter Price' }).fill('47,5')
  await page.getByRole('textbox', { name: 'Cost Price' }).fill('25')
  await page.getByRole('button', { name: '(+) Add Wholesale' }).click()
  const tiers = page.getByRole('dialog', { name: 'Manage Wholesale Price Tiers' })
  await tiers.getByRole('button', { name: 'Add wholesale tier' }).click()
  await tiers.getByLabel('Quantity from').fill('10')
  await tiers.getByLabel('Wholesale Price').fill('40')
  await tiers.getByRole('button', { name: 'Xác nhận & Lưu' }).click()
  await page.getByRole('textbox', { name: 'Cost Price' }).press('Enter')
  for (const price of ['$49.99', '$47.50', '$25.00']) await expect(row(page, '$47.50')).toContainText(price)
  await expect(page.getByText('47.50 USD')).toBeVisible()
  const variant = stored(backend, 'GF-CARD-USD')?.variants.find(({ price_minor }) => price_minor === 4999)
  expect(variant?.retail_details).toMatchObject({
    price_at_counter: 47.5,
    last_imported_price: 25,
    wholesale_price: [{ quantity: 10, price: 40 }],
  })
  await row(page, '$47.50').getByRole('button', { name: 'Sửa' }).click()
  await expect(page.getByRole('textbox', { name: 'Counter Price' })).toHaveValue('47.5')
})

test('keeps the entered price of the only variant while others are generated', async ({ page, backend }) => {
  await page.goto('/product-catalog/gf-box')
  await row(page, 'GF-BOX').getByRole('button', { name: 'Sửa' }).click()
  const price = page.getByRole('textbox', { name: 'Retail Price' })
  await price.fill('420.000')
  await page.getByRole('button', { name: 'Add new option' }).click()
  await page.getByLabel('Values *').pressSequentially('S,M')
  await page.getByRole('button', { name: 'Add', exact: true }).click()
  await page.getByRole('button', { name: 'Generate all combinations (2)' }).click()
  await expect(row(page, 'GF-BOX-M')).toBeVisible()
  await expect(price).toHaveValue('420000')
  await price.press('Enter')
  await expect(price).toBeHidden()
  expect(stored(backend, 'GF-BOX')?.variants[0]?.price_minor).toBe(420_000)
})

test('keeps the edits of a variant while its row is hidden, and ignores the Enter key of an input method', async ({
  page,
  backend,
}) => {
  const { variants = [] } = stored(backend, 'CF-DUA') ?? {}
  const more = Array.from({ length: 80 }, (_, index) => ({ id: `more-${index}`, variant_sku: `CF-DUA-${index}` }))
  for (const one of more) variants.push({ ...(variants[1] as (typeof variants)[0]), ...one })
  await page.goto('/product-catalog/cf-dua')
  await row(page, 'CF-DUA-M').getByRole('button', { name: 'Sửa' }).click()
  const price = page.getByRole('textbox', { name: 'Retail Price' })
  await price.fill('70k')
  const scrollTo = (sku: string) =>
    page
      .getByRole('table')
      .locator('..')
      .last()
      .evaluate((frame, end) => frame.scrollTo(0, end ? frame.scrollHeight : 0), sku.endsWith('79'))
  await scrollTo('CF-DUA-79')
  await expect(row(page, 'CF-DUA-79')).toBeVisible()
  await scrollTo('CF-DUA-M')
  await expect(price).toHaveValue('70k')
  await page.getByRole('tab', { name: 'Notes' }).click()
  await expect(price).toBeHidden()
  await page.getByRole('tab', { name: 'Information' }).click()
  await expect(price).toHaveValue('70k')

  await price.fill('70000')
  await price.dispatchEvent('keydown', { key: 'Enter', isComposing: true })
  await price.press('Enter')
  await expect(row(page, 'CF-DUA-M')).toContainText('70.000')
  expect(backend.faults.requests('PATCH /v1/product-catalog/products/:id/variants/:variantId')).toHaveLength(1)
})

test('searches, filters and updates several products at once', async ({ page, backend }) => {
  await page.goto('/product-catalog')
  await page.getByRole('searchbox').fill('ca phe')
  await expect(page.getByText('No products match these filters')).toBeVisible()
  await page.getByRole('button', { name: 'Clear search' }).click()
  await row(page, 'Iced milk coffee').getByRole('button', { name: 'Drinks' }).click()
  await expect(page.getByRole('heading', { name: /^Showing 1[0-9] of 37 products/ })).toBeVisible()
  await page.getByRole('button', { name: 'Reset filters' }).click()

  await page.getByRole('checkbox', { name: 'Select Tết plum latte' }).click()
  await page.getByRole('checkbox', { name: 'Select Egg coffee' }).click()
  await page.getByRole('button', { name: 'Quick bulk update' }).click()
  const update = page.getByRole('dialog', { name: 'Quick bulk update' })
  await expect(update.getByRole('button', { name: 'Preview and update' })).toBeDisabled()
  await update.getByLabel('Price in minor units').fill('-5')
  await update.getByRole('button', { name: 'Preview and update' }).click()
  await expect(update.getByText('At least 0.')).toBeVisible()
  await update.getByLabel('Price in minor units').fill('5e4')
  await update.getByLabel('New category').fill(' Specials ')
  await update.getByRole('button', { name: 'Preview and update' }).click()
  await expect(page.getByText('Updated 2/2 products')).toBeVisible()
  expect(backend.faults.requests('POST /v1/product-catalog/products/bulk-update')[0]?.params).toMatchObject({
    product_ids: ['cf-tet', 'cf-trung'],
    patch: { category: 'Specials', price_minor: 50_000 },
  })

  // "Select all" must not select the results of the previous search, which are still shown.
  const arrive = backend.faults.hold('GET /v1/product-catalog/products')
  await page.getByRole('searchbox').fill('Egg coffee')
  await expect.poll(() => backend.faults.requests('GET /v1/product-catalog/products').at(-1)?.url).toMatch(/Egg/)
  await page.getByRole('checkbox', { name: 'Select all products' }).click({ force: true })
  await arrive()
  await expect(page.getByRole('heading', { name: 'Showing 1 of 1 product' })).toBeVisible()
  await settled(page)
  await expect(page.getByText('Products selected')).toHaveCount(0)

  // The selection is kept across searches.
  for (const name of ['Tết plum latte', 'Egg coffee']) {
    await page.getByRole('searchbox').fill(name)
    await expect(page.getByRole('heading', { name: 'Showing 1 of 1 product' })).toBeVisible()
    await expect(page.getByRole('checkbox', { name: `Select ${name}` })).toBeVisible()
    await page.getByRole('checkbox', { name: 'Select all products' }).click()
  }
  const release = backend.faults.hold('POST /v1/product-catalog/products/bulk-activate')
  await page.getByRole('button', { name: 'Activate', exact: true }).click()
  // Products that are selected during the update stay selected, too.
  await page.getByRole('button', { name: 'Clear search' }).click()
  const next = page.getByRole('checkbox', { name: 'Select Iced milk coffee' })
  await next.click()
  await release()
  await expect(page.getByText('Updated 1/2 products')).toBeVisible()
  await expect(next).toBeChecked()
  await expect(page.getByRole('checkbox', { name: 'Select Egg coffee' })).not.toBeChecked()
  await expect(page.getByText('cf-tet: This product is not ready to publish.')).toBeVisible()
  await expectAccessible(page)
})

test("doesn't mistake the user's own bulk change for one by a colleague", async ({ page, backend }) => {
  await page.goto('/product-catalog')
  await page.getByRole('checkbox', { name: 'Select Egg coffee' }).click()
  const release = backend.faults.hold('POST /v1/product-catalog/products/bulk-deactivate')
  await page.getByRole('button', { name: 'Deactivate', exact: true }).click()
  await row(page, 'Egg coffee').getByRole('button', { name: 'More actions' }).click()
  const trash = page.getByRole('menuitem', { name: 'Move to Trash' })
  await expect(trash).toBeDisabled()
  await release()
  await trash.click()
  await expect(page.getByText('Product moved to Trash')).toBeVisible()
})

test('skips no product while scrolling on a tablet, where rows are stacked', async ({ page }) => {
  await page.setViewportSize({ width: 900, height: 800 })
  await page.goto('/product-catalog')
  await expect(row(page, 'Tết plum latte')).toBeVisible()
  const seen = await page.getByRole('table').evaluate(async (table) => {
    const scroller = table.parentElement as HTMLElement
    const indexes = new Set<number>()
    let top = -1
    while (scroller.scrollTop > top) {
      const view = scroller.getBoundingClientRect()
      for (const one of table.querySelectorAll('tbody [aria-rowindex]')) {
        const { top: start, bottom: end } = one.getBoundingClientRect()
        if (end > view.top && start < view.bottom) indexes.add(Number(one.ariaRowIndex))
      }
      top = scroller.scrollTop
      scroller.scrollBy(0, view.height / 2)
      for (const _ of ['rendered', 'measured']) await new Promise(requestAnimationFrame)
    }
    return [...indexes]
  })
  expect(seen).toEqual(Array.from({ length: 37 }, (_, index) => index + 2))
})

test('restores products from the trash, or deletes them permanently', async ({ page, backend }) => {
  backend.stateOf(products).stepMs = 200
  await page.goto('/product-catalog')
  await page.getByRole('checkbox', { name: 'Select Salt coffee' }).click()
  await page.getByRole('checkbox', { name: 'Select Egg coffee' }).click()
  await row(page, 'Salt coffee').getByRole('button', { name: 'More actions' }).click()
  await page.getByRole('menuitem', { name: 'Move to Trash' }).click()
  await expect(row(page, 'Salt coffee')).toBeHidden()
  await expect(page.getByText('1 Product selected', { exact: true }).first()).toBeVisible()
  await page.getByRole('button', { name: 'Trash', exact: true }).click()
  const entry = (name: string) => page.getByRole('main').getByRole('listitem').filter({ hasText: name })
  await expect(entry('Salt coffee')).toContainText('Previously Active')
  await expectAccessible(page)
  await entry('Salt coffee').getByRole('button', { name: 'Restore' }).click()
  await expect(page.getByText('Product restored', { exact: true })).toBeVisible()
  await entry('Tote bag').getByRole('button', { name: 'Restore' }).click()
  await expect(page.getByText(/restored as inactive because/)).toBeVisible()

  await entry('Pumpkin latte').getByRole('button', { name: 'Purge permanently' }).click()
  await expect(page.getByText('Permanent deletion started')).toBeVisible()
  await expect(page.getByText(/^Purge (pending|running)$/)).toBeHidden()
  await entry('Anniversary mug').getByRole('button', { name: 'Purge permanently' }).click()
  await expect(page.getByText('3 shared items are blocking deletion.')).toBeVisible()
  await expect(page.getByText('Product permanently deleted')).toBeHidden()
  await page.getByRole('button', { name: 'Dismiss' }).click()
  await expect(entry('Anniversary mug')).toBeVisible()
})

test('shows loading errors, and keeps edits through a restart of the backend', async ({ page, backend }) => {
  backend.faults.fail('GET /v1/product-catalog/products')
  await page.goto('/product-catalog')
  await expect(page.getByText('Could not load Product Catalog')).toBeVisible()
  // The page must not claim that there are no products.
  await expect(page.getByText('Total Products: —')).toBeVisible()
  backend.faults.clear()
  await page.getByRole('button', { name: 'Retry' }).click()
  await row(page, 'Phin filter').first().getByRole('button', { name: 'View / Edit' }).click()
  const editor = drawer(page)
  await editor.getByRole('button', { name: 'Edit information' }).click()
  await editor.getByLabel('Category').fill('Brewing')
  await backend.stop()
  await page.waitForTimeout(500)
  await backend.listen()
  await expect(editor.getByLabel('Category')).toHaveValue('Brewing', { timeout: 20_000 })
  await editor.getByRole('button', { name: 'Save changes' }).click()
  await expect(page.getByText('Product saved')).toBeVisible()

  await page.goto('/product-catalog/gone')
  await expect(drawer(page).getByText('This no longer exists.')).toBeVisible()
  await expect(drawer(page).getByRole('tab')).toHaveCount(0)
  await expect(drawer(page).locator('.animate-pulse')).toHaveCount(0)
})

test.describe('as a viewer', () => {
  test.use({ signedInAs: 'viewer' })

  test('can read everything but change nothing', async ({ page }) => {
    await page.goto('/product-catalog/gr-cup')
    const editor = drawer(page)
    await expect(row(page, 'White / 180 ml')).toBeVisible()
    await expect(
      editor.getByRole('button', { name: /Edit|Add|Sửa|Publish|Inactive|Trash|Generate|Apply/ }),
    ).toHaveCount(0)
    for (const tab of ['Notes', 'Media', 'AI & Knowledge']) {
      await editor.getByRole('tab', { name: tab }).click()
      await expect(editor.getByRole('button', { name: /Sửa|Delete|Upload|Link source|Reindex/ })).toHaveCount(0)
    }
    await page.keyboard.press('Escape')
    await expect(page.getByRole('button', { name: 'New product' })).toBeDisabled()
    await row(page, 'Egg coffee').getByRole('button', { name: 'More actions' }).click()
    await expect(page.getByRole('menuitem')).toHaveText(['Copy SKU'])
  })
})

test('merges the changes that two users make to a photo', async ({ page, backend }) => {
  const product = backend.stateOf(products).products.find(({ media }) => media.length > 0)
  const edited = product?.media[0]
  await page.goto(`/product-catalog/${product?.id}`)
  await drawer(page).getByRole('tab', { name: 'Media' }).click()
  await drawer(page).getByRole('button', { name: 'Sửa', exact: true }).first().click()
  const form = page.getByRole('dialog', { name: 'Sửa thông tin ảnh' })
  await form.getByLabel('Mô tả ảnh').fill('A cup from above')
  Object.assign(edited ?? {}, { sort_order: 7, revision: (edited?.revision ?? 0) + 1 })

  const again = page.waitForResponse((answer) => answer.url().endsWith(`/products/${product?.id}`))
  await form.getByRole('button', { name: 'Save changes' }).click()
  await expect(page.getByText('The product changed elsewhere. Refresh and try again.')).toBeVisible()
  await again
  await form.getByRole('button', { name: 'Save changes' }).click()
  await expect(form).toBeHidden()
  expect(edited).toMatchObject({ alt_text: 'A cup from above', sort_order: 7 })
})

test('connects, pauses and resumes an external shop', async ({ page, backend }) => {
  await page.goto('/product-catalog')
  await page.getByRole('button', { name: /^Sales data sync/ }).click()
  const hub = page.getByRole('dialog', { name: 'Commerce Sync Hub' })
  await hub.getByRole('button', { name: 'Add sync connection' }).click()
  await hub.getByLabel('Store or account ID').fill(' shopee-1 ')
  await hub.getByLabel('Webhook authentication key').fill('too short')
  await hub.getByRole('button', { name: 'Create connection' }).click()
  await expect(hub.getByLabel('Webhook authentication key')).toBeFocused()
  expect(backend.faults.requests('POST /v1/product-catalog/sources')).toHaveLength(0)
  const secret = '0123456789abcdef0123456789abcdef'
  await hub.getByLabel('Webhook authentication key').fill(secret)
  await hub.getByRole('button', { name: 'Create connection' }).click()
  const shop = hub.getByRole('listitem').filter({ hasText: 'shopee-1' })
  await expect(shop).toContainText('Healthy')
  expect(backend.faults.requests('POST /v1/product-catalog/sources')[0]?.params).toMatchObject({
    account_ref: 'shopee-1',
    webhook_secret: secret,
    freshness_seconds: 900,
  })
  await expectAccessible(page)

  await shop.getByRole('button', { name: 'Pause' }).click()
  await expect(shop).toContainText('Paused')
  backend.faults.fail('POST /v1/product-catalog/sources/:id/status', undefined, { times: 1 })
  await shop.getByRole('button', { name: 'Resume' }).click()
  await expect(page.getByText('Could not update commerce source')).toBeVisible()
  await shop.getByRole('button', { name: 'Resume' }).click()
  await expect(shop).toContainText('Healthy')
})

test('links a document to a product, and shows what the assistants find for a question', async ({ page, backend }) => {
  await page.clock.install()
  await page.goto('/product-catalog/cf-dua')
  const editor = drawer(page)
  await editor.getByRole('tab', { name: 'AI & Knowledge' }).click()
  await expect(editor.getByText('No Knowledge sources are linked to this Product.')).toBeVisible()
  await editor.getByRole('combobox', { name: 'Link source' }).click()
  const source = page.getByRole('option').nth(1)
  const title = await source.innerText()
  await source.click()
  await editor.getByRole('button', { name: 'Link source' }).click()
  await expect(editor.getByRole('listitem').filter({ hasText: title })).toContainText('FAQ')

  const question = editor.getByRole('textbox', { name: 'Agent test console' })
  await question.fill('Something similar to coconut coffee?')
  backend.faults.fail('POST /v1/product-catalog/test-query', undefined, { times: 1 })
  await editor.getByRole('button', { name: 'Run test' }).click()
  await expect(page.getByText('Could not run Product intelligence test')).toBeVisible()
  await editor.getByRole('button', { name: 'Run test' }).click()
  await expect(editor.getByRole('listitem').filter({ hasText: 'CF-DUA' })).toContainText('Catalog revalidated')
  await expect(editor.getByText('Semantic discovery is unavailable')).toBeVisible()
  await expectAccessible(page)

  await editor.getByRole('button', { name: 'Remove Knowledge link' }).click()
  await expect(editor.getByText('No Knowledge sources are linked to this Product.')).toBeVisible()

  await editor.getByRole('tab', { name: 'Notes' }).click()
  const status = 'GET /v1/product-catalog/products/:id/ai-status'
  backend.faults.respond(status, { state: 'failed', error_code: 'no_credit' })
  await page.clock.fastForward('00:31')
  await editor.getByRole('tab', { name: 'AI & Knowledge' }).click()
  await expect(editor.getByText('no_credit')).toBeVisible()
})
