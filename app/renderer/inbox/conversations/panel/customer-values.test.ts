import { expect, test } from 'vitest'
import { createDraft, mergeForSave, setValues } from '@/foundation/form/draft'
import type { Customer } from '@/inbox/customers/use-customers'
import { customerUpdateOf, filledCustomerOf, getDefaultRow, knownValuesOf, storedValuesOf } from './customer-values'

const customer = (...phones: [value: string, isDefault?: boolean, label?: string][]): Customer => ({
  id: '1',
  display_name: 'Mai',
  status: 'active',
  created_at: '',
  gender: 'Nữ',
  phones: phones.map(([value, is_default = false, label]) => ({ value, is_default, label })),
})

/** The request body after the user replaced the displayed number of `opened` with `typed`. `now` is stored by then. */
function corrected(opened: Customer, typed: string, now = opened) {
  const values = storedValuesOf(opened)
  const defaultRow = getDefaultRow(values.phones)
  const phones = values.phones.map((row) => (row === defaultRow ? { ...row, value: typed } : row))
  return customerUpdateOf(now, mergeForSave(setValues(createDraft(values), { ...values, phones }), storedValuesOf(now)))
}

test.each<[string, Partial<ReturnType<typeof corrected>>, ReturnType<typeof corrected>]>([
  [
    'changes only the displayed number',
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
    'changes the same number after another user has chosen another default',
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
    'makes the first remaining number the default when the displayed one was cleared',
    {
      phone: '1',
      phones: [
        { value: '1', is_default: true },
        { value: '3', is_default: false },
      ],
    },
    corrected(customer(['1'], ['2', true], ['3']), ' '),
  ],
  ['sends no number when the only one was cleared', { phone: '', phones: [] }, corrected(customer(['1', true]), '')],
  ['keeps the word of another system for a gender', { gender: 'Nữ' }, corrected(customer(), '1')],
])('%s', (_, expected, sent) => {
  expect(sent).toMatchObject(expected)
})

test('keeps stored values of an existing customer that the dialog left empty', () => {
  const known = knownValuesOf({ id: 'c', displayName: 'Mai' } as Parameters<typeof knownValuesOf>[0])
  expect(filledCustomerOf(customer(['1', true]), known)).toMatchObject({ phone: '1', gender: 'Nữ' })
})
