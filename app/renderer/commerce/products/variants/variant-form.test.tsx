import { expect, test } from 'vitest'
import type { ProductVariant } from '../product'
import { buildVariantUpdateBody } from './use-variant-mutations'
import { hasValidNumbers, type VariantRowForm, variantFormOf, variantUpdate } from './variant-form'

const VARIANT: ProductVariant = {
  id: 'v',
  variant_sku: 'A-S',
  barcode: '893',
  price_minor: 1999,
  currency: 'USD',
  attributes: {},
  revision: 4,
  availability_status: 'in_stock',
  status: 'active',
  is_default: false,
  selected_options: [],
  retail_details: {
    weight: 250,
    size: { length: 1, width: 2, height: 3, unit: 'cm' },
    custom_id: 'X1',
    shelf: 'B4',
  } as ProductVariant['retail_details'],
}
const begun = variantFormOf(VARIANT)

test.each<[string, Partial<VariantRowForm>, object]>([
  ['sends the stored values when nothing was changed', {}, { barcode: '893', price_minor: 1999 }],
  ['removes a cleared barcode', { barcode: ' ' }, { barcode: null }],
  ['sends a cleared price as 0', { price: undefined }, { price_minor: 0 }],
  [
    'sends a size if it has at least one dimension',
    { length: undefined, width: 0 },
    {
      retail_details: {
        ...VARIANT.retail_details,
        size: { length: 0, width: 0, height: 3, unit: 'cm' },
        is_hidden: false,
      },
    },
  ],
  [
    'sends no size if all dimensions are empty or 0',
    { length: 0, width: undefined, height: 0, weight: undefined },
    { retail_details: { custom_id: 'X1', shelf: 'B4', is_hidden: false } },
  ],
  [
    'sends wholesale prices',
    { wholesaleTiers: [{ quantity: 10, price: 0 }] },
    { retail_details: { ...VARIANT.retail_details, is_hidden: false, wholesale_price: [{ quantity: 10, price: 0 }] } },
  ],
])('%s', (_, changes, sent) => {
  const body = JSON.parse(JSON.stringify(variantUpdate(VARIANT, { ...begun, ...changes })))
  expect(body).toMatchObject({ variant_sku: 'A-S', compare_at_price_minor: null, expected_revision: 4, ...sent })
  if ('retail_details' in sent) expect(body.retail_details).toEqual(sent.retail_details)
})

test('keeps an empty dimension empty after it was saved', () => {
  const typed = { ...begun, length: undefined, width: undefined }
  expect(variantFormOf({ ...VARIANT, ...variantUpdate(VARIANT, typed) } as ProductVariant)).toEqual(typed)
})

test('keeps the stored value if there is no change', () => {
  expect(buildVariantUpdateBody(VARIANT, { price_minor: 5 })).toMatchObject({ barcode: '893', price_minor: 5 })
  expect(buildVariantUpdateBody(VARIANT, { barcode: null })).toMatchObject({ barcode: null, price_minor: 1999 })
})

test('rejects invalid and negative numbers', () => {
  expect([begun, { ...begun, weight: Number.NaN }, { ...begun, price: -1 }].map(hasValidNumbers)).toEqual([
    true,
    false,
    false,
  ])
})
