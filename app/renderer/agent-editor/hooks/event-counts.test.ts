import { expect, test } from 'vitest'
import { countByEvent } from './event-counts'

test('counts the events, most frequent first, with ties in the order of the list', () => {
  const events = ['stop', 'pre_tool_use', 'session_start', 'pre_tool_use', 'session_start', 'post_tool_use'] as const
  expect(countByEvent(events.map((event) => ({ event })))).toEqual([
    ['pre_tool_use', 2],
    ['session_start', 2],
    ['stop', 1],
    ['post_tool_use', 1],
  ])
})
