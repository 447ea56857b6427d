import { expect, test } from 'vitest'
import { measureDescriptionLength } from './description-length'

test.each([
  [undefined, 0],
  [' \n\t', 0],
  [` \u0085${'a'.repeat(5000)}\u3000\n`, 5000],
  ['☕️ a', 4],
  ['👍', 1],
  // One letter with two combining accents.
  ['e\u0302\u0301', 1],
  ['ﬁ', 2],
])('%j has %i characters', (text, length) => {
  expect(measureDescriptionLength(text)).toBe(length)
})
