import type { Page } from '@playwright/test'
import type { LocalBackend } from '../backend/server'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

const CONFIG = { enabled: true, test_mode: false, bank_name: 'Test Bank', bank_account: '00110022' }
const ORDER = { id: 'o1', type: 'wallet_topup', status: 'pending', code: 'TVM777', amount_vnd: 200_000 }

/** Answers requests for the order with these changes. Its time starts when it is created. */
function respondWithOrder(backend: LocalBackend, changes: object = {}, secondsLeft = 600) {
  let expires_at = new Date(Date.now() + secondsLeft * 1000).toISOString()
  const response = () => ({ order: { ...ORDER, created_at: expires_at, expires_at, ...changes } })
  backend.faults.respond('GET /v1/billing/orders/:id', response)
  backend.faults.respond('POST /v1/billing/orders', () => {
    expires_at = new Date(Date.now() + secondsLeft * 1000).toISOString()
    return response()
  })
}

async function topUp(page: Page) {
  await page.goto('/wallet?topup=1')
  const form = page.getByRole('dialog', { name: 'Top Up Organization Wallet' })
  await form.getByRole('button', { name: '200.000' }).click()
  await form.getByRole('button', { name: 'Proceed to Payment' }).click()
  return page.getByRole('dialog', { name: /VietQR/ })
}

test('refreshes the balance after a top-up is paid', async ({ page, backend }) => {
  backend.faults.respond('GET /v1/billing/config', CONFIG)
  respondWithOrder(backend)
  const payment = await topUp(page)
  await expect(page).toHaveURL(/\/wallet$/)
  await expect(payment).toContainText('TVM777')
  await expect(payment).toContainText('Please transfer using the bank details provided')
  await expectAccessible(page)
  expect(backend.faults.requests('POST /v1/billing/orders')[0]?.params).toEqual({
    type: 'wallet_topup',
    amount_vnd: 200_000,
  })

  const reads = () => backend.faults.requests('workspace.wallet.get').length
  const before = reads()
  // The payment arrives while the connection is lost.
  backend.dropSockets()
  respondWithOrder(backend, { status: 'fulfilled' })
  await expect(payment.getByText('Payment Successful!')).toBeVisible({ timeout: 15_000 })
  await expect.poll(reads).toBeGreaterThan(before)
  await payment.getByRole('button', { name: 'Done' }).click()
})

test('shows a payment that arrives after its dialog was closed', async ({ page, backend }) => {
  await page.clock.install()
  backend.faults.respond('GET /v1/billing/config', CONFIG)
  respondWithOrder(backend)
  const order = {
    ...ORDER,
    created_at: '2027-01-01T00:00:00Z',
    expires_at: new Date(Date.now() + 600_000).toISOString(),
  }
  backend.faults.respond('GET /v1/billing/orders', { orders: [order] })
  const payment = await topUp(page)
  await payment.getByRole('button', { name: 'Close' }).last().click()
  await expect(payment).toBeHidden()
  // Until now, every response was from before the payment.
  const before = backend.faults.requests('workspace.wallet.get').length
  backend.faults.respond('GET /v1/billing/orders', { orders: [{ ...order, status: 'fulfilled' }] })
  backend.faults.respond('workspace.wallet.get', { balance_micro_vnd: 777_000 * 1_000_000 })
  await page.clock.fastForward(25_000)
  await expect(page.getByText('777.000').first()).toBeVisible()
  expect(backend.faults.requests('workspace.wallet.get').length).toBeGreaterThan(before)
  await page.getByRole('tab', { name: 'Top-up Orders History' }).click()
  await expect(page.getByText('Fulfilled')).toBeVisible()
})

