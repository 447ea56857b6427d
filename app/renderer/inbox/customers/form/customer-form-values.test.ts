import { expect, test } from 'vitest'
import { createDraft, mergeForSave, setValues } from '@/foundation/form/draft'
import type { Customer } from '../use-customers'
import {
  addEntry,
  buildCustomerInput,
  type CustomerFormValues,
  customerFormValues,
  makeDefault,
} from './customer-form-values'

const stored: Customer = {
  id: '1',
  display_name: 'Lan',
  phone: '0901',
  gender: ' Male ',
  status: 'active',
  created_at: '',
  retail_details: { date_of_birth: '17/05/1990', assigned_user_name: 'Chị Hạnh' },
}
const sent = (input: object) => JSON.parse(JSON.stringify(input))

test('sends an unchanged customer back as it was stored', () => {
  expect(sent(buildCustomerInput(customerFormValues(stored), stored))).toEqual({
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

test('keeps fields that only other systems use', () => {
  const synced = {
    gender: 'Nữ',
    phones: [{ value: '0901', label: 'Zalo', is_default: true, verified_at: '2026-01-01' }],
    shipping_addresses: [
      { recipient_name: '', recipient_phone: '', address: '', province: 'Huế', is_default: false },
      { recipient_name: '', recipient_phone: '', address: '', is_default: true, full_address: '12 Lê Lợi' },
    ],
    retail_details: { points: 120, level_name: 'VIP', is_block: false },
  }
  const customer: Customer = { ...stored, ...synced }
  const values = customerFormValues(customer)
  expect(sent(buildCustomerInput({ ...values, display_name: 'Mai' }, customer))).toMatchObject(synced)
  const { retail_details } = sent(buildCustomerInput({ ...values, level_name: ' ' }, customer))
  expect(retail_details).toEqual({ points: 120, is_block: false })
  const emptied = { ...values, shipping_addresses: values.shipping_addresses.map((one) => ({ ...one, province: '' })) }
  expect(sent(buildCustomerInput(emptied, customer)).shipping_addresses).toMatchObject([synced.shipping_addresses[1]])
})

test('keeps the later choice when two users choose different default numbers', () => {
  const phones = (lead: string) => ['1', '2', '3'].map((value) => ({ value, is_default: value === lead }))
  const [begun, theirs] = ['1', '3'].map((lead) => ({ ...stored, phones: phones(lead) })) as [Customer, Customer]
  const mine = customerFormValues({ ...stored, phones: phones('2') })
  const merged = mergeForSave(setValues(createDraft(customerFormValues(begun)), mine), customerFormValues(theirs))
  expect(sent(buildCustomerInput(merged, theirs))).toMatchObject({ phone: '2', phones: phones('2') })
})

test('sends an emptied gender for an edit, and omits it for a new customer', () => {
  const values = { ...customerFormValues(stored), gender: '' }
  expect(buildCustomerInput(values, stored).gender).toBe('')
  expect(buildCustomerInput(values).gender).toBeUndefined()
})

test('omits empty rows, and sends one value as the main one', () => {
  const point = (value: string, is_default = false) => ({ value, label: ' ', is_default })
  const street = { recipient_phone: '', address: '', province: '', district: '', commune: '', is_default: false }
  const input = buildCustomerInput({
    ...customerFormValues(),
    tags: ['vip', 'vip'],
    phones: [point(' ', true), point(' 0902 '), point('0903')],
    emails: [point('a@example.com'), point('b@example.com', true)],
    shipping_addresses: [
      { ...street, recipient_name: '', province: 'Huế' },
      { ...street, recipient_name: ' Lan ' },
      { ...street, recipient_name: '', commune: ' ' },
    ],
  })
  expect(input).toMatchObject({ phone: '0902', email: 'b@example.com', tags: ['vip', 'vip'] })
  expect(input.phones?.map(({ value, is_default }) => [value, is_default])).toEqual([
    ['0902', false],
    ['0903', false],
  ])
  expect(input.shipping_addresses?.map(({ recipient_name }) => recipient_name)).toEqual(['', 'Lan'])
})

/** An asterisk marks the default number. */
const withPhones = (phones: string[]): Customer => ({
  ...stored,
  phones: phones.map((phone) => ({ value: phone.replace('*', ''), is_default: phone.endsWith('*') })),
})

/** The phone numbers that are sent after an `edit`, while another user has stored those of `now`. */
function sentPhones(begun: string[], now: string[], edit: (phones: CustomerFormValues['phones']) => typeof phones) {
  const draft = createDraft(customerFormValues(withPhones(begun)))
  const typed = setValues(draft, { ...draft.values, phones: edit(draft.values.phones) })
  const values = mergeForSave(typed, customerFormValues(withPhones(now)))
  return sent(buildCustomerInput(values, withPhones(now))).phones
}

test.each([
  ['the next one becomes the default', ['1*', '2', '3'], 0, ['2*', '3']],
  ['the last one becomes the default if none follows', ['1', '2*'], 1, ['1*']],
  ['a list without a default stays without one', ['1', '2', '3'], 0, ['2', '3']],
  ['a correction by another user is kept', ['1*', '2'], 0, ['2 b*'], ['1*', '2 b']],
  ['a number that another user removed stays removed', ['1*', '2', '3'], 0, ['3*'], ['1*', '3']],
  ['the default that another user has chosen is kept', ['1*', '2', '3'], 0, ['2', '3*'], ['1', '2', '3*']],
])('after the default number was removed, %s', (_, begun, removed, left, now = begun) => {
  expect(sentPhones(begun, now, (phones) => phones.toSpliced(removed, 1))).toEqual(withPhones(left).phones)
})

test.each([
  ['adds a number before it', ['0', '1*', '2'], ['0', '1', '2*']],
  ['removes the previous default', ['2'], ['2*']],
  ['corrects it', ['1*', '2 b'], ['1', '2 b*']],
])('keeps a newly chosen default number when another user %s', (_, now, left) => {
  expect(sentPhones(['1*', '2'], now, (phones) => makeDefault(phones, 1))).toEqual(withPhones(left).phones)
})

test('makes the first entry the default, and allows only one default', () => {
  const one = addEntry<{ value: string; is_default: boolean }>([], { value: 'a' })
  const two = addEntry(one, { value: 'b' })
  expect(two.map(({ is_default }) => is_default)).toEqual([true, false])
  expect(makeDefault(two, 1).map(({ is_default }) => is_default)).toEqual([false, true])
})
