import { describe, expect, it } from 'vitest'
import { buildCodexPoolMembership, parseCodexPoolSettings } from './codex-pools'
import type { Provider } from './use-providers'

describe('pool settings', () => {
  it.each([
    ['no settings', undefined, undefined],
    ['an invalid pool', { codex_pool: 'round_robin' }, undefined],
    ['a round-robin pool without further members', { codex_pool: { strategy: 'round_robin' } }, ['round_robin']],
    [
      'a priority order without further members',
      { codex_pool: { strategy: 'priority_order', extra_provider_names: [] } },
      undefined,
    ],
    [
      'an unknown strategy and duplicate names',
      { codex_pool: { strategy: 'ROUND_ROBIN', extra_provider_names: [' b ', 'b', 7, '', 'a'] } },
      ['priority_order', 'b', 'a'],
    ],
  ])('parses %s', (_, settings, expected) => {
    const pool = parseCodexPoolSettings(settings)
    expect(pool && [pool.strategy, ...pool.extraProviderNames]).toEqual(expected)
  })
})

it('finds the members of all pools and ignores other providers', () => {
  const { membersByOwner, ownerByMember } = buildCodexPoolMembership([
    account('a', ['b', 'gateway', 'nobody']),
    account('b'),
    { ...account('c', ['d', 'b']), enabled: false },
    account('d', ['a']),
    { ...account('gateway', ['a']), provider_type: 'gateway' },
  ])
  expect([...membersByOwner]).toEqual([
    ['a', ['b']],
    ['c', ['d', 'b']],
    ['d', ['a']],
  ])
  expect([...ownerByMember]).toEqual([
    ['b', 'a'],
    ['d', 'c'],
    ['a', 'd'],
  ])
})

function account(name: string, members: string[] = []): Provider {
  const settings = { codex_pool: { strategy: 'priority_order', extra_provider_names: members } }
  return { id: `id-${name}`, name, display_name: '', provider_type: 'chatgpt_oauth', enabled: true, settings }
}
