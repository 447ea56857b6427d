import { expect, test } from 'vitest'
import { summarizeTraceErrors } from './list/summarize-trace-errors'
import type { TraceError } from './trace'
import { classifyTraceSource } from './trace-source'
import { durationOf, failureExcerpt, replaceMediaTags } from './trace-texts'

test.each([
  ['agent:a:ws:direct:k3v9', { type: 'ws' }],
  ['agent:a:cron:job:group:7', { type: 'cron' }],
  ['agent:a:guild:group:-100:topic:42', { type: 'group', topic: '42' }],
  ['agent:a:guild:direct:7:topic:new', { type: 'direct' }],
  ['agent:a:guild:group:-100', { type: 'group' }],
  ['agent:a:heartbeat', { type: 'unknown' }],
  [undefined, { type: 'unknown' }],
])('a run with the session key %s has the source %j', (key, source) => {
  expect(classifyTraceSource(key)).toEqual(source)
})

test('replaces media tags, but not similar text', () => {
  expect(replaceMediaTags('<media:image> and <media:file> but <media:>')).toBe('[media] and [media] but <media:>')
  expect(replaceMediaTags(undefined)).toBeUndefined()
  expect(failureExcerpt({ id: '1', error: '', output_preview: 'no <media:image>', input_preview: 'x' })).toBe(
    'no [media]',
  )
})

test('calculates the duration from start and end if the server sent none', () => {
  const times = { start_time: '2025-03-04T08:00:00Z', created_at: '', id: '' }
  expect(durationOf({ ...times, duration_ms: 0, end_time: '2025-03-04T08:00:01.500Z' })).toBe('1.5s')
  expect(durationOf(times)).toBe('—')
})

test('finds the tool with the most errors on a page, and the first of several', () => {
  const failed = (tool_name: string | undefined, created_at: string): TraceError => ({
    id: created_at,
    trace_id: '',
    tool_name,
    created_at,
  })
  const page = [failed('read', '2'), failed('write', '5'), failed('write', '1'), failed('read', '3'), failed('', '4')]
  expect(summarizeTraceErrors(page)).toEqual({ topTool: 'read', topToolCount: 2, latestAt: '5' })
  expect(summarizeTraceErrors([])).toEqual({ topTool: '', topToolCount: 0, latestAt: undefined })
})
