import { expect, test } from 'vitest'
import { withRowKeys } from './row-keys'
import { type LinkedFields, threeWayMerge } from './three-way-merge'

const phone = (value: string, rest = {}) => ({ value, label: '', is_default: false, ...rest })
/** An order line. Several lines may have the same `key`, which is the variant. */
const line = (key: string, quantity: number, price: number) => ({ key, quantity, price, discount: 0 })
const step = (content: string, delay: number) => ({ content, delay, type: 'static' })

const CASES: [title: string, base: unknown, edited: unknown, stored: unknown, merged: unknown][] = [
  [
    'takes the stored value of a field that the user has not changed',
    { a: 1, b: 1 },
    { a: 2, b: 1 },
    { a: 1, b: 3 },
    { a: 2, b: 3 },
  ],
  ['prefers the value of the user if both have changed a field', { a: 1 }, { a: 2 }, { a: 3 }, { a: 2 }],
  [
    'merges nested objects field by field',
    { c: { x: 1, y: 1 } },
    { c: { x: 2, y: 1 } },
    { c: { x: 1, y: 5 } },
    { c: { x: 2, y: 5 } },
  ],
  [
    'removes a field that the user has removed',
    { c: { x: 1, y: 1 } },
    { c: { y: 2 } },
    { c: { x: 1, y: 1, z: 1 } },
    { c: { y: 2, z: 1 } },
  ],
  ['merges objects that were null at first', { c: null }, { c: { x: 1 } }, { c: { y: 1 } }, { c: { y: 1, x: 1 } }],
  ['keeps null if the user has removed an object', { c: { x: 1 } }, { c: null }, { c: { x: 2 } }, { c: null }],
  ['keeps the tags that both have added', ['a'], ['a', 'mine'], ['a', 'theirs'], ['a', 'theirs', 'mine']],
  ['adds a tag once if both have added it', ['a'], ['a', 'b'], ['a', 'b'], ['a', 'b']],
  ['merges an added and a removed tag', ['a', 'b'], ['b'], ['a', 'b', 'c'], ['b', 'c']],
  ['does not restore a tag that another user has removed', ['a', 'b'], ['a', 'b', 'c'], ['b'], ['b', 'c']],
  [
    'adds a new entry to a list that the user has reordered',
    ['a', 'b', 'c'],
    ['c', 'a', 'b'],
    ['a', 'x', 'b', 'c'],
    ['c', 'a', 'x', 'b'],
  ],
  [
    'matches rows by id',
    [
      { id: '1', n: 1 },
      { id: '2', n: 1 },
    ],
    [
      { id: '1', n: 5 },
      { id: '2', n: 1 },
    ],
    [
      { id: '2', n: 7 },
      { id: '1', n: 1 },
    ],
    [
      { id: '2', n: 7 },
      { id: '1', n: 5 },
    ],
  ],
  [
    'keeps an edited row that another user has removed',
    [
      { id: '1', n: 1 },
      { id: '2', n: 1 },
    ],
    [
      { id: '1', n: 5 },
      { id: '2', n: 1 },
    ],
    [{ id: '2', n: 1 }],
    [
      { id: '1', n: 5 },
      { id: '2', n: 1 },
    ],
  ],
  [
    'matches rows without ids if both have edited some, and keeps a new one',
    [step('Hello', 60), step('How are you', 600)],
    [step('Hello', 60), step('How was it', 600)],
    [step('Hello', 90), step('How are you', 600), step('Bye', 900)],
    [step('Hello', 90), step('How was it', 600), step('Bye', 900)],
  ],
  [
    'removes one of two lines of a variant, and keeps the edit of another user in the other one',
    [line('v', 1, 0), line('v', 5, 100)],
    [line('v', 5, 100)],
    [line('v', 1, 0), line('v', 6, 100)],
    [line('v', 6, 100)],
  ],
  [
    'keeps one of two equal lines if each user has removed one',
    [line('v', 1, 100), line('v', 1, 100)],
    [line('v', 1, 100)],
    [line('v', 1, 100)],
    [line('v', 1, 100)],
  ],
  [
    'keeps both lines if two users add the same variant at different prices',
    [line('v', 1, 100)],
    [line('v', 1, 100), line('v', 1, 0)],
    [line('v', 1, 100), line('v', 3, 90)],
    [line('v', 1, 100), line('v', 3, 90), line('v', 1, 0)],
  ],
  [
    'restores a removed line that another user has edited',
    [line('v', 1, 100), line('w', 1, 50)],
    [line('w', 1, 50)],
    [line('v', 2, 90), line('w', 1, 50)],
    [line('v', 2, 90), line('w', 1, 50)],
  ],
  [
    'does not match lines of different variants',
    [line('v', 1, 100)],
    [line('v', 3, 100)],
    [line('w', 1, 50)],
    [line('w', 1, 50), line('v', 3, 100)],
  ],
  [
    'keeps both entries if two users fill in the same empty row',
    [phone('', { is_default: true })],
    [phone('0902', { is_default: true })],
    [phone('0901', { is_default: true })],
    [phone('0901', { is_default: true }), phone('0902', { is_default: true })],
  ],
  [
    'merges a changed phone number with its changed label',
    [phone('0901', { is_default: true }), phone('0902')],
    ([lead, other]: object[]) => [lead, { ...other, value: '0903' }],
    [phone('0901', { is_default: true }), phone('0902', { label: 'Zalo' }), phone('0904')],
    [phone('0901', { is_default: true }), phone('0903', { label: 'Zalo' }), phone('0904')],
  ],
  [
    'merges the label of the default number with its correction',
    [phone('0901', { is_default: true })],
    [phone('0901', { is_default: true, label: 'Zalo' })],
    [phone('0902', { is_default: true })],
    [phone('0902', { is_default: true, label: 'Zalo' })],
  ],
  [
    'does not restore a removed number when another one becomes the default',
    [phone('0901', { is_default: true }), phone('0902')],
    [phone('0901'), phone('0902', { is_default: true })],
    [phone('0902', { is_default: true })],
    [phone('0902', { is_default: true })],
  ],
  [
    'treats "__proto__" like any other field name',
    {},
    JSON.parse('{"__proto__":{"x":1}}'),
    { a: 1 },
    JSON.parse('{"a":1,"__proto__":{"x":1}}'),
  ],
]

/** Merges like a form, which gives rows their keys when they are loaded or edited. */
function merge(stored: unknown, base: unknown, edited: unknown, linkedFields?: LinkedFields) {
  const before = withRowKeys(base)
  const after = withRowKeys(typeof edited === 'function' ? edited(before) : edited, before)
  return JSON.parse(JSON.stringify(threeWayMerge(withRowKeys(stored, before, after), before, after, linkedFields)))
}

test('takes linked fields from the same version, also within rows', () => {
  const repeat = (every: number, unit: string, rest = {}) => ({ rows: [{ every, unit, text: 'Hi', ...rest }] })
  const mergeLinked = (stored: object, edited: object) => merge(stored, repeat(1, 'hours'), edited, [['every', 'unit']])
  expect(mergeLinked(repeat(30, 'minutes'), repeat(2, 'hours'))).toEqual(repeat(2, 'hours'))
  expect(mergeLinked(repeat(30, 'minutes'), repeat(1, 'hours', { text: 'Ho' }))).toEqual(
    repeat(30, 'minutes', { text: 'Ho' }),
  )
})

test.each(CASES)('%s', (_, base, edited, stored, merged) => {
  expect(merge(stored, base, edited)).toEqual(merged)
})
