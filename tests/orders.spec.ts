import type { Page } from '@playwright/test'
import { customers } from '../backend/areas/customers'
import { orders } from '../backend/areas/orders'
import { products } from '../backend/areas/products'
import type { LocalBackend } from '../backend/server'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'
import { hasLeaveWarning } from './forms/form'

const choose = async (page: Page, field: string, option: string | RegExp) => {
  await page.getByRole('combobox', { name: field }).click()
  await page.getByRole('option', { name: option }).first().click()
  // Waits until the closing list is gone. Otherwise the next choice could find it.
  await expect(page.getByRole('listbox')).toHaveCount(0)
}

const PRODUCTS = 'GET /v1/product-catalog/products'

/** Fills in everything that an order requires. */
async function fillOrder(page: Page) {
  await choose(page, '-- Select Customer --', /./)
  await page.getByLabel('Recipient Name').fill('An Tester')
  await page.getByLabel('Phone Number').fill('0901234567')
  await page.getByLabel('Street Address').fill('12 Lê Lợi')
  await choose(page, '-- Chọn sản phẩm --', /./)
  await choose(page, 'Variant', /SKU|-/)
  await page.getByRole('button', { name: 'Add Product' }).click()
}

test('creates an order with the right totals', async ({ page, backend }) => {
  await page.goto('/orders/new')
  await page.getByRole('button', { name: 'Create Order' }).click()
  await expect(page.getByRole('alert')).toHaveText('Please select a customer')
  expect(backend.faults.requests('POST /v1/orders')).toHaveLength(0)

  await page.getByPlaceholder('Tìm khách hàng...').fill('Trần')
  await choose(page, '-- Select Customer --', /^Trần/)
  await expect(page.getByLabel('Recipient Name')).toHaveValue(/^Trần/)
  // Another search must not change the selected customer or their details.
  await page.getByPlaceholder('Tìm khách hàng...').fill('Nguyễn')
  await expect(page.getByText('Customer gender: male')).toBeVisible()
  await page.getByLabel('Street Address').fill('12 Lê Lợi')

  await page.getByPlaceholder('Tìm sản phẩm...').fill('Phin')
  await choose(page, '-- Chọn sản phẩm --', /phin/i)
  await choose(page, 'Variant', /SKU|-/)
  await page.getByRole('button', { name: 'Add Product' }).click()
  const price = page.getByLabel(/^Unit Price/)
  await price.fill('100000')
  await page.getByLabel(/^Quantity/).fill('3')
  await page.getByLabel(/^Line Discount/).fill('50000')
  await page.getByLabel('Shipping Fee', { exact: true }).fill('30000')
  await page.getByLabel('Order Discount').fill('10000')
  await page.getByLabel('Tax (VAT)').fill('5.000')
  await page.getByLabel('Amount Paid').fill('300000')
  await page.getByRole('textbox', { name: 'Order Tags' }).fill('gift, gift,')
  const summary = page.getByRole('region', { name: 'Financial Summary' })
  await expect(summary).toContainText(/Subtotal250\.000/)
  await expect(summary).toContainText(/Total Amount275\.000/)
  await expect(summary).toContainText(/Change Due25\.000/)
  await expectAccessible(page)

  backend.faults.fail('POST /v1/orders', { code: 'INVALID_REQUEST', message: 'Out of stock' }, { times: 1 })
  await page.getByRole('button', { name: 'Create Order' }).click()
  await expect(page.getByText('Out of stock')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Create Order' })).toBeFocused()
  await expect(price).toHaveValue('100000')
  await page.getByRole('button', { name: 'Create Order' }).click()
  await expect(page.getByText('Order created successfully')).toBeVisible()
  await expect(page).toHaveURL(/\/orders\/[0-9a-f-]{36}$/)
  await expect(summary).toContainText(/Total Amount275\.000/)
  expect(backend.faults.requests('POST /v1/orders')[1]?.params).toMatchObject({
    items: [{ quantity: 3, unit_price: 100_000, discount: 50_000 }],
    retail_details: { customer_gender: 'male', tax: 5000, customer_pay_fee: true, tags: ['gift'] },
  })
})

test("rejects a save over a colleague's change, and keeps both changes at the next attempt", async ({
  page,
  backend,
}) => {
  await page.goto('/orders')
  await page.getByRole('row').nth(1).getByRole('link', { name: 'Edit Order' }).click()
  await page.getByLabel('Internal Staff Note').fill('Call at noon')
  const [order] = backend.stateOf(orders).orders
  // A colleague changes the order.
  const theirs = { ...order?.retail_details, tags: ['gift'] }
  Object.assign(order ?? {}, { status: 'shipping', amount_paid: 1000, retail_details: theirs, revision: 9 })
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByText('Somebody has changed this order meanwhile')).toBeVisible()
  await expect(page.getByText(/What you entered is still here/)).toBeInViewport()
  await expect(page.getByLabel('Internal Staff Note')).toHaveValue('Call at noon')
  await expect(page.getByLabel('Amount Paid')).toHaveValue('1000')
  await expect(page).toHaveURL(/\/edit$/)
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByText('Order updated successfully')).toBeVisible()
  expect(order).toMatchObject({ notes: 'Call at noon', status: 'shipping', amount_paid: 1000, revision: 10 })
  expect(order?.retail_details?.tags).toEqual(['gift'])
})

