import { expect, test } from 'vitest'
import { computeOrderTotals, type OrderTotalsInput, orderLineTotal } from './order-totals'

const line = { quantity: 1, unit_price: 100_000, discount: 0 }
const order = { lines: [line], discount: 0, shippingAmount: 30_000, amountPaid: 0 }

test.each<[string, Partial<OrderTotalsInput>, Partial<ReturnType<typeof computeOrderTotals>>]>([
  ['charges shipping by default', {}, { shippingAmount: 30_000, total: 130_000 }],
  ['treats null as the default', { customer_pay_fee: null, is_free_shipping: null }, { total: 130_000 }],
  ['charges no shipping when the shop pays', { customer_pay_fee: false }, { shippingAmount: 0, total: 100_000 }],
  [
    'free shipping takes precedence over the payer',
    { is_free_shipping: true, customer_pay_fee: true },
    { shippingAmount: 0 },
  ],
  [
    'treats negative amounts as 0',
    { surcharge: -5, tax: -1, amountPaid: -9, discount: -3 },
    { total: 130_000, amountPaid: 0 },
  ],
  ['has no balance when the total is paid', { amountPaid: 130_000 }, { balance: 0, balanceDue: 0, changeDue: 0 }],
  [
    'adds amounts in cents',
    { lines: [{ quantity: 3, unit_price: 1999, discount: 1 }], shippingAmount: 5, tax: 600 },
    { subtotal: 5996, total: 6601 },
  ],
  [
    'limits discounts to the discounted amount',
    {
      lines: [
        { quantity: 2, unit_price: 150_000, discount: 20_000 },
        { quantity: 1, unit_price: 50_000, discount: 60_000 },
      ],
      discount: 300_000,
      customer_pay_fee: false,
      surcharge: 5000,
      tax: 10_000,
      amountPaid: 20_000,
    },
    { subtotal: 280_000, discount: 280_000, total: 15_000, balance: -5000, balanceDue: 0, changeDue: 5000 },
  ],
])('%s', (_name, changes, expected) => {
  expect(computeOrderTotals({ ...order, ...changes })).toMatchObject(expected)
})

test('a line total is never negative', () => {
  expect(orderLineTotal(-2, 100, 0)).toBe(0)
  expect(orderLineTotal(2, 100, 50)).toBe(150)
})
