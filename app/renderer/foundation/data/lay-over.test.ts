import { expect, test } from 'vitest'
import { layOver, type Together } from './lay-over'
import { withRowKeys } from './row-keys'

const phone = (value: string, rest = {}) => ({ value, label: '', is_default: false, ...rest })
/** Of an order: several may be about the same variant. */
const line = (key: string, quantity: number, price: number) => ({ key, quantity, price, discount: 0 })
const step = (content: string, delay: number) => ({ content, delay, type: 'static' })

const CASES: [what: string, begun: unknown, typed: unknown, stored: unknown, laid: unknown][] = [
  ['untouched fields follow', { a: 1, b: 1 }, { a: 2, b: 1 }, { a: 1, b: 3 }, { a: 2, b: 3 }],
  ['the typed one of two changes holds', { a: 1 }, { a: 2 }, { a: 3 }, { a: 2 }],
  [
    'within nested groups too',
    { c: { x: 1, y: 1 } },
    { c: { x: 2, y: 1 } },
    { c: { x: 1, y: 5 } },
    { c: { x: 2, y: 5 } },
  ],
  [
    'what one took out is gone',
    { c: { x: 1, y: 1 } },
    { c: { y: 2 } },
    { c: { x: 1, y: 1, z: 1 } },
    { c: { y: 2, z: 1 } },
  ],
  ['a group that began as nothing', { c: null }, { c: { x: 1 } }, { c: { y: 1 } }, { c: { y: 1, x: 1 } }],
  ['a group switched off', { c: { x: 1 } }, { c: null }, { c: { x: 2 } }, { c: null }],
  ['tags: both added', ['a'], ['a', 'mine'], ['a', 'theirs'], ['a', 'theirs', 'mine']],
  ['tags: both added the same', ['a'], ['a', 'b'], ['a', 'b'], ['a', 'b']],
  ['tags: one added, one removed', ['a', 'b'], ['b'], ['a', 'b', 'c'], ['b', 'c']],
  ['a removed entry stays away', ['a', 'b'], ['a', 'b', 'c'], ['b'], ['b', 'c']],
  [
    'an order changed here, an entry added there',
    ['a', 'b', 'c'],
    ['c', 'a', 'b'],
    ['a', 'x', 'b', 'c'],
    ['c', 'a', 'x', 'b'],
  ],
  [
    'rows by their ids',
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
    'a row removed there that was changed here stays',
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
    'rows without ids: one is edited here, another there, a third is new',
    [step('Hello', 60), step('How are you', 600)],
    [step('Hello', 60), step('How was it', 600)],
    [step('Hello', 90), step('How are you', 600), step('Bye', 900)],
    [step('Hello', 90), step('How was it', 600), step('Bye', 900)],
  ],
  [
    'two lines of one variant: the gift goes here, the other one is changed there',
    [line('v', 1, 0), line('v', 5, 100)],
    [line('v', 5, 100)],
    [line('v', 1, 0), line('v', 6, 100)],
    [line('v', 6, 100)],
  ],
  [
    'two lines that are alike: one goes here, one there',
    [line('v', 1, 100), line('v', 1, 100)],
    [line('v', 1, 100)],
    [line('v', 1, 100)],
    [line('v', 1, 100)],
  ],
  [
    'the same variant, added here and there at another price',
    [line('v', 1, 100)],
    [line('v', 1, 100), line('v', 1, 0)],
    [line('v', 1, 100), line('v', 3, 90)],
    [line('v', 1, 100), line('v', 3, 90), line('v', 1, 0)],
  ],
  [
    'a line that is removed here comes back if it is changed there',
    [line('v', 1, 100), line('w', 1, 50)],
    [line('w', 1, 50)],
    [line('v', 2, 90), line('w', 1, 50)],
    [line('v', 2, 90), line('w', 1, 50)],
  ],
  [
    'a line of another variant is never the same one, edited',
    [line('v', 1, 100)],
    [line('v', 3, 100)],
    [line('w', 1, 50)],
    [line('w', 1, 50), line('v', 3, 100)],
  ],
  [
    'two first entries in the same empty row are both kept',
    [phone('', { is_default: true })],
    [phone('0902', { is_default: true })],
    [phone('0901', { is_default: true })],
    [phone('0901', { is_default: true }), phone('0902', { is_default: true })],
  ],
  [
    'a number changed here, its label there',
    [phone('0901', { is_default: true }), phone('0902')],
    ([lead, other]: object[]) => [lead, { ...other, value: '0903' }],
    [phone('0901', { is_default: true }), phone('0902', { label: 'Zalo' }), phone('0904')],
    [phone('0901', { is_default: true }), phone('0903', { label: 'Zalo' }), phone('0904')],
  ],
  [
    'the default number gets a label here, and is corrected there',
    [phone('0901', { is_default: true })],
    [phone('0901', { is_default: true, label: 'Zalo' })],
    [phone('0902', { is_default: true })],
    [phone('0902', { is_default: true, label: 'Zalo' })],
  ],
  [
    'whoever chooses another default number brings back none that is gone there',
    [phone('0901', { is_default: true }), phone('0902')],
    [phone('0901'), phone('0902', { is_default: true })],
    [phone('0902', { is_default: true })],
    [phone('0902', { is_default: true })],
  ],
  [
    'names of the language are names like others',
    {},
    JSON.parse('{"__proto__":{"x":1}}'),
    { a: 1 },
    JSON.parse('{"a":1,"__proto__":{"x":1}}'),
  ],
]

/** As a form does it: rows get their keys when they are read or typed. */
function lay(stored: unknown, begun: unknown, typed: unknown, together?: Together) {
  const before = withRowKeys(begun)
  const after = withRowKeys(typeof typed === 'function' ? typed(before) : typed, before)
  return JSON.parse(JSON.stringify(layOver(withRowKeys(stored, before, after), before, after, together)))
}

test('a number goes with its unit, also within rows', () => {
  const repeat = (every: number, unit: string, rest = {}) => ({ rows: [{ every, unit, text: 'Hi', ...rest }] })
  const over = (stored: object, typed: object) => lay(stored, repeat(1, 'hours'), typed, [['every', 'unit']])
  expect(over(repeat(30, 'minutes'), repeat(2, 'hours'))).toEqual(repeat(2, 'hours'))
  expect(over(repeat(30, 'minutes'), repeat(1, 'hours', { text: 'Ho' }))).toEqual(repeat(30, 'minutes', { text: 'Ho' }))
})

test.each(CASES)('%s', (_, begun, typed, stored, laid) => {
  expect(lay(stored, begun, typed)).toEqual(laid)
})
