import { expect, test } from 'vitest'
import type { Customer } from '../use-customers'
import { addEntry, buildCustomerInput, customerFormValues, makeDefault } from './customer-form-values'

const stored: Customer = {
  id: '1',
  display_name: 'Lan',
  phone: '0901',
  gender: ' Male ',
  status: 'active',
  created_at: '',
  retail_details: { date_of_birth: '17/05/1990', assigned_user_name: 'Chị Hạnh' },
}

test('an unchanged customer is sent back as it was', () => {
  const input = buildCustomerInput(customerFormValues(stored), false)
  expect(JSON.parse(JSON.stringify(input))).toEqual({
    display_name: 'Lan',
    phone: '0901',
    phones: [{ value: '0901', is_default: true }],
    email: '',
    emails: [],
    shipping_addresses: [],
    gender: 'male',
    tags: [],
    retail_details: { date_of_birth: '17/05/1990', assigned_user_name: 'Chị Hạnh', is_block: false },
  })
})

test('an emptied gender is forgotten on an edit, and not named for a new customer', () => {
  const values = { ...customerFormValues(stored), gender: '' }
  expect(buildCustomerInput(values, false).gender).toBe('')
  expect(buildCustomerInput(values, true).gender).toBeUndefined()
})

test('only rows that say something are sent, and one of them is the main one', () => {
  const point = (value: string, is_default = false) => ({ value, label: ' ', is_default })
  const street = { recipient_phone: '', address: '', province: '', district: '', commune: '', is_default: false }
  const input = buildCustomerInput(
    {
      ...customerFormValues(),
      tags: ['vip', 'vip'],
      phones: [point(' ', true), point(' 0902 '), point('0903')],
      emails: [point('a@example.com'), point('b@example.com', true)],
      shipping_addresses: [
        { ...street, recipient_name: '', province: 'Huế' },
        { ...street, recipient_name: ' Lan ' },
      ],
    },
    true,
  )
  expect(input).toMatchObject({ phone: '0902', email: 'b@example.com', tags: ['vip', 'vip'] })
  expect(input.phones?.map(({ value, is_default }) => [value, is_default])).toEqual([
    ['0902', false],
    ['0903', false],
  ])
  expect(input.shipping_addresses?.map(({ recipient_name }) => recipient_name)).toEqual(['Lan'])
})

test('the first entry is the default one, and only one can be', () => {
  const one = addEntry<{ value: string; is_default: boolean }>([], { value: 'a' })
  const two = addEntry(one, { value: 'b' })
  expect(two.map(({ is_default }) => is_default)).toEqual([true, false])
  expect(makeDefault(two, 1).map(({ is_default }) => is_default)).toEqual([false, true])
})
