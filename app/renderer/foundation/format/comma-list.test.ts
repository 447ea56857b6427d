import { expect, test } from 'vitest'
import { splitCommaList } from './comma-list'

test.each([
  ['a, b,, c ,a', [], ['a', 'b', 'c']],
  [' , ', ['x'], []],
  ['Beans, Milk, cream, Sugar', ['Beans', 'Milk, cream'], ['Beans', 'Milk, cream', 'Sugar']],
  ['Milk, creamer', ['Milk, cream'], ['Milk', 'creamer']],
  ['a,b', ['a,b'], ['a,b']],
])('splitCommaList(%j, %j) returns %j', (text, known, entries) => {
  expect(splitCommaList(text, known)).toEqual(entries)
})
