import { expect, test } from 'vitest'
import { layOver } from './config-values'

test('a change of the configuration leaves alone what others changed of it meanwhile', () => {
  const before = { dm_policy: 'open', allow_from: ['1'], groups: { a: { on: true }, b: { on: true } }, proxy: 'p' }
  const latest = {
    dm_policy: 'open',
    allow_from: ['1', '2'],
    groups: { a: { on: true }, b: { on: false } },
    proxy: 'p',
  }
  const after = { dm_policy: 'closed', allow_from: ['1'], groups: { a: { on: false }, b: { on: true } } }
  expect(layOver(latest, before, after)).toEqual({
    dm_policy: 'closed',
    allow_from: ['1', '2'],
    groups: { a: { on: false }, b: { on: false } },
  })
})