test('deletes a draft that a colleague has changed at the second attempt', async ({ page, backend }) => {
  await page.goto('/orders')
  await page.getByRole('button', { name: 'Delete Draft' }).first().click()
  const draft = backend.stateOf(orders).orders.find(({ status }) => status === 'draft')
  if (draft) draft.revision += 1
  const confirm = page.getByRole('dialog').getByRole('button', { name: 'Delete Draft' })
  await confirm.click()
  await expect(page.getByText('Somebody has changed this order meanwhile')).toBeVisible()
  await confirm.click()
  await expect(page.getByText('Draft order deleted successfully')).toBeVisible()
  expect(backend.stateOf(orders).orders).not.toContain(draft)
})

test('the form opens with the latest version of the order', async ({ page, backend }) => {
  await page.goto('/orders')
  await page.getByRole('row').nth(1).getByRole('link').first().click()
  await expect(page.getByRole('combobox', { name: 'Change Status' })).toBeVisible()
  const [order] = backend.stateOf(orders).orders
  Object.assign(order ?? {}, { notes: 'From a colleague', revision: 9 })
  await page.getByRole('link', { name: 'Edit Order' }).click()
  await expect(page.getByLabel('Internal Staff Note')).toHaveValue('From a colleague')
})

test('leaving during a save waits for it, and then opens the requested page', async ({ page, backend }) => {
  await page.goto('/orders')
  const list = page.getByRole('navigation').getByRole('link', { name: 'Customers', exact: true })
  const savingDialog = page.getByRole('dialog', { name: 'Still being saved' })
  async function saveAndLeave(code: string) {
    await page.getByRole('link', { name: 'Edit Order' }).first().click()
    await page.getByLabel('Custom Order Code').fill(code)
    const release = backend.faults.hold('PATCH /v1/orders/:id')
    await page.getByRole('button', { name: 'Save Changes' }).click()
    await list.click()
    await expect(savingDialog).toBeVisible()
    return release
  }
  let release = await saveAndLeave('LC-1')
  await release()
  await expect(page).toHaveURL('/customers')
  await expect(savingDialog).toBeHidden()

  await page.goto('/orders')
  release = await saveAndLeave('LC-2')
  await savingDialog.getByRole('button', { name: 'Leave now' }).click()
  await expect(page).toHaveURL('/customers')
  await release()
  await expect(page.getByText('Order updated successfully')).toBeVisible()
  await settled(page)
  await expect(page).toHaveURL('/customers')

  await page.goto('/orders')
  backend.faults.fail('PATCH /v1/orders/:id', { message: 'Not now' }, { times: 1 })
  release = await saveAndLeave('LC-3')
  await release()
  await page
    .getByRole('dialog', { name: 'Leave without saving?' })
    .getByRole('button', { name: 'Keep editing' })
    .click()
  await expect(page.getByLabel('Custom Order Code')).toHaveValue('LC-3')
})

/** Both store the change, but its response never arrives. */
const LOSSES: Record<string, (backend: LocalBackend, page: Page, send: () => Promise<void>) => Promise<void>> = {
  'by a proxy': async (backend, _, send) => {
    backend.faults.lose('PATCH /v1/orders/:id', { times: 1 })
    await send()
  },
  'in a disconnection that hides the screen': async (backend, page, send) => {
    backend.faults.hold('PATCH /v1/orders/:id', { times: 1 })
    await send()
    await expect.poll(() => backend.faults.requests('PATCH /v1/orders/:id')).toHaveLength(1)
    await backend.stop()
    await expect(page.getByText('Connection lost. Reconnecting…')).toBeVisible()
    await backend.listen()
  },
}

