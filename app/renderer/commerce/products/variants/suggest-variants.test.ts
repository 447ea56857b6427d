import { expect, test } from 'vitest'
import type { ProductOption, ProductVariant } from '../product'
import { appendSkuSuffix, suggestVariantCombinations } from './suggest-variants'

const option = (key: string, values: string[], status = 'active') =>
  ({ key, status, values: values.map((value) => ({ id: value, value, status: 'active' })) }) as unknown as ProductOption
const variant = (sku: string, valueIds: string[], is_default = false) =>
  ({
    variant_sku: sku,
    is_default,
    selected_options: valueIds.map((id) => ({ option_value_id: id, value: id })),
  }) as ProductVariant

const COLORS = option('color', ['Đỏ', 'Xanh lá'])
const SIZES = option('size', ['S', 'M'])
const skus = (...given: Parameters<typeof suggestVariantCombinations>) =>
  suggestVariantCombinations(...given).map((one) => one.suggested_sku)

test('builds the SKU of a combination from its values', () => {
  const made = suggestVariantCombinations([COLORS, SIZES], 'AO01', [variant('CUSTOM-1', ['S', 'Đỏ'])])
  expect(made.map((one) => [one.combination_label, one.suggested_sku, one.is_existing])).toEqual([
    ['Đỏ / S', 'CUSTOM-1', true],
    ['Đỏ / M', 'AO01-DO-M', false],
    ['Xanh lá / S', 'AO01-XANHLA-S', false],
    ['Xanh lá / M', 'AO01-XANHLA-M', false],
  ])
  expect(made[2]?.option_value_ids).toEqual(['Xanh lá', 'S'])
})

test('suggests no SKU twice and none that a variant already has', () => {
  const taken = [variant('ao01-do-m', ['other']), variant('AO01-DO-S', [], true)]
  expect(skus([option('color', ['Đỏ']), SIZES], 'AO01', taken)).toEqual(['AO01-DO-S-2', 'AO01-DO-M-2'])
  expect(skus([option('size', ['?', '!', 'Extra large', 'Extra light'])], undefined)).toEqual([
    'SKU-VAR',
    'SKU-VAR-2',
    'SKU-EXTRAL',
    'SKU-EXTRAL-2',
  ])
  expect(appendSkuSuffix('x'.repeat(100), '-2')).toBe(`${'x'.repeat(98)}-2`)
})

test('ignores inactive options, and suggests nothing if an active one has no values', () => {
  expect(skus([COLORS, option('size', [])], 'A')).toEqual([])
  expect(skus([option('size', ['S'], 'inactive')], 'A')).toEqual([])
  expect(skus([option('size', ['S'], 'inactive'), option('color', ['Red'])], 'A')).toEqual(['A-RED'])
})

test('stops after 100 combinations', () => {
  const options = ['a', 'b', 'c', 'd', 'e'].map((key) => option(key, ['1', '2', '3', '4', '5']))
  const made = skus(options, 'A')
  expect(made).toHaveLength(100)
  expect([made[0], made[1], made.at(-1)]).toEqual(['A-1-1-1-1-1', 'A-1-1-1-1-2', 'A-1-1-4-5-5'])
})
