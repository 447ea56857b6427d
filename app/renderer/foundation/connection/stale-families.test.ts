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
])('%s %j makes %j old', (event, payload, families) => {
  expect(staleFamilies(event, payload).flat()).toEqual(families)
})
