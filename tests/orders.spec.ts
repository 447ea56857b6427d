import type { Page } from '@playwright/test'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

const choose = async (page: Page, field: string, option: string | RegExp) => {
  await page.getByRole('combobox', { name: field }).click()
  await page.getByRole('option', { name: option }).first().click()
}

test('an order is taken, and its sums are right at every step', async ({ page, backend }) => {
  await page.goto('/orders/new')
  await page.getByRole('button', { name: 'Create Order' }).click()
  await expect(page.getByRole('alert')).toHaveText('Please select a customer')
  expect(backend.steering.calls('POST /v1/orders')).toHaveLength(0)

  await page.getByPlaceholder('Tìm khách hàng...').fill('Trần')
  await choose(page, '-- Select Customer --', /^Trần/)
  await expect(page.getByLabel('Recipient Name')).toHaveValue(/^Trần/)
  // Another search must not change who was chosen, nor what is known of the person.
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
  const summary = page.getByRole('region', { name: 'Financial Summary' })
  await expect(summary).toContainText(/Subtotal250\.000/)
  await expect(summary).toContainText(/Total Amount275\.000/)
  await expect(summary).toContainText(/Change Due25\.000/)
  await expectAccessible(page)

  backend.steering.fail('POST /v1/orders', { code: 'INVALID_REQUEST', message: 'Out of stock' }, { times: 1 })
  await page.getByRole('button', { name: 'Create Order' }).click()
  await expect(page.getByText('Out of stock')).toBeVisible()
  await expect(price).toHaveValue('100000')
  await page.getByRole('button', { name: 'Create Order' }).click()
  await expect(page.getByText('Order created successfully')).toBeVisible()
  await expect(page).toHaveURL(/\/orders\/[0-9a-f-]{36}$/)
  await expect(summary).toContainText(/Total Amount275\.000/)
  expect(backend.steering.calls('POST /v1/orders')[1]?.params).toMatchObject({
    items: [{ quantity: 3, unit_price: 100_000, discount: 50_000 }],
    retail_details: { customer_gender: 'male', tax: 5000, customer_pay_fee: true },
  })
})

test('a change over somebody else’s is refused and nothing typed is lost', async ({ page, backend }) => {
  await page.goto('/orders')
  await page.getByRole('row').nth(1).getByRole('link', { name: 'Edit Order' }).click()
  await page.getByLabel('Internal Staff Note').fill('Call at noon')
  backend.steering.answer('GET /v1/orders/:id', undefined, { times: 0 })
  const id = new URL(page.url()).pathname.split('/')[2] ?? ''
  // A colleague changes the status meanwhile.
  await page.evaluate(async (order) => {
    const { state } = JSON.parse(localStorage.getItem('tavelmir:auth') ?? '{}')
    const headers = { Authorization: `Bearer ${state.token}`, 'Content-Type': 'application/json' }
    const { revision } = await (await fetch(`/v1/orders/${order}`, { headers })).json()
    const body = JSON.stringify({ status: 'shipping', expected_revision: revision })
    await fetch(`/v1/orders/${order}`, { method: 'PATCH', headers, body })
  }, id)
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByText(/Somebody has changed this order/)).toBeVisible()
  await expect(page.getByLabel('Internal Staff Note')).toHaveValue('Call at noon')
  await expect(page).toHaveURL(/\/edit$/)
})

test('the list pages, filters and deletes drafts only', async ({ page, backend }) => {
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
  backend.steering.fail('DELETE /v1/orders/:id', { code: 'ALREADY_EXISTS', message: 'Changed meanwhile' }, { times: 1 })
  await question.getByRole('button', { name: 'Delete Draft' }).click()
  await expect(page.getByText('Changed meanwhile')).toBeVisible()
  await question.getByRole('button', { name: 'Delete Draft' }).click()
  await expect(question).toBeHidden()
  await expect(page.getByRole('button', { name: 'Delete Draft' })).toHaveCount(drafts - 1)

  // Nor does the way back lead to an order that is gone.
  await page.getByRole('row').nth(1).getByRole('link').first().click()
  await expect(page.getByRole('combobox', { name: 'Change Status' })).toBeVisible()
  await page.getByRole('button', { name: 'Delete Draft' }).click()
  await question.getByRole('button', { name: 'Delete Draft' }).click()
  await expect(page.getByRole('heading', { name: 'Orders', level: 1 })).toBeVisible()
  await page.goBack()
  await expect(page.getByText('No orders yet')).toBeVisible()
})

test('a refused change of status shows the old one again', async ({ page, backend }) => {
  await page.goto('/orders')
  await page.getByRole('row').nth(1).getByRole('link').first().click()
  const status = page.getByRole('combobox', { name: 'Change Status' })
  await expect(status).toHaveText('New')
  backend.steering.fail(
    'PATCH /v1/orders/:id',
    { code: 'FAILED_PRECONDITION', message: 'Not packed yet' },
    { times: 1 },
  )
  await choose(page, 'Change Status', 'Shipping')
  await expect(page.getByText('Not packed yet')).toBeVisible()
  await expect(status).toHaveText('New')
  await choose(page, 'Change Status', 'Cancelled')
  await expect(page.getByText('This order is in a terminal status and cannot be modified further.')).toBeVisible()
  await expect(page.getByRole('link', { name: 'Edit Order' })).toBeHidden()
  await expectAccessible(page)

  await page.goto(`${page.url()}/edit`)
  await expect(page.getByText('This order is in a terminal status')).toBeVisible()
  await page.goto('/orders/unknown')
  await expect(page.getByRole('link', { name: 'Back to List' })).toBeVisible()
})
