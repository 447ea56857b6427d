import { expect, test } from 'vitest'
import { cleanPastedList } from './clean-pasted-list'
import { cleanPastedSecret, cleanPastedText } from './clean-pasted-text'

test.each([
  [' lan@example.com\n', 'lan@example.com'],
  ['\u202A0912\u00A0345\u00A0678\u202C', '0912 345 678'],
  ['\uFEFF1234:AAH\u200B-\uFEFFx\r\n', '1234:AAH-x'],
  ['Thực đơn'.normalize('NFD'), 'Thực đơn'],
  ['Cà phê\r\nsữa', 'Cà phê sữa'],
  ['👩‍💻 Lan', '👩‍💻 Lan'],
  [' \u200B\n', ''],
])('pastes %j as %j', (copied, text) => {
  expect(cleanPastedText(copied)).toBe(text)
})

test('keeps whitespace next to other words', () => {
  expect(cleanPastedText(' Thị ', { before: 'Nguyễn', after: 'Lan' })).toBe(' Thị ')
  expect(cleanPastedText(' Thị ', { before: 'Nguyễn', after: '' })).toBe(' Thị')
})

test.each([
  [' Bearer \u200B\r\n', ' Bearer '],
  ['\n\uFEFFsk-1\u00A02\n\n', 'sk-1 2'],
])('pastes %j as the secret %j', (copied, text) => {
  expect(cleanPastedSecret(copied)).toBe(text)
})

test.each([
  ['84901\r\n84902\r\n84903\r\n', '', '', '84901, 84902, 84903'],
  ['84901\t84902;\u200B84903', '', '', '84901, 84902, 84903'],
  ['a, b', '', '', 'a, b'],
  [' a\n', 'x', '', 'a'],
  ['c\nd', 'a, b', '', ', c, d'],
  ['c\nd', 'a, b, ', 'e', 'c, d, '],
  ['\n\n', 'a', 'b', ''],
])('pasting %j between %j and %j inserts %j into a list', (copied, before, after, text) => {
  expect(cleanPastedList(copied, { before, after })).toBe(text)
})
