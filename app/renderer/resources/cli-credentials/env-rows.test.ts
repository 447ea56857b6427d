import { expect, test } from 'vitest'
import { type Env, type EnvRow, envOf, envSchema, envToSend, looksLikeSecretKey, newRow, rowsOf } from './env-rows'

const STORED: Env = { TOKEN: true, REGION: true }

/** Types into the rows one after the other. After each edit the rows are computed anew, as on screen. */
function write(...edits: [row: number, changes: Partial<EnvRow>][]) {
  let rows: EnvRow[] = []
  let env = STORED
  for (const [index, changes] of edits) {
    const shown = rowsOf(env, rows, STORED)
    rows = shown[index]
      ? shown.map((row, position) => (position === index ? { ...row, ...changes } : row))
      : [...shown, { ...newRow(), ...changes }]
    env = envOf(rows, STORED)
  }
  const errors = envSchema.safeParse(env).error?.issues.map(({ path }) => path.join()) ?? []
  return { env, rows, sent: envToSend(env), errors }
}

test.each<[string, Parameters<typeof write>, Record<string, string>, string[]?]>([
  ['untouched rows keep their secrets', [], { TOKEN: '', REGION: '' }],
  [
    'a value that is typed and cleared again keeps the secret',
    [
      [0, { value: 'x' }],
      [0, { value: '' }],
    ],
    { TOKEN: '', REGION: '' },
  ],
  ['a renamed variable needs a new value', [[0, { name: 'KEY' }]], { KEY: '', REGION: '' }, ['KEY']],
  [
    'renaming a variable back restores its secret',
    [
      [0, { name: 'KEY' }],
      [0, { name: ' TOKEN ' }],
    ],
    { TOKEN: '', REGION: '' },
  ],
  [
    'names are trimmed, but values are not',
    [
      [2, { name: ' A ' }],
      [2, { value: ' x ' }],
    ],
    { TOKEN: '', REGION: '', A: ' x ' },
  ],
  ['a row without a name is ignored', [[2, { value: 'x' }]], { TOKEN: '', REGION: '' }],
  [
    'typing a longer name leaves the variable with the shorter name unchanged',
    [
      [2, { value: 'x' }],
      [2, { name: 'TOKEN' }],
      [2, { name: 'TOKEN_2' }],
    ],
    { TOKEN: '', REGION: '', TOKEN_2: 'x' },
  ],
  ['an invalid name is an error', [[0, { name: '1A', value: 'x' }]], { '1A': 'x', REGION: '' }, ['1A']],
])('%s', (_name, edits, sent, wrong = []) => {
  const { errors, ...written } = write(...edits)
  expect(written.sent).toEqual(sent)
  expect(errors).toEqual(wrong)
})

test('rows adopt the changes of other users, but keep their order and unsaved input', () => {
  const { rows } = write([2, { value: 'typed' }], [0, { name: 'KEY', value: 'new' }])
  const nameless = Object.keys(envOf(rows, STORED)).at(-1) ?? ''
  const now: Env = { TOKEN: true, KEY: true, [nameless]: 'typed' }
  const shown = rowsOf(now, rows, { TOKEN: true, KEY: true })
  expect(shown.map(({ name, value }) => [name, value])).toEqual([
    ['KEY', true],
    ['', 'typed'],
    ['TOKEN', true],
  ])
  expect(shown[0]?.id).toBe(rows[0]?.id)
  expect(new Set(shown.map(({ id }) => id)).size).toBe(3)
})

test('recognizes secrets by the name of a variable', () => {
  expect(['MONKEY_NAME', 'Api_Token', 'REGION'].map(looksLikeSecretKey)).toEqual([true, true, false])
})
