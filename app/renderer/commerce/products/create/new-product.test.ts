import { expect, test, vi } from 'vitest'
import { NEW_PRODUCT, toNewProduct } from './new-product'

test('a new product contains only the fields that were entered', () => {
  vi.spyOn(Date, 'now').mockReturnValue(1_767_225_612_345)
  const sent = (values: object) => JSON.parse(JSON.stringify(toNewProduct({ ...NEW_PRODUCT, ...values })))
  expect(sent({ name: ' Cup ', sku: ' ' })).toEqual({
    sku: 'SP612345',
    name: 'Cup',
    aliases: [],
    attributes: {},
    retail_details: { type: 'product' },
  })
  expect(
    sent({ name: 'Set', sku: 'GF-1', type: 'LOT', unit: ' box ', tags: ['new', 'gift'], note: 'By hand' }),
  ).toEqual({
    sku: 'GF-1',
    name: 'Set',
    aliases: [],
    attributes: { unit: 'box' },
    retail_details: { type: 'LOT', tags: ['new', 'gift'], measure_group: 'box', note: 'By hand' },
  })
})
