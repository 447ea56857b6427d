import { expect, test } from 'vitest'
import { arrivalsBetween } from './use-new-arrivals'

const rows = (ids: string) => ids.split('').map((id) => ({ id }))

test.each([
  ['', 'abc', '', 'the first rows'],
  ['bc', 'abc', '', 'an older page'],
  ['ab', 'abcd', 'cd', 'new messages'],
  ['abr', 'abcd', '', 'tool calls and an answer in place of their run'],
  ['ab', 'xy', '', 'other rows altogether'],
])('finds the new rows from "%s" to "%s": "%s" (%s)', (before, now, arrived) => {
  expect([...arrivalsBetween(rows(before), rows(now))].join('')).toBe(arrived)
})
