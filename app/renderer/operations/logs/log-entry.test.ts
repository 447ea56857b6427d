import { expect, test } from 'vitest'
import { type LogEntry, type LogLevel, passesFilter } from './log-entry'

const entry: LogEntry = {
  timestamp: 0,
  level: 'info',
  source: 'Gateway',
  message: 'run started',
  attrs: { agent: 'Lotus-Care', ms: 40, usage: { input: 12 } },
}

test.each<[Partial<LogEntry>, LogLevel, string, boolean]>([
  [{}, 'info', '', true],
  [{}, 'warn', '', false],
  [{ level: 'error' }, 'warn', '', true],
  // An unknown level could be severe, so it is never hidden.
  [{ level: undefined }, 'error', '', true],
  [{ level: 'fatal' }, 'error', '', true],
  [{}, 'debug', 'gateway LOTUS', true],
  [{}, 'debug', '"input":12', true],
  [{}, 'debug', 'agent', false],
  // Before typing a second word, the text ends with a space.
  [{}, 'debug', 'started ', true],
  [{ attrs: null, source: undefined }, 'debug', 'lotus', false],
])('%j for level %s and text "%s" is shown: %s', (changes, lowest, text, expected) => {
  expect(passesFilter({ ...entry, ...changes }, lowest, text)).toBe(expected)
})
