import { expect, test } from 'vitest'
import { queryKeysInvalidatedBy } from './event-invalidations'

test.each([
  ['agent', { type: 'run.started' }, ['traces']],
  ['agent', { type: 'run.completed' }, ['sessions', 'traces', 'trace', 'usage']],
  ['agent', { type: 'run.failed' }, ['sessions', 'traces', 'trace', 'usage']],
  ['agent', { type: 'run.cancelled' }, ['sessions', 'traces', 'trace', 'usage']],
  ['agent', { type: 'chunk' }, []],
  ['agent', undefined, []],
  ['trace.updated', {}, ['traces']],
  ['trace.updated', { trace_ids: ['1', '2'] }, ['traces', 'trace 1', 'trace 2']],
  ['trace.status', { traceId: '1' }, ['traces', 'trace 1']],
  ['cron', {}, ['cron']],
  ['health', {}, ['agents']],
  ['skill.deps.checked', {}, ['skills']],
  ['skill.deps.complete', {}, ['skills']],
  ['skill.deps.installing', {}, ['skills']],
  ['skill.deps.installed', {}, ['skills']],
  ['chat', {}, []],
  [
    'customer_inbox.updated',
    { conversationId: '7', phase: 'aggregate' },
    ['customerInbox conversations', 'customerInbox unreadTotal'],
  ],
  ['customer_inbox.updated', { conversationId: '7', phase: 'transcript' }, ['customerInbox messages 7']],
  ['customer_inbox.updated', { conversationId: '7', phase: 'moved' }, ['customerInbox']],
  ['customer_inbox.updated', { conversationId: '', phase: 'aggregate' }, ['customerInbox']],
  ['customer_inbox.updated', 'gone', ['customerInbox']],
])('%s %j invalidates %j', (event, payload, keys) => {
  expect(queryKeysInvalidatedBy(event, payload).map((key) => key.join(' '))).toEqual(keys)
})