for (const [how, lose] of Object.entries(LOSSES))
  test(`an edit whose response was lost ${how} causes no conflict at the next save`, async ({ page, backend }) => {
    await page.goto('/orders')
    await page.getByRole('row').nth(1).getByRole('link', { name: 'Edit Order' }).click()
    await page.getByLabel('Internal Staff Note').fill('Call at noon')
    const save = page.getByRole('button', { name: 'Save Changes' })
    await lose(backend, page, () => save.click())
    await expect(page.getByText('The change may have been saved')).toBeVisible()
    await expect(save).not.toHaveAttribute('aria-busy')
    await settled(page)
    await expect(page.getByText(/has changed since you opened it/)).toBeHidden()
    await save.click()
    await expect(page.getByText('Order updated successfully')).toBeVisible()
    expect(backend.stateOf(orders).orders[0]?.notes).toBe('Call at noon')
  })

test('after a lost response, the next order needs a confirmation and is created separately', async ({
  page,
  backend,
}) => {
  await page.goto('/orders/new')
  await fillOrder(page)
  backend.faults.lose('POST /v1/orders', { times: 1 })
  const create = page.getByRole('button', { name: 'Create Order' })
  await create.click()
  await expect(page.getByText('The change may have been saved')).toBeVisible()

  const quantity = page.getByLabel(/^Quantity/)
  await quantity.fill('5')
  await create.click()
  const question = page.getByRole('dialog', { name: 'Did your last try go through?' })
  await question.getByRole('button', { name: 'Cancel' }).click()
  await expect(quantity).toHaveValue('5')
  expect(backend.faults.requests('POST /v1/orders')).toHaveLength(1)
  await create.click()
  await question.getByRole('button', { name: 'Send Again' }).click()
  await expect(page).toHaveURL(/orders\/(?!new)/)
  const created = backend.stateOf(orders).orders.filter(({ recipient }) => recipient?.recipient_name === 'An Tester')
  expect(created?.map(({ items }) => items?.[0]?.quantity).sort()).toEqual([1, 5])
})

test('the form ignores clicks while the page of the new order is loading', async ({ page, backend }) => {
  await page.goto('/orders/new')
  await fillOrder(page)
  let load = () => {}
  const loaded = new Promise<void>((resolve) => {
    load = resolve
  })
  await page.route('**/*.js', (route) => loaded.then(() => route.continue()))
  const create = page.getByText('Create Order', { exact: true }).last()
  await create.click()
  await expect(page).toHaveURL(/orders\/(?!new)/)
  await settled(page)
  await create.click({ force: true })
  await settled(page)
  await expect(page.locator('[name="recipient.recipient_name"]')).toHaveValue('An Tester')
  load()
  await expect(create).toHaveCount(0)
  expect(backend.faults.requests('POST /v1/orders')).toHaveLength(1)
})

test('Enter searches, and never submits the order', async ({ page, backend }) => {
  await page.goto('/orders/new')
  const searches = [
    ['customers', 'Tìm khách hàng...', 'Trần Ngọc', '-- Select Customer --', /^Trần/],
    ['product-catalog/products', 'Tìm sản phẩm...', 'Phin filter', '-- Chọn sản phẩm --', /phin/i],
  ] as const
  for (const [path, box, text, choice, found] of searches) {
    // Fast typists and barcode scanners press Enter before the response arrives.
    const release = backend.faults.hold(`GET /v1/${path}`)
    await page.getByPlaceholder(box).fill(text)
    await page.keyboard.press('Enter')
    release()
    await expect(page.getByRole('combobox', { name: choice })).toHaveText(found)
  }
  await expect(page.getByRole('alert')).toHaveCount(0)

  await page.goto('/orders')
  await page.getByRole('row').nth(1).getByRole('link', { name: 'Edit Order' }).click()
  await page
    .getByLabel(/^Quantity/)
    .first()
    .fill('7')
  await page.keyboard.press('Enter')
  await page
    .getByLabel(/^Unit Price/)
    .first()
    .press('Enter')
  await page.getByLabel('Recipient Name').press('Enter')
  await expect(page.getByLabel(/^Quantity/).first()).toHaveValue('7')
  await expect(page).toHaveURL(/\/edit$/)
  expect(backend.faults.requests('PATCH /v1/orders/:id')).toHaveLength(0)
  expect(backend.faults.requests('POST /v1/orders')).toHaveLength(0)
})

