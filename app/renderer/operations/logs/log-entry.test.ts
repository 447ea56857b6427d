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
  // Nobody can say how severe these are.
  [{ level: undefined }, 'error', '', true],
  [{ level: 'fatal' }, 'error', '', true],
  [{}, 'debug', 'gateway LOTUS', true],
  [{}, 'debug', '"input":12', true],
  [{}, 'debug', 'agent', false],
  // A blank may stand between what is looked for.
  [{}, 'debug', 'started ', true],
  [{ attrs: null, source: undefined }, 'debug', 'lotus', false],
])('%j from %s on with "%s": %s', (changes, lowest, text, expected) => {
  expect(passesFilter({ ...entry, ...changes }, lowest, text)).toBe(expected)
})
