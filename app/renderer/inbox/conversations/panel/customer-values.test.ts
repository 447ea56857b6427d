import { expect, test } from 'vitest'
import { begin, type, valuesOver } from '@/foundation/form/draft'
import type { Customer } from '@/inbox/customers/use-customers'
import { customerUpdateOf, filledCustomerOf, knownValuesOf, leadOf, storedValuesOf } from './customer-values'

const customer = (...phones: [value: string, isDefault?: boolean, label?: string][]): Customer => ({
  id: '1',
  display_name: 'Mai',
  status: 'active',
  created_at: '',
  gender: 'Nữ',
  phones: phones.map(([value, is_default = false, label]) => ({ value, is_default, label })),
})

/** What is sent when `typed` replaces the number that showed when the dialog opened. */
function corrected(opened: Customer, typed: string, now = opened) {
  const values = storedValuesOf(opened)
  const lead = leadOf(values.phones)
  const phones = values.phones.map((row) => (row === lead ? { ...row, value: typed } : row))
  return customerUpdateOf(now, valuesOver(type(begin(values), { ...values, phones }), storedValuesOf(now)))
}

test.each<[string, Partial<ReturnType<typeof corrected>>, ReturnType<typeof corrected>]>([
  [
    'only the number that shows changes',
    {
      phone: '3',
      phones: [
        { value: '1', label: 'Office', is_default: false },
        { value: '3', is_default: true },
      ],
    },
    corrected(customer(['1', false, 'Office'], ['2', true]), '3'),
  ],
  [
    'also when a colleague has made another one the default',
    {
      phone: '2',
      phones: [
        { value: '3', is_default: false },
        { value: '2', is_default: true },
      ],
    },
    corrected(customer(['1', true], ['2']), '3', customer(['1'], ['2', true])),
  ],
  [
    'an emptied one leaves the lead to the next',
    {
      phone: '1',
      phones: [
        { value: '1', is_default: true },
        { value: '3', is_default: false },
      ],
    },
    corrected(customer(['1'], ['2', true], ['3']), ' '),
  ],
  ['the last one leaves nothing', { phone: '', phones: [] }, corrected(customer(['1', true]), '')],
  ['a gender of another system stays', { gender: 'Nữ' }, corrected(customer(), '1')],
])('%s', (_, expected, sent) => {
  expect(sent).toMatchObject(expected)
})

test('a customer who is there already keeps what the dialog left empty', () => {
  const known = knownValuesOf({ id: 'c', displayName: 'Mai' } as Parameters<typeof knownValuesOf>[0])
  expect(filledCustomerOf(customer(['1', true]), known)).toMatchObject({ phone: '1', gender: 'Nữ' })
})
