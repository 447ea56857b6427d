import { expect, test } from 'vitest'
import {
  type EnvRow,
  envOf,
  envToSend,
  isEnvName,
  lacksValue,
  looksLikeSecretKey,
  rowsFor,
  storedRows,
} from './env-rows'

const rows = (...pairs: [string, string][]): EnvRow[] =>
  pairs.map(([name, value], id) => ({ id: `${id}`, name, value }))

test('reads rows as variables', () => {
  expect(envOf(rows([' A ', ' x '], ['', 'lost'], ['B', '1'], ['B', '2']))).toEqual({ A: ' x ', B: '2' })
  expect(['A_1', '_a', '1A', 'A-B', ''].map(isEnvName)).toEqual([true, true, false, false, false])
})

test('a stored value stays under its name only', () => {
  const [row] = storedRows({ TOKEN: '' }) as [EnvRow]
  const edits = [{}, { name: ' TOKEN ' }, { name: 'KEY' }, { name: 'KEY', value: 'new' }, { name: '' }]
  expect(edits.map((edit) => lacksValue({ ...row, ...edit }))).toEqual([false, false, true, false, false])
})

test.each([
  ['untouched rows keep every secret', { A: '', B: '' }, ['A', 'B'], { A: '', B: '' }],
  ['the last one was taken away', {}, ['A'], {}],
  ['there never was one', {}, [], undefined],
  ['the stored names are unknown', {}, undefined, undefined],
])('%s', (_name, env, stored, sent) => {
  expect(envToSend(env, stored)).toEqual(sent)
})

test('what was typed goes along to another person, and what was shown of the former one stays behind', () => {
  const [token, region, ...others] = storedRows({ TOKEN: '', REGION: '', SHIFT: '' })
  const written = [{ ...token, value: 'typed' }, region, ...others, ...rows(['NEW', ''], ['', ''])] as EnvRow[]
  expect(envOf(rowsFor({}, written))).toEqual({ TOKEN: 'typed', NEW: '' })
  const next = rowsFor({ TOKEN: '', SHIFT: '' }, written)
  expect(next.map(({ name, value, isStored }) => [name, value, !!isStored])).toEqual([
    ['SHIFT', '', true],
    ['TOKEN', 'typed', false],
    ['NEW', '', false],
  ])
})

test('hides what looks secret', () => {
  expect(['MONKEY_NAME', 'Api_Token', 'REGION'].map(looksLikeSecretKey)).toEqual([true, true, false])
})
