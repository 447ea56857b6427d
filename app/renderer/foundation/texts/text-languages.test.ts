import { expect, test } from 'vitest'
import { languageOf } from './text-languages'

test.each([
  ['Shop còn cà phê muối không ạ?', 'vi'],
  ['Nguyễn Thị Mai', 'vi'],
  ['Sửa', 'vi'],
  ['Ship cho em 2 ly cà phê sữa đá nhé', 'vi'],
  ['Còn hạt Robusta loại 1 không shop?', 'vi'],
  ['Where is my order?', 'en'],
  ['Our phở and bánh mì are sold out', undefined],
  ['Mr Trần from Đà Lạt has called again', undefined],
  // Texts that exist in both languages or in neither get no language of their own.
  ['Moved “Báo giá.pdf” into the folder', undefined],
  ['Café', undefined],
  ['Mai', undefined],
  ['12.500 ₫', undefined],
  ['#5f3ab0af', undefined],
  ['', undefined],
])('the language of "%s" is %s', (text, language) => {
  expect(languageOf(text)).toBe(language)
})
