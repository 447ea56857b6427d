import { expect, test } from 'vitest'
import { staleFamilies } from './stale-families'

test.each([
  ['agent', { type: 'run.started' }, ['traces']],
  ['agent', { type: 'run.completed' }, ['sessions', 'traces', 'usage']],
  ['agent', { type: 'run.failed' }, ['sessions', 'traces', 'usage']],
  ['agent', { type: 'run.cancelled' }, ['sessions', 'traces', 'usage']],
  ['agent', { type: 'chunk' }, []],
  ['agent', undefined, []],
  ['trace.updated', {}, ['traces']],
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
])('%s %j makes %j old', (event, payload, keys) => {
  expect(staleFamilies(event, payload).map((key) => key.join(' '))).toEqual(keys)
})
