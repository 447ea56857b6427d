import { expect, test } from 'vitest'
import type { Customer } from '@/inbox/customers/use-customers'
import type { Order } from '../use-orders'
import { lineOf, type OrderFormLine, orderBodyOf, orderCurrency, orderFormValues } from './order-form-values'

const mai = { id: 'mai', display_name: 'Mai', gender: 'female', status: 'active', created_at: '' } satisfies Customer
const line = { product_id: 'p', variant_id: 'v', quantity: 2, unit_price: 1999, discount: 0 }
const stored: Order = {
  id: 'o1',
  status: 'new',
  revision: 3,
  currency: 'usd',
  customer_id: 'bao',
  items: [{ ...line, product_name: 'Beans' }],
  subtotal: 3998,
  discount: 0,
  shipping_amount: 500,
  total: 4498,
  amount_paid: 0,
  notes: 'Call first',
  retail_details: { customer_gender: 'male', customer_date_of_birth: '1990-01-02', tax: 50, tags: null },
}

test('keeps all data when an unchanged order is saved', () => {
  const values = orderFormValues(stored)
  const body = orderBodyOf(values, { currency: 'USD', order: stored })
  expect(values).toMatchObject({ taxText: '0.5', surchargeText: '', customer_pay_fee: true, tags: [] })
  expect(body).toMatchObject({ items: [line], shipping_amount: 500, notes: 'Call first' })
  expect(body.retail_details).toMatchObject({ ...stored.retail_details, tags: [], surcharge: 0 })
})

test('converts a new line to the same values as its stored version', () => {
  const [read] = orderFormValues(stored).lines
  expect(lineOf({ ...line, product_name: 'Beans' }, 'USD')).toEqual(read)
})

test('keeps fields that other systems have added to an order', () => {
  const synced = {
    recipient: { recipient_phone: '0901', ward_code: '26734' },
    retail_details: {
      shelf: 'B4',
      tracking_info: { carrier_name: 'GHN', last_scan: 'Huế' },
      returned_reason: { id: 7, name: 'Broken' },
    },
  }
  const order = { ...stored, ...synced } as unknown as Order
  const values = { ...orderFormValues(order), tracking_code: 'T1', returned_reason: '' }
  expect(orderBodyOf(values, { currency: 'USD', order })).toMatchObject({
    recipient: synced.recipient,
    retail_details: {
      shelf: 'B4',
      tracking_info: { carrier_name: 'GHN', tracking_code: 'T1', last_scan: 'Huế' },
      returned_reason: { id: 7, name: '' },
    },
  })
})

test("replaces the previous customer's gender and birthday", () => {
  const values = { ...orderFormValues(stored), customer_id: 'mai' }
  const { retail_details } = orderBodyOf(values, { currency: 'USD', order: stored, customer: mai })
  expect(retail_details).toMatchObject({ customer_gender: 'female', customer_date_of_birth: '' })
})

test('sends an emptied note when editing, and omits it from a new order', () => {
  expect(orderBodyOf({ ...orderFormValues(stored), notes: ' ' }, { currency: 'USD', order: stored }).notes).toBe('')
  expect(orderBodyOf(orderFormValues(), { currency: 'VND' })).not.toHaveProperty('notes')
})

test('parses surcharge and tax with thousands separators', () => {
  const values = { ...orderFormValues(), surchargeText: '150.000', taxText: 'none' }
  expect(orderBodyOf(values, { currency: 'VND' }).retail_details).toMatchObject({ surcharge: 150_000, tax: 0 })
  expect(orderBodyOf({ ...values, taxText: '1,250.5' }, { currency: 'USD' }).retail_details.tax).toBe(125_050)
})

test('converts the shipping costs and the delivery date', () => {
  const values = { ...orderFormValues(), shipping_amount: 30_000, estimate_delivery_date: '2027-01-05' }
  const free = orderBodyOf({ ...values, is_free_shipping: true }, { currency: 'VND' })
  expect(free).toMatchObject({ shipping_amount: 30_000, retail_details: { customer_pay_fee: false } })
  expect(free.retail_details.estimate_delivery_date).toBe('2027-01-05T00:00:00.000Z')
  const inStore = orderBodyOf({ ...values, received_at_shop: true, estimate_delivery_date: '?' }, { currency: 'VND' })
  expect(inStore).toMatchObject({ shipping_amount: 0, retail_details: { estimate_delivery_date: '' } })
})

test('takes the currency from the order, then from its lines, then from the offered variant', () => {
  const euro = [{ currency: 'EUR' }] as OrderFormLine[]
  expect(orderCurrency(stored, euro, 'JPY')).toBe('USD')
  expect(orderCurrency(undefined, euro, 'JPY')).toBe('EUR')
  expect(orderCurrency(undefined, [], 'jpy')).toBe('JPY')
  expect(orderCurrency(undefined, [])).toBe('VND')
})
