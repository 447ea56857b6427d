import { expect, test } from 'vitest'
import { EMPTY_OPTION, toOptionBody, withKind } from './new-option'

test('the label follows the kind until the user enters one', () => {
  const size = withKind(EMPTY_OPTION, 'size', 'en')
  expect(size.label).toBe('Size')
  // Also after a change of language.
  expect(withKind(size, 'material', 'vi').label).toBe('Chất liệu')
  expect(withKind({ ...size, label: 'Size of cup' }, 'color', 'en').label).toBe('Size of cup')
})

test('only a custom option gets its key from its label', () => {
  const option = { ...EMPTY_OPTION, label: ' Loại  Sữa ', values: ['Oat', 'Soy'] }
  expect(toOptionBody({ ...option, kind: 'custom' }, 2)).toEqual({
    key: 'loại_sữa',
    label: 'Loại  Sữa',
    kind: 'custom',
    sort_order: 2,
    values: [
      { value: 'Oat', display_value: 'Oat', sort_order: 0 },
      { value: 'Soy', display_value: 'Soy', sort_order: 1 },
    ],
  })
  expect(toOptionBody({ ...option, kind: 'size' }, 0).key).toBe('size')
})
