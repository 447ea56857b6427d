import { expect, test } from 'vitest'
import type { AIDataField } from '../ai-data'
import { fieldToForm, toFieldBody } from './field-form'

const stored: AIDataField = {
  key: 'kind_',
  name: 'Kind',
  type: 'enum',
  archived: true,
  options: ['Beans', 'Milk, cream'],
  // Of another system.
  ...{ unit: 'kg' },
}

test('a field goes back as it is stored but for what was edited', () => {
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

test('a new field gets a key that records can use', () => {
  expect(toFieldBody({ ...fieldToForm(), key: ' Order ID', name: 'Order ID' })).toMatchObject({
    key: 'order_id',
    type: 'text',
    archived: false,
  })
})
