import { expect, it } from 'vitest'
import {
  countCustomInstructionChars,
  customInstructionsWithinLimit,
  normalizeCustomInstructions,
} from './custom-instructions'

it.each([
  ['Windows line breaks', 'a\r\nb', 'a\nb', 3],
  ['lone carriage returns', 'a\rb\r\rc', 'a\nb\n\nc', 6],
  ['surrounding white space, which is counted but not stored', ' \r\n a b \n', 'a b', 8],
  ['emoji beyond the basic plane', '🪷🪷', '🪷🪷', 2],
])('stores and counts %s', (_, typed, stored, count) => {
  expect(normalizeCustomInstructions(typed)).toBe(stored)
  expect(countCustomInstructionChars(typed)).toBe(count)
})

it.each([
  ['20,000 letters', 'a'.repeat(20_000), true],
  ['20,001 letters', 'a'.repeat(20_001), false],
  ['20,000 emoji', '🪷'.repeat(20_000), true],
  ['20,000 letters among blanks', `\n${'a'.repeat(20_000)}  `, true],
  ['10,001 lines, whose line breaks count as one character', 'a\r\n'.repeat(10_001), false],
  ['10,000 lines, whose last line break is not stored', 'a\r\n'.repeat(10_000), true],
])('checks whether %s are within the limit', (_, text, fits) => {
  expect(customInstructionsWithinLimit(text)).toBe(fits)
})
