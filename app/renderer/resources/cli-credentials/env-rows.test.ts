import { expect, test } from 'vitest'
import { type Env, type EnvRow, envOf, envSchema, envToSend, looksLikeSecretKey, newRow, rowsOf } from './env-rows'

const STORED: Env = { TOKEN: true, REGION: true }

/** Types into the rows one after another, as they show each time. */
function write(...edits: [row: number, changes: Partial<EnvRow>][]) {
  let rows: EnvRow[] = []
  let env = STORED
  for (const [index, changes] of edits) {
    const shown = rowsOf(env, rows, STORED)
    rows = shown[index]
      ? shown.map((row, place) => (place === index ? { ...row, ...changes } : row))
      : [...shown, { ...newRow(), ...changes }]
    env = envOf(rows, STORED)
  }
  const problems = envSchema.safeParse(env).error?.issues.map(({ path }) => path.join()) ?? []
  return { env, rows, sent: envToSend(env), problems }
}

test.each<[string, Parameters<typeof write>, Record<string, string>, string[]?]>([
  ['untouched rows keep every secret', [], { TOKEN: '', REGION: '' }],
  [
    'a value that is emptied again too',
    [
      [0, { value: 'x' }],
      [0, { value: '' }],
    ],
    { TOKEN: '', REGION: '' },
  ],
  ['no secret goes to a new name unseen', [[0, { name: 'KEY' }]], { KEY: '', REGION: '' }, ['KEY']],
  [
    'back under its name it is there',
    [
      [0, { name: 'KEY' }],
      [0, { name: ' TOKEN ' }],
    ],
    { TOKEN: '', REGION: '' },
  ],
  [
    'a value has blanks, a name none',
    [
      [2, { name: ' A ' }],
      [2, { value: ' x ' }],
    ],
    { TOKEN: '', REGION: '', A: ' x ' },
  ],
  ['a row without a name says nothing', [[2, { value: 'x' }]], { TOKEN: '', REGION: '' }],
  [
    'a longer name passes a shorter one by',
    [
      [2, { value: 'x' }],
      [2, { name: 'TOKEN' }],
      [2, { name: 'TOKEN_2' }],
    ],
    { TOKEN: '', REGION: '', TOKEN_2: 'x' },
  ],
  ['not every name will do', [[0, { name: '1A', value: 'x' }]], { '1A': 'x', REGION: '' }, ['1A']],
])('%s', (_name, edits, sent, wrong = []) => {
  const { problems, ...written } = write(...edits)
  expect(written.sent).toEqual(sent)
  expect(problems).toEqual(wrong)
})

test('rows follow what others have stored, and keep their place and what was written', () => {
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

test('hides what looks secret', () => {
  expect(['MONKEY_NAME', 'Api_Token', 'REGION'].map(looksLikeSecretKey)).toEqual([true, true, false])
})