test("Enter shows several search results, but doesn't select one of them", async ({ page, backend }) => {
  const searches = [
    ['customers', 'Tìm khách hàng...', 'Mai', '-- Select Customer --', 'Phạm Thị Mai'],
    ['product-catalog/products', 'Tìm sản phẩm...', 'Phin', '-- Chọn sản phẩm --', 'Phin filter'],
  ] as const
  for (const at of ['/orders/new', '/orders/5f3a91c0-0d2b-4c57-9a41-000000000000/edit']) {
    await page.goto(at)
    for (const [path, box, text, choice, meant] of searches) {
      const chosen = page.getByRole('combobox', { name: choice })
      await expect(chosen).toBeEnabled()
      const before = await chosen.innerText()
      await page.getByPlaceholder(box).fill(text)
      await page.keyboard.press('Enter')
      await expect(page.getByRole('option', { name: meant })).toBeVisible()
      // The announcement for screen readers.
      await expect(
        page
          .getByRole('paragraph')
          .filter({ hasText: /^\d results$/ })
          .first(),
      ).toBeAttached()
      await expect(chosen).toHaveText(before)
      await page.getByRole('option', { name: meant }).click()
      await expect(chosen).toHaveText(new RegExp(`^${meant}`))

      // If the user has moved on, late results neither open a list nor close one that was opened by hand.
      const ways = [
        [() => page.getByLabel('Street Address').focus(), 0],
        [() => page.getByPlaceholder(box).fill(''), 0],
        [() => chosen.click(), 1],
      ] as const
      for (const [goOn, lists] of ways) {
        const release = backend.faults.hold(`GET /v1/${path}`)
        await page.getByPlaceholder(box).fill(`${text} `)
        await page.keyboard.press('Enter')
        await goOn()
        await expect(page.getByRole('listbox')).toHaveCount(lists)
        await release()
        await settled(page)
        await expect(page.getByRole('listbox')).toHaveCount(lists)
      }
      await page.keyboard.press('Escape')
    }
  }
})

test('a complete code selects its product even if others contain it, and a failed search can be retried', async ({
  page,
  backend,
}) => {
  const [longer, meant] = backend.stateOf(products).products.filter(({ status }) => status === 'active')
  if (!longer?.variants[0] || !meant?.variants[0]) throw new Error('The sample products are gone')
  Object.assign(longer, { sku: 'PH-10' })
  Object.assign(longer.variants[0], { variant_sku: 'PH-1-RED-XL', barcode: '89300010' })
  Object.assign(meant, { sku: 'PH-1' })
  Object.assign(meant.variants[0], { variant_sku: 'PH-1-RED', barcode: '8930001' })
  await page.goto('/orders/new')
  const search = page.getByPlaceholder('Tìm sản phẩm...')
  const choice = page.getByRole('combobox', { name: '-- Chọn sản phẩm --' })
  for (const code of ['ph-1', 'PH-1-RED', '8930001']) {
    await search.fill('')
    await search.pressSequentially(code)
    await search.press('Enter')
    await expect(choice).toHaveText(meant.name)
    await choice.click()
    await page.getByRole('option', { name: longer.name }).click()
  }

  backend.faults.fail(PRODUCTS, { message: 'The catalogue is being sorted' })
  await search.fill('')
  await search.pressSequentially('phin')
  await search.press('Enter')
  await expect(page.getByRole('alert')).toContainText('The catalogue is being sorted')
  await choice.click()
  await expect(page.getByRole('option')).toHaveText("This couldn't be loaded")
  await page.keyboard.press('Escape')
  backend.faults.clear()
  await page.getByRole('button', { name: 'Retry' }).click()
  await choice.click()
  await expect(page.getByRole('option', { name: /phin/i }).first()).toBeVisible()
})

test("doesn't save an order while a selected product hasn't been added to it", async ({ page, backend }) => {
  const create = page.getByRole('button', { name: 'Create Order' })
  const variant = page.getByRole('combobox', { name: 'Variant' })
  const description =
    '"Latte" is chosen, but not in the order yet. Add it, or choose "No product" at the top of the list.'
  await page.goto('/orders/new')
  await fillOrder(page)
  await choose(page, '-- Chọn sản phẩm --', 'Latte')
  for (const isChosen of [false, true]) {
    if (isChosen) await choose(page, 'Variant', /CF-LATTE/)
    await expect(variant).toHaveAccessibleDescription('')
    await create.click()
    await expect(variant).toBeFocused()
    await expect(variant).toHaveAccessibleDescription(description)
  }
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Add Product' }).click()
  await choose(page, '-- Chọn sản phẩm --', 'Matcha latte')
  await create.click()
  await expect(variant).toBeFocused()
  await choose(page, '-- Chọn sản phẩm --', 'No product')
  await create.click()
  await expect(page.getByText('Order created successfully')).toBeVisible()
  const items = [expect.anything(), expect.anything()]
  expect(backend.faults.requests('POST /v1/orders')).toEqual([
    expect.objectContaining({ params: expect.objectContaining({ items }) }),
  ])
})