test('shows a payment that was made in the last minute but confirmed after the order expired', async ({
  page,
  backend,
}) => {
  // The order must stay payable for its full time even if the user's clock is three hours fast.
  await page.clock.install({ time: Date.now() + 3 * 3_600_000 })
  backend.faults.respond('GET /v1/billing/config', CONFIG)
  respondWithOrder(backend)
  backend.faults.respond('GET /v1/billing/orders', { orders: [ORDER] })
  const payment = await topUp(page)
  await expect(payment).toContainText('TVM777')

  // The status can't be fetched when the order expires.
  backend.faults.fail('GET /v1/billing/orders/:id')
  await page.clock.fastForward(610_000)
  await expect(payment.getByText('Payment Order Expired')).toBeVisible()
  // The first response after that doesn't include the payment yet.
  respondWithOrder(backend, { expires_at: new Date().toISOString() })
  const requests = () => backend.faults.requests('GET /v1/billing/orders/:id').length
  const before = requests()
  await page.clock.runFor(10_000)
  await expect.poll(requests).toBeGreaterThan(before)

  backend.faults.respond('GET /v1/billing/orders', { orders: [{ ...ORDER, status: 'fulfilled' }] })
  respondWithOrder(backend, { status: 'fulfilled' })
  await page.clock.runFor(25_000)
  await expect(payment.getByText('Payment Successful!')).toBeVisible()
})

test('the open wallet refreshes its balance together with the sidebar', async ({ page, backend }) => {
  await page.clock.install()
  await page.goto('/wallet')
  await expect(page.getByText('4.285.400 VNĐ', { exact: true })).toBeVisible()
  const sidebar = page.getByRole('link', { name: /^Balance/ })
  await expect(sidebar).toContainText('4.250.000 VNĐ')
  await expect(sidebar).toHaveAttribute('title', /less what running AI calls hold/)
  const million = 1_000_000 * 1_000_000
  backend.faults.respond('workspace.wallet.get', { balance_micro_vnd: 3 * million, held_micro_vnd: `${million}` })
  await page.clock.runFor(61_000)
  await expect(page.getByText('3.000.000 VNĐ', { exact: true })).toBeVisible()
  await expect(sidebar).toContainText('2.000.000 VNĐ')
})

