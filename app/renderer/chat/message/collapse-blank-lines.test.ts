import { expect, it } from 'vitest'
import { collapseBlankLines } from './collapse-blank-lines'

it.each([
  ['\n\n\none\n\n\n\ntwo\n\nthree\n\n\n\n', 'one\n\ntwo\n\nthree'],
  ['a\n\n\n```py\nx = 1\n\n\n\ny = 2\n```\n\n\nb', 'a\n\n```py\nx = 1\n\n\n\ny = 2\n```\n\nb'],
  ['~~~~\n\n\n~~~\n\n\n~~~~\n\n\nb', '~~~~\n\n\n~~~\n\n\n~~~~\n\nb'],
  ['- ```\n  a\n\n\n  b\n  ```\n\n\nc', '- ```\n  a\n\n\n  b\n  ```\n\nc'],
  ['say ```\n\n\nb', 'say ```\n\nb'],
  ['```code``` x\n\n\nb', '```code``` x\n\nb'],
  ['a\n\n\n    x\n\n\n    y\n\n\nb', 'a\n\n    x\n\n\n    y\n\nb'],
  ['```\nopen\n\n\nend', '```\nopen\n\n\nend'],
])('collapses blank lines, but not within code, in %j', (text, shown) => {
  expect(collapseBlankLines(text)).toBe(shown)
})
