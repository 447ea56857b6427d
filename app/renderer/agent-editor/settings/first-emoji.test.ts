import { expect, test } from 'vitest'
import { pickFirstEmoji } from './first-emoji'

test.each([
  ['a👍🏽b', '👍'],
  ['🇻🇳', '🇻'],
  ['\u2764\uFE0F', '\u2764'],
  ['👨‍👩‍👧', '👨‍👩‍👧'],
  ['🪷🎧', '🪷'],
  // An emoji is preferred to a symbol before it.
  ['\u2764🎧', '🎧'],
  ['Linh 7', ''],
  ['', ''],
])('keeps the first emoji of "%s"', (text, emoji) => {
  expect(pickFirstEmoji(text)).toBe(emoji)
})
