import { expect, test } from 'vitest'
import type { Product } from '../product'
import { basicInfoOf, basicInfoUpdate } from './basic-info'
import { notesOf, notesUpdate } from './notes'

const PRODUCT = {
  id: 'p',
  sku: 'A',
  name: 'Cup',
  category: 'Gear',
  description: 'Big',
  revision: 7,
  aliases: ['Mug', 'Ly'],
  retail_details: { type: 'LOT', tags: ['new'], note: 'Fragile', shelf: 'B4' },
} as unknown as Product

const sent = (body: object) => JSON.parse(JSON.stringify(body))

test('the basic info clears emptied fields and keeps fields that it does not show', () => {
  const form = { ...basicInfoOf(PRODUCT), category: ' ', description: '', tags: [], note: '', aliases: ['Mug', 'Cốc'] }
  expect(sent(basicInfoUpdate(PRODUCT, form))).toEqual({
    sku: 'A',
    name: 'Cup',
    aliases: ['Mug', 'Cốc'],
    expected_revision: 7,
    retail_details: {
      type: 'LOT',
      tags: [],
      note: '',
      shelf: 'B4',
      measure_group: '',
      keyword: '',
      note_product: '',
    },
  })
})

test('the notes omit empty fields and send all others unchanged', () => {
  const form = { ...notesOf(PRODUCT), note: '', tags: ['new', 'sale'], keyword: ' cup ' }
  expect(sent(notesUpdate(PRODUCT, form))).toEqual({
    sku: 'A',
    name: 'Cup',
    category: 'Gear',
    aliases: ['Mug', 'Ly'],
    description: 'Big',
    expected_revision: 7,
    retail_details: { type: 'LOT', tags: ['new', 'sale'], shelf: 'B4', keyword: 'cup' },
  })
})
