import { expect, test } from 'vitest'
import { displayStatusOf, isAwaitingPayment, type PaymentOrder } from './payment-order'
import { planPrice } from './plan-price'

const now = Date.parse('2027-01-01T12:00:00Z')
const order: PaymentOrder = {
  id: 'o',
  type: 'wallet_topup',
  status: 'pending',
  code: 'TVM1',
  amount_vnd: 100_000,
  created_at: '2027-01-01T11:50:00Z',
  expires_at: '2027-01-01T12:05:00Z',
}

test.each<[Partial<PaymentOrder>, string, boolean]>([
  [{}, 'pending', true],
  [{ expires_at: '2027-01-01T12:00:00Z' }, 'expired', false],
  [{ expires_at: '' }, 'expired', false],
  [{ status: 'fulfilled', expires_at: '2026-01-01T00:00:00Z' }, 'fulfilled', false],
  [{ status: 'cancelled' }, 'cancelled', false],
])('an order with %j is shown as %s', (changes, status, isAwaited) => {
  expect(displayStatusOf({ ...order, ...changes }, now)).toBe(status)
  expect(isAwaitingPayment({ ...order, ...changes }, now)).toBe(isAwaited)
})

test.each([
  [{ monthly_price_vnd: 200_000 }, 200_000, 2_400_000],
  [{ monthly_price_vnd: 200_000, yearly_price_vnd: 0 }, 200_000, 2_400_000],
  [{ monthly_price_vnd: 200_000, yearly_price_vnd: 1_920_000 }, 200_000, 1_920_000],
  [{}, 0, 0],
])('%j costs %d a month and %d a year', (prices, monthly, yearly) => {
  const plan = { code: 'pro', name: 'Pro', ...prices }
  expect([planPrice(plan, 'monthly'), planPrice(plan, 'yearly')]).toEqual([monthly, yearly])
})
