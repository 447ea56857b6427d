import { expect, test } from 'vitest'
import { computeOrderTotals, type OrderTotalsInput, orderLineTotal } from './order-totals'

const line = { quantity: 1, unit_price: 100_000, discount: 0 }
const order = { lines: [line], discount: 0, shippingAmount: 30_000, amountPaid: 0 }

test.each<[string, Partial<OrderTotalsInput>, Partial<ReturnType<typeof computeOrderTotals>>]>([
  ['shipping is charged unless somebody says otherwise', {}, { shippingAmount: 30_000, total: 130_000 }],
  ['null says nothing', { customer_pay_fee: null, is_free_shipping: null }, { total: 130_000 }],
  ['the shop pays', { customer_pay_fee: false }, { shippingAmount: 0, total: 100_000 }],
  ['free wins over who pays', { is_free_shipping: true, customer_pay_fee: true }, { shippingAmount: 0 }],
  [
    'negative amounts count as nothing',
    { surcharge: -5, tax: -1, amountPaid: -9, discount: -3 },
    { total: 130_000, amountPaid: 0 },
  ],
  ['exactly paid', { amountPaid: 130_000 }, { balance: 0, balanceDue: 0, changeDue: 0 }],
  [
    'hundredths add up',
    { lines: [{ quantity: 3, unit_price: 1999, discount: 1 }], shippingAmount: 5, tax: 600 },
    { subtotal: 5996, total: 6601 },
  ],
  [
    'discounts stop at what there is to discount',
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

test('a line is never worth less than nothing', () => {
  expect(orderLineTotal(-2, 100, 0)).toBe(0)
  expect(orderLineTotal(2, 100, 50)).toBe(150)
})