test("a late search result doesn't overwrite what the user has entered since", async ({ page, backend }) => {
  await page.goto('/orders/new')
  const search = page.getByPlaceholder('Tìm khách hàng...')
  const name = page.getByLabel('Recipient Name')
  const phone = page.getByLabel('Phone Number')
  const release = backend.faults.hold('GET /v1/customers')
  await name.fill('Somebody')
  await search.fill('Trần Ngọc')
  await search.press('Enter')
  await phone.fill('0908')
  await release()
  await expect(name).toHaveValue(/^Trần/)
  await expect(phone).toHaveValue('0908')

  // A late product doesn't replace one that was selected by hand either.
  const product = '-- Chọn sản phẩm --'
  await page.getByPlaceholder('Tìm sản phẩm...').fill('GR-PHIN')
  await choose(page, product, 'Phin filter')
  const releaseProduct = backend.faults.hold('GET /v1/product-catalog/products')
  await page.getByPlaceholder('Tìm sản phẩm...').press('Enter')
  await choose(page, product, 'Phin filter')
  await choose(page, 'Variant', /GR-PHIN/)
  await releaseProduct()
  await settled(page)
  await expect(page.getByRole('button', { name: 'Add Product' })).toBeEnabled()
})

test("shows when a search finds nothing, and doesn't present the previous selection as its result", async ({
  page,
  backend,
}) => {
  await page.goto('/orders/new')
  const search = page.getByPlaceholder('Tìm khách hàng...')
  const choice = page.getByRole('combobox', { name: '-- Select Customer --' })
  await search.fill('Trần Ngọc')
  await search.press('Enter')
  await expect(choice).toHaveText(/^Trần/)
  const name = await choice.innerText()
  await search.fill('0999 999 999')
  await search.press('Enter')
  await expect(search).toHaveAccessibleDescription(`No customers found · still chosen: ${name}`)
  await expect(choice).toHaveText('-- Select Customer --')
  await expectAccessible(page)
  await search.fill('')
  await expect(choice).toHaveText(name)

  const scanned = page.getByPlaceholder('Tìm sản phẩm...')
  const variant = page.getByRole('combobox', { name: 'Variant' })
  await scanned.fill('GR-PHIN')
  await scanned.press('Enter')
  await expect(variant).toBeEnabled()
  await scanned.fill('893000000')
  const release = backend.faults.hold('GET /v1/product-catalog/products')
  await scanned.press('Enter')
  await expect(variant).toBeDisabled()
  await release()
  await expect(scanned).toHaveAccessibleDescription('No products found (only published ones can be sold)')
  await expect(variant).toBeDisabled()
})

test('replaces the details of a wrongly selected customer, but not what the user has entered', async ({
  page,
  backend,
}) => {
  const [first, second] = backend.stateOf(customers).customers
  if (!first || !second) throw new Error('The sample customers are gone')
  Object.assign(first, { display_name: 'Wrong Person', phone: '0901' })
  Object.assign(second, { display_name: 'Right Person', phone: undefined })
  await page.goto('/orders/new')
  const phone = page.getByLabel('Phone Number')
  await choose(page, '-- Select Customer --', /^Wrong/)
  await expect(phone).toHaveValue('0901')
  await choose(page, '-- Select Customer --', /^Right/)
  await expect(page.getByLabel('Recipient Name')).toHaveValue('Right Person')
  await expect(phone).toHaveValue('')
  await phone.fill('0902')
  await choose(page, '-- Select Customer --', /^Wrong/)
  await phone.fill('0903')
  await choose(page, '-- Select Customer --', /^Right/)
  await expect(phone).toHaveValue('0903')
})

test('charges the customer when shipping is no longer free', async ({ page, backend }) => {
  await page.goto('/orders')
  await expect(page.getByRole('link', { name: 'Edit Order' }).first()).toBeVisible()
  const [order] = backend.stateOf(orders).orders
  const details = { ...order?.retail_details, is_free_shipping: true, customer_pay_fee: false, received_at_shop: false }
  Object.assign(order ?? {}, { status: 'new', shipping_amount: 30_000, retail_details: details })
  await page.goto(`/orders/${order?.id}/edit`)
  await page.getByRole('switch', { name: 'Free Shipping' }).click()
  await expect(page.getByRole('region', { name: 'Financial Summary' })).toContainText(/Shipping Fee30\.000/)
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByText('Order updated successfully')).toBeVisible()
  expect(order?.retail_details).toMatchObject({ is_free_shipping: false, customer_pay_fee: true })
})

