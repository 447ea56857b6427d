import { expect, test } from 'vitest'
import { createTextFilter, isSameText } from './text-search'

const FROM_A_MAC = 'Thực đơn Tết'.normalize('NFD')

test.each<[typed: string, text: string, finds: boolean, isWhole: boolean]>([
  ['ca phe', 'Cà phê', true, true],
  ['CÀ PHÊ ', 'cà phê', true, true],
  ['cà phe', 'Cà phê', true, true],
  ['Cà phê', 'Ca phe', false, false],
  ['cá phê', 'Cà phê', false, false],
  // While the user is typing "phệ".
  ['phê', 'phệ', true, true],
  ['da lat', 'Đà Lạt', true, true],
  ['đa', 'Da bò', false, false],
  ['thực đơn', FROM_A_MAC, true, false],
  [FROM_A_MAC, 'Thực đơn Tết', true, true],
  // Both spellings of the tone are in use.
  ['Hoà', 'Nguyễn Hòa', true, false],
  ['thủy', 'Thuỷ', true, true],
  ['Thu Hà', 'Thu  Hà', true, true],
  ['Thu Hà', 'Thu\u202F\nHà ', true, true],
  ['Thu  Hà', 'Thu Hà', true, true],
  ['Lan\u200B', '\uFEFFL\u00ADan\u2060', true, true],
  ["Lan's", 'Lan’s', true, true],
  ['a.b*(c', 'A.B*(C', true, true],
  ['a.b', 'axb', false, false],
  ['Lan', 'Lan Anh', true, false],
  ['lan anh', 'Lan', false, false],
  ['', 'Lan', true, false],
  [' \u200B', 'Lan', true, false],
])('searching for %j in %j finds it: %s, matches the whole text: %s', (typed, text, finds, isWhole) => {
  expect(createTextFilter(typed)(undefined, text)).toBe(finds)
  expect(isSameText(typed, text)).toBe(isWhole)
})

test('a search text must be contained in one of the texts, not spread over several', () => {
  expect([
    createTextFilter('lan anh')('Lan', 'Anh'),
    createTextFilter('anh')('Lan', 'Anh'),
    createTextFilter('')(),
  ]).toEqual([false, true, true])
})
