import { expect, test } from 'vitest'
import type { AIDataField } from '../ai-data'
import { fieldToForm, toFieldBody } from './field-form'

const stored: AIDataField = {
  key: 'kind_',
  name: 'Kind',
  type: 'enum',
  archived: true,
  options: ['Beans', 'Milk, cream'],
  // Not part of our type, but it must be kept.
  ...{ unit: 'kg' },
}

test('keeps all stored properties of a field except the edited ones', () => {
  const form = fieldToForm(stored)
  expect(toFieldBody({ ...form, name: ' Sort ' }, stored)).toMatchObject({
    key: 'kind_',
    name: 'Sort',
    unit: 'kg',
    archived: true,
    options: ['Beans', 'Milk, cream'],
  })
  expect(toFieldBody({ ...form, type: 'text' }, stored).options).toEqual([])
})

test('converts the key of a new field to a valid one', () => {
  expect(toFieldBody({ ...fieldToForm(), key: ' Order ID', name: 'Order ID' })).toMatchObject({
    key: 'order_id',
    type: 'text',
    archived: false,
  })
})