test('switching free shipping on and off restores who pays for it', async ({ page, backend }) => {
  await page.goto('/orders')
  await expect(page.getByRole('link', { name: 'Edit Order' }).first()).toBeVisible()
  const [order] = backend.stateOf(orders).orders
  const details = {
    ...order?.retail_details,
    is_free_shipping: false,
    customer_pay_fee: false,
    received_at_shop: false,
  }
  Object.assign(order ?? {}, { status: 'new', shipping_amount: 30_000, retail_details: details })
  await page.goto(`/orders/${order?.id}/edit`)
  const free = page.getByRole('switch', { name: 'Free Shipping' })
  await free.click()
  await free.click()
  await expect(page.getByRole('region', { name: 'Financial Summary' })).toContainText('Shop pays')
  expect(await hasLeaveWarning(page)).toBe(false)
})

/**
 * Opens an order with two lines of the same variant, one of them a gift, and removes the gift. Returns a function
 * that reads the stored lines.
 */
async function editGift(page: Page, backend: LocalBackend) {
  await page.goto('/orders')
  await expect(page.getByRole('link', { name: 'Edit Order' }).first()).toBeVisible()
  const [order] = backend.stateOf(orders).orders
  const [item] = order?.items ?? []
  if (!order || !item) throw new Error('The sample order is gone')
  const line = (quantity: number, unit_price: number) => ({ ...item, quantity, unit_price, discount: 0 })
  Object.assign(order, { status: 'new', items: [line(1, 0), line(5, 100_000)] })
  await page.goto(`/orders/${order.id}/edit`)
  await page.getByRole('button', { name: 'Remove' }).first().click()
  return () => order.items?.map(({ quantity, unit_price }) => [quantity, unit_price])
}

test("removes the right one of two lines with the same variant, and doesn't duplicate the other", async ({
  page,
  backend,
}) => {
  const stored = await editGift(page, backend)
  const release = backend.faults.hold('PATCH /v1/orders/:id', { times: 1 })
  const save = page.getByRole('button', { name: 'Save Changes' })
  await save.click()
  await page.getByLabel(/^Quantity/).fill('6')
  await release()
  await expect(page.getByText(/n't saved yet/)).toBeVisible()
  await settled(page)
  await expect(page.getByText(/has changed since you opened it/)).toBeHidden()
  await save.click()
  await expect.poll(stored).toEqual([[6, 100_000]])
})

test("a lost response doesn't remove the other line of the same variant", async ({ page, backend }) => {
  const stored = await editGift(page, backend)
  backend.faults.lose('PATCH /v1/orders/:id', { times: 1 })
  const save = page.getByRole('button', { name: 'Save Changes' })
  await save.click()
  await expect(page.getByText('The change may have been saved')).toBeVisible()
  await settled(page)
  await expect(page.getByLabel(/^Quantity/)).toHaveValue('5')
  await page.getByLabel('Internal Staff Note').fill('Wrap it')
  await save.click()
  await expect(page.getByText('Order updated successfully')).toBeVisible()
  expect(stored()).toEqual([[5, 100_000]])
})

test('keeps edits that are made while the order is being completed, and shows a notice', async ({ page, backend }) => {
  const notice = page.getByText('This order is in a terminal status')
  const note = page.getByLabel('Internal Staff Note')
  await page.goto('/orders')
  await page.getByRole('row').nth(1).getByRole('link', { name: 'Edit Order' }).click()
  await choose(page, 'Initial Status', 'Completed')
  const before = await note.inputValue()
  const release = backend.faults.hold('PATCH /v1/orders/:id', { times: 1 })
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await note.fill('Call at noon')
  await release()
  await expect(notice).toBeVisible()
  await expect(note).toHaveValue('Call at noon')
  await note.fill(before)
  await expect(note).toBeHidden()
  await expect(notice).toBeVisible()
})

test("doesn't suggest saving again when a colleague has cancelled the order", async ({ page, backend }) => {
  await page.goto('/orders')
  await page.getByRole('row').nth(1).getByRole('link', { name: 'Edit Order' }).click()
  await page.getByLabel('Internal Staff Note').fill('Call at noon')
  Object.assign(backend.stateOf(orders).orders[0] ?? {}, { status: 'cancelled', revision: 9 })
  await page.getByRole('button', { name: 'Save Changes' }).click()
  // The notice above the form is scrolled out of view.
  await expect(page.getByText('This order is in a terminal status').last()).toBeInViewport()
  await expect(page.getByText(/then save again/)).toBeHidden()
  await expect(page.getByLabel('Internal Staff Note')).toHaveValue('Call at noon')
})

test('shows the order after it was completed in the form', async ({ page }) => {
  await page.goto('/orders')
  await page.getByRole('row').nth(1).getByRole('link', { name: 'Edit Order' }).click()
  await choose(page, 'Initial Status', 'Completed')
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page).toHaveURL(/orders\/[^/]+$/)
  await expect(page.getByText('Financial Summary')).toBeVisible()
})

test('no button covers the total on a small phone', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 })
  await page.goto('/orders/5f3a91c0-0d2b-4c57-9a41-000000000000/edit')
  await page.getByLabel(/^Quantity/).fill('350')
  const bar = page.locator('[data-pinned=bottom]').filter({ hasText: 'Total Amount' })
  const total = await bar.locator('strong').boundingBox()
  const cancel = await bar.getByRole('button', { name: 'Cancel' }).boundingBox()
  if (!total || !cancel) throw new Error('The bar is not on screen')
  expect(total.x + total.width <= cancel.x || total.y + total.height <= cancel.y).toBe(true)
})

