import { describe, expect, test } from 'vitest'
import type { Agent } from '@/agents/agent'
import { switchToolGroups } from '@/agents/tool-permissions'
import { layOver } from '@/foundation/data/lay-over'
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
  ])('%s dollars are %s cents', (dollars, cents) => {
    expect(dollarsToCents(dollars)).toBe(cents)
  })

  test.each([
    [1000, 10],
    [1234, 12.34],
    [5, 0.05],
    // Nothing may be spent, which is not the same as no limit.
    [0, 0],
    [null, undefined],
    [undefined, undefined],
  ])('%s cents show as %s', (cents, dollars) => {
    expect(centsToDollars(cents)).toBe(dollars)
  })

  test.each([
    [undefined, true],
    [0, true],
    [-0.01, false],
    [Number.NaN, false],
  ])('%s may be saved: %s', (budget, valid) => {
    expect(agentFormSchema.safeParse({ ...agentFormOf(STORED), budget }).success).toBe(valid)
  })

  test.each([0, 1234, null])('a stored %s goes back as it is while nobody touches the field', (cents) => {
    const agent = { ...STORED, budget_monthly_cents: cents }
    expect(toAgentChanges(agentFormOf(agent), agent).budget_monthly_cents).toBe(cents)
  })
})

test('sends what the record had, and nothing that is the server’s alone', () => {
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

test('tells sections that are off by null and by an empty record', () => {
  const form = { ...agentFormOf(STORED), status: 'inactive' }
  expect(form).toMatchObject({ subagents: null, tools: null })
  const sent = { status: 'inactive', subagents_config: null }
  expect(toAgentChanges(form, { ...STORED, tools_config: { allow: ['wait'] } })).toMatchObject({
    ...sent,
    tools_config: {},
  })
  // Where there is no policy, none is made.
  expect(toAgentChanges(form, STORED)).toMatchObject(sent)
  expect(toAgentChanges(form, STORED)).not.toHaveProperty('tools_config')
  expect(agentFormOf({ ...STORED, tools_config: {} }).tools).toEqual({ deny: [], alsoAllow: [] })
})

test('a tool that somebody else denies stays denied when the last of the others is allowed again', () => {
  const denying = (...deny: string[]) => agentFormOf({ ...STORED, tools_config: { deny } })
  const allowed = {
    ...denying('cron'),
    tools: policyInForm(switchToolGroups({ deny: ['cron'] }, ['automation'], true)),
  }
  const laid = layOver(denying('cron', 'exec'), denying('cron'), allowed)
  expect(toAgentChanges(laid, { ...STORED, tools_config: {} }).tools_config).toMatchObject({ deny: ['exec'] })
})