test("accepts an amount with separators, and rejects one that it can't read", async ({ page, backend }) => {
  respondWithOrder(backend)
  await page.goto('/wallet?topup=1')
  const form = page.getByRole('dialog', { name: 'Top Up Organization Wallet' })
  const amount = form.getByLabel('Or enter custom amount (VND)')
  const pay = form.getByRole('button', { name: 'Proceed to Payment' })
  await amount.fill('150k')
  await amount.blur()
  await expect(amount).toHaveAccessibleDescription(/can't be read/)
  await expect(pay).toBeDisabled()
  await amount.fill('150.000,00')
  await pay.click()
  await expect(form).toBeHidden()
  expect(backend.faults.requests('POST /v1/billing/orders')[0]?.params.amount_vnd).toBe(150_000)
})

test('hides the QR code in test mode and after the order has expired', async ({ page, backend }) => {
  backend.faults.respond('GET /v1/billing/config', { ...CONFIG, test_mode: true })
  respondWithOrder(backend, {}, 8)
  const payment = await topUp(page)
  await expect(payment.getByText('QR code is hidden in Test Mode')).toBeVisible()
  await expect(payment.getByText('Payment Order Expired')).toBeVisible({ timeout: 15_000 })
  await expect(payment).not.toContainText('TVM777')
})

test("a wallet that couldn't be loaded isn't shown as empty and can't be edited", async ({ page, backend }) => {
  backend.faults.fail('workspace.wallet.get')
  await page.goto('/wallet')
  await expect(page.getByRole('alert')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Set budget' })).toBeDisabled()
  await expect(page.getByText('Unlimited')).toHaveCount(0)
  backend.faults.clear()
  await page.getByRole('alert').getByRole('button', { name: 'Retry' }).click()

  await page.getByRole('button', { name: 'Set budget' }).click()
  const dialog = page.getByRole('dialog')
  const amount = dialog.getByRole('spinbutton')
  await expect(amount).toHaveValue('500000')
  await amount.fill('750001')
  backend.faults.fail('workspace.wallet.budget.set', {}, { times: 1 })
  await dialog.getByRole('button', { name: 'Save budget' }).click()
  await expect(page.getByText('Không thể cập nhật hạn mức')).toBeVisible()
  await expect(amount).toHaveValue('750001')
  // Saving the budget doesn't refetch the transactions.
  const ledgerReads = backend.faults.requests('workspace.wallet.ledger').length
  await dialog.getByRole('button', { name: 'Save budget' }).click()
  await expect(page.getByText('750.001 VNĐ', { exact: true })).toBeVisible()
  expect(backend.faults.requests('workspace.wallet.budget.set')[1]?.params.daily_budget_micro_vnd).toBe(750_001_000_000)
  expect(backend.faults.requests('workspace.wallet.ledger')).toHaveLength(ledgerReads)

  await page.getByRole('listitem').filter({ hasText: 'Chuyên sâu' }).getByRole('button').click()
  await expect(page.getByText('AI model selected successfully')).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('tab', { name: 'Wallet Transaction History' }).click()
  for (const number of [2, 3]) {
    await page.getByRole('button', { name: 'Next', exact: true }).click()
    await expect(page.getByText(`Page ${number} •`)).toBeVisible()
  }
  await expect(page.getByText('No transactions found')).toBeVisible()
})

test('shows an error instead of "no plan" when the plan can\'t be loaded', async ({ page, backend }) => {
  backend.faults.fail('GET /v1/billing/subscription')
  await page.goto('/billing')
  const retry = page.getByRole('alert').getByRole('button', { name: 'Retry' })
  await expect(retry).toBeVisible()
  backend.faults.clear()
  await retry.click()
  await expect(page.getByText('Current Plan')).toBeVisible()
})

test('orders a plan for the chosen period, and a new workspace by name', async ({ page, backend }) => {
  await page.goto('/billing')
  const pro = page.getByRole('listitem').filter({ has: page.getByRole('heading', { name: 'Pro' }) })
  await page.getByRole('button', { name: /Yearly billing/ }).click()
  await expect(pro).toContainText('4.900.000 VNĐ')
  await expectAccessible(page)
  await pro.getByRole('button', { name: 'Upgrade to this plan' }).click()
  backend.faults.fail('POST /v1/billing/orders', {}, { times: 1 })
  await page.getByRole('button', { name: 'Proceed to Payment' }).click()
  await expect(page.getByText('Failed to initiate subscription order. Please try again later.')).toBeVisible()
  // The payment dialog must not wait for the rest of the page to refresh.
  backend.faults.delay('GET /v1/billing/plans', 30_000)
  await page.getByRole('button', { name: 'Proceed to Payment' }).click()
  await expect(page.getByRole('dialog', { name: /VietQR/ })).toContainText('4.900.000')
  expect(backend.faults.requests('POST /v1/billing/orders')[1]?.params).toEqual({
    type: 'subscription',
    plan_code: 'pro',
    period: 'yearly',
  })
  backend.faults.clear()
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).last().click()

  await page.getByRole('button', { name: 'Buy New Organization' }).click()
  await page.getByLabel('New Organization Name').fill(' Night Market ')
  await page.getByRole('button', { name: 'Pay & Activate' }).click()
  await expect(page.getByRole('dialog', { name: /VietQR/ })).toBeVisible()
  expect(backend.faults.requests('POST /v1/billing/orders')[2]?.params).toMatchObject({
    workspace_name: 'Night Market',
    period: 'monthly',
  })
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).last().click()
  await page.getByRole('tab', { name: 'Payment History' }).click()
  await expect(page.getByText('New Organization: Night Market')).toBeVisible()
  await expectAccessible(page)

  // The new workspace is available after the payment without a reload.
  backend.faults.respond('tenants.mine', {
    tenants: [
      { id: 't1', slug: 'lotus-coffee', name: 'Lotus Coffee' },
      { id: 't9', slug: 'night-market', name: 'Night Market' },
    ],
  })
  await page.getByRole('button', { name: /Lotus Coffee/ }).click()
  await expect(page.getByRole('menuitemradio', { name: 'Night Market' })).toBeVisible()
})

test.describe('as a viewer', () => {
  test.use({ signedInAs: 'viewer' })

  test("shows the prices but can't order", async ({ page }) => {
    await page.goto('/billing')
    await expect(page.getByRole('button', { name: 'Upgrade to this plan' })).toBeDisabled()
    await expect(page.getByRole('button', { name: 'Buy New Organization' })).toHaveCount(0)
    await page.goto('/wallet?topup=1')
    await expect(page.getByText('Requires Owner or Administrator permissions to change.')).toBeVisible()
    await expect(page.getByRole('dialog')).toHaveCount(0)
  })
})