test('only offers the real variants of a product, not its empty default variant', async ({ page, backend }) => {
  const product = backend.stateOf(products).products.find(({ variants }) => variants.length > 1)
  const [variant] = product?.variants ?? []
  if (!product || !variant) throw new Error('The sample product is gone')
  const empty = {
    ...variant,
    id: 'empty',
    variant_sku: 'EMPTY',
    price_minor: 0,
    is_default: true,
    selected_options: [],
  }
  Object.assign(product, { name: 'Many kinds', status: 'active', variants: [empty, ...product.variants] })
  await page.goto('/product-catalog')
  const row = page.getByRole('row', { name: /Many kinds/ })
  await expect(row).toContainText('₫')
  await expect(row).not.toContainText(/(^|[^\d.])0\s₫/)
  await page.goto('/orders/new')
  await choose(page, '-- Chọn sản phẩm --', 'Many kinds')
  await page.getByRole('combobox', { name: 'Variant' }).click()
  await expect(page.getByRole('option')).toHaveCount(product.variants.filter((one) => !one.is_default).length)
  await expect(page.getByRole('option', { name: /EMPTY/ })).toHaveCount(0)
})

test("typing replaces the current amount, and an invalid amount doesn't count as 0", async ({ page, backend }) => {
  await page.goto('/orders/new')
  const paid = page.getByLabel('Amount Paid')
  await expect(paid).toHaveValue('0')
  await paid.click()
  await page.keyboard.type('30.000')
  await page.keyboard.press('Tab')
  await expect(paid).toHaveValue('30000')
  await paid.click()
  // The second click sets the cursor.
  await paid.click({ position: { x: 2, y: 10 } })
  await page.keyboard.press('Home')
  await page.keyboard.type('0')
  await page.keyboard.press('Tab')
  await expect(paid).toHaveValue('30000')

  await fillOrder(page)
  const slips = [paid, page.getByLabel('Tax (VAT)'), page.getByLabel(/^Line Discount/)]
  for (const field of slips) {
    await field.click()
    await page.keyboard.type('50k')
    await expect(field).toHaveAccessibleDescription('')
    await page.keyboard.press('Tab')
    await expect(field).toHaveAccessibleDescription("This amount can't be read. Write it like 150000.")
  }
  await expect(page.getByRole('region', { name: 'Financial Summary' })).toContainText('Total Amount…')
  await page.getByRole('button', { name: 'Create Order' }).click()
  await expect(page.getByLabel(/^Line Discount/)).toBeFocused()
  expect(backend.faults.requests('POST /v1/orders')).toHaveLength(0)
  for (const field of slips) await field.fill('50')
  await page.getByRole('button', { name: 'Create Order' }).click()
  await expect(page.getByText('Order created successfully')).toBeVisible()
  expect(backend.faults.requests('POST /v1/orders')[0]?.params).toMatchObject({
    amount_paid: 50,
    items: [{ discount: 50 }],
    retail_details: { tax: 50 },
  })
})

test('treats omitted amounts as 0, and rejects negative ones', async ({ page, backend }) => {
  await page.goto('/orders')
  await expect(page.getByRole('link', { name: 'Edit Order' }).first()).toBeVisible()
  const [order] = backend.stateOf(orders).orders
  if (!order?.items?.[0]) throw new Error('The sample order is gone')
  const [line] = order.items
  Object.assign(order, { status: 'new', amount_paid: undefined, discount: undefined, total: 90_000 })
  Object.assign(line, { unit_price: undefined, discount: undefined })
  await page.goto(`/orders/${order.id}`)
  await expect(page.getByRole('region', { name: 'Financial Summary' })).toContainText(/Balance Due90\.000/)
  await page.getByRole('link', { name: 'Edit Order' }).click()
  await page.getByLabel('Tax (VAT)').fill('-5000')
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByLabel('Tax (VAT)')).toBeFocused()
  await expect(page.getByLabel('Tax (VAT)')).toHaveAccessibleDescription('At least 0.')
  await page.getByLabel('Tax (VAT)').fill('')
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByText('Order updated successfully')).toBeVisible()
  expect(backend.faults.requests('PATCH /v1/orders/:id')[0]?.params).toMatchObject({
    amount_paid: 0,
    discount: 0,
    items: [{ unit_price: 0, discount: 0 }],
  })
})

