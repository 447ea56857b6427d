import { describe, expect, test } from 'vitest'
import type { Agent } from '@/agents/agent'
import { switchToolGroups } from '@/agents/tool-permissions'
import { threeWayMerge } from '@/foundation/data/three-way-merge'
import {
  agentFormOf,
  agentFormSchema,
  centsToDollars,
  dollarsToCents,
  policyInForm,
  toAgentChanges,
} from './agent-form'

const STORED: Agent = { id: 'a', agent_key: 'linh', status: 'active' }

describe('budget', () => {
  test.each([
    [undefined, null],
    [0, 0],
    [10, 1000],
    [12.34, 1234],
    [12.345, 1235],
    // 1.005 * 100 is 100.49999999999999.
    [1.005, 100],
    [0.29, 29],
  ])('converts %s dollars to %s cents', (dollars, cents) => {
    expect(dollarsToCents(dollars)).toBe(cents)
  })

  test.each([
    [1000, 10],
    [1234, 12.34],
    [5, 0.05],
    // 0 means that nothing may be spent. It must not become "no limit".
    [0, 0],
    [null, undefined],
    [undefined, undefined],
  ])('shows %s cents as %s dollars', (cents, dollars) => {
    expect(centsToDollars(cents)).toBe(dollars)
  })

  test.each([
    [undefined, true],
    [0, true],
    [-0.01, false],
    [Number.NaN, false],
  ])('accepts a budget of %s: %s', (budget, valid) => {
    expect(agentFormSchema.safeParse({ ...agentFormOf(STORED), budget }).success).toBe(valid)
  })

  test.each([0, 1234, null])('sends a stored %s back unchanged if the field was not edited', (cents) => {
    const agent = { ...STORED, budget_monthly_cents: cents }
    expect(toAgentChanges(agentFormOf(agent), agent).budget_monthly_cents).toBe(cents)
  })
})

test('sends the stored values, but nothing that only the server sets', () => {
  const agent: Agent = {
    ...STORED,
    status: 'summoning',
    emoji: ' 🪷 ',
    frontmatter: '',
    subagents_config: {},
    tools_config: { allow: ['wait'], legacy: true } as Agent['tools_config'],
  }
  expect(toAgentChanges(agentFormOf(agent), agent)).toEqual({
    emoji: '🪷',
    display_name: '',
    frontmatter: null,
    is_default: false,
    budget_monthly_cents: null,
    memory_config: {},
    subagents_config: {},
    tools_config: { allow: ['wait'] },
  })
})

test('sends null or an empty object for sections that are switched off', () => {
  const form = { ...agentFormOf(STORED), status: 'inactive' }
  expect(form).toMatchObject({ subagents: null, tools: null })
  const sent = { status: 'inactive', subagents_config: null }
  expect(toAgentChanges(form, { ...STORED, tools_config: { allow: ['wait'] } })).toMatchObject({
    ...sent,
    tools_config: {},
  })
  // Without a stored policy, none is created.
  expect(toAgentChanges(form, STORED)).toMatchObject(sent)
  expect(toAgentChanges(form, STORED)).not.toHaveProperty('tools_config')
  expect(agentFormOf({ ...STORED, tools_config: {} }).tools).toEqual({ deny: [], alsoAllow: [] })
})

test('keeps a tool denied by another user when the last of the other tools is allowed again', () => {
  const denying = (...deny: string[]) => agentFormOf({ ...STORED, tools_config: { deny } })
  const allowed = {
    ...denying('cron'),
    tools: policyInForm(switchToolGroups({ deny: ['cron'] }, ['automation'], true)),
  }
  const merged = threeWayMerge(denying('cron', 'exec'), denying('cron'), allowed)
  expect(toAgentChanges(merged, { ...STORED, tools_config: {} }).tools_config).toMatchObject({ deny: ['exec'] })
})