test('shows each error at its field, and focuses the first one', async ({ page }) => {
  await page.goto('/orders/new')
  await page.getByRole('button', { name: 'Create Order' }).click()
  await expect(page.getByPlaceholder('Tìm khách hàng...')).toBeFocused()
  await expect(page.getByPlaceholder('Tìm khách hàng...')).toHaveAccessibleDescription('Please select a customer')
  await expect(page.getByLabel('Recipient Name')).toHaveAccessibleDescription('Please enter recipient name')
  await expect(page.getByLabel('Phone Number')).toHaveAccessibleDescription('Please enter recipient phone')
  await expect(page.getByLabel('Street Address')).toHaveAccessibleDescription('Please enter delivery address')
  // The page around the form must not scroll.
  expect(await page.evaluate(() => document.scrollingElement?.scrollTop)).toBe(0)
  await page.getByLabel('Street Address').fill('12 Lê Lợi')
  await expect(page.getByLabel('Street Address')).toHaveAccessibleDescription('')
  await expectAccessible(page)
})

test('paginates and filters the list, and deletes drafts', async ({ page, backend }) => {
  await page.goto('/orders')
  await expect(page.getByText('Page 1 of 3')).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Next page' }).click()
  await expect(page.getByText('Page 2 of 3')).toBeVisible()
  await choose(page, 'Status', 'Completed')
  await expect(page.getByText('Page 2 of 3')).toBeHidden()
  await expect(page.getByRole('cell', { name: 'Completed' }).first()).toBeVisible()
  await expect(page.getByRole('link', { name: 'Edit Order' })).toHaveCount(0)

  await choose(page, 'Status', 'Draft')
  await expect(page.getByRole('cell', { name: 'Draft' }).first()).toBeVisible()
  const drafts = await page.getByRole('button', { name: 'Delete Draft' }).count()
  await page.getByRole('button', { name: 'Delete Draft' }).first().click()
  const question = page.getByRole('dialog', { name: 'Delete Draft Order' })
  backend.faults.fail('DELETE /v1/orders/:id', { code: 'ALREADY_EXISTS', message: 'Changed meanwhile' }, { times: 1 })
  await question.getByRole('button', { name: 'Delete Draft' }).click()
  await expect(page.getByText('Changed meanwhile')).toBeVisible()
  await question.getByRole('button', { name: 'Delete Draft' }).click()
  await expect(question).toBeHidden()
  await expect(page.getByRole('button', { name: 'Delete Draft' })).toHaveCount(drafts - 1)

  // Going back must not lead to a deleted order either.
  await page.getByRole('row').nth(1).getByRole('link').first().click()
  await expect(page.getByRole('combobox', { name: 'Change Status' })).toBeVisible()
  await page.getByRole('button', { name: 'Delete Draft' }).click()
  await question.getByRole('button', { name: 'Delete Draft' }).click()
  await expect(page.getByRole('heading', { name: 'Orders', level: 1 })).toBeVisible()
  await page.goBack()
  await expect(page.getByText('No orders yet')).toBeVisible()
})

test('shows the previous status again when a change is rejected', async ({ page, backend }) => {
  await page.goto('/orders')
  await page.getByRole('row').nth(1).getByRole('link').first().click()
  const status = page.getByRole('combobox', { name: 'Change Status' })
  await expect(status).toHaveText('New')
  backend.faults.fail('PATCH /v1/orders/:id', { code: 'FAILED_PRECONDITION', message: 'Not packed yet' }, { times: 1 })
  await choose(page, 'Change Status', 'Shipping')
  await expect(page.getByText('Not packed yet')).toBeVisible()
  await expect(status).toHaveText('New')
  await expect(status).toBeFocused()
  const release = backend.faults.hold('PATCH /v1/orders/:id')
  await choose(page, 'Change Status', 'Cancelled')
  await status.click()
  await status.press('ArrowDown')
  await settled(page)
  await expect(page.getByRole('option')).toHaveCount(0)
  await release()
  await expect(page.getByText('This order is in a terminal status and cannot be modified further.')).toBeVisible()
  await expect(page.getByRole('link', { name: 'Edit Order' })).toBeHidden()
  await expectAccessible(page)

  await page.goto(`${page.url()}/edit`)
  await expect(page.getByText('This order is in a terminal status')).toBeVisible()
  await page.goto('/orders/unknown')
  await expect(page.getByRole('link', { name: 'Back to List' })).toBeVisible()
})
