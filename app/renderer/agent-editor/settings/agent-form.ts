import { z } from 'zod'
import type { Agent, MemoryConfig, OtherConfig, SubagentsConfig, ToolsConfig } from '@/agents/agent'
import { normalizeCustomInstructions } from '@/agents/custom-instructions'
import { isEqual } from '@/foundation/data/is-equal'
import { rejectNaN } from '@/foundation/form/invalid-input'
import { translator } from '@/foundation/texts/translator'

/** The values on the editor's first tab, which one button saves together. */
export interface AgentForm {
  instructions: string
  emoji: string
  displayName: string
  frontmatter: string
  status: string
  isDefault: boolean
  /** In US dollars; undefined means no limit. */
  budget: number | undefined
  memory: MemoryConfig
  /** Null if the section is switched off. The same applies to `tools`. */
  subagents: SubagentsConfig | null
  tools: ToolsConfig | null
  /** The slugs of the pinned skills. */
  pinned: string[]
}

export function agentFormOf(agent: Agent): AgentForm {
  return {
    instructions: agent.custom_instructions ?? '',
    emoji: agent.emoji ?? '',
    displayName: agent.display_name ?? '',
    frontmatter: agent.frontmatter ?? '',
    status: agent.status,
    isDefault: agent.is_default ?? false,
    budget: centsToDollars(agent.budget_monthly_cents),
    memory: agent.memory_config ?? {},
    subagents: agent.subagents_config ?? null,
    tools: agent.tools_config ? policyInForm(agent.tools_config) : null,
    pinned: agent.other_config?.pinned_skills ?? [],
  }
}

/** The fields to save. `stored` is the latest version of the agent. */
export function toAgentChanges(form: AgentForm, stored: Agent): Partial<Agent> {
  return {
    emoji: form.emoji.trim(),
    display_name: form.displayName,
    frontmatter: form.frontmatter || null,
    // Only the server sets the other statuses, and it may have changed this one since it was loaded.
    ...((form.status === 'active' || form.status === 'inactive') && { status: form.status }),
    is_default: form.isDefault,
    budget_monthly_cents: dollarsToCents(form.budget),
    memory_config: form.memory,
    subagents_config: form.subagents,
    // An empty policy allows every tool. An agent without a policy uses that of the system.
    ...((form.tools || stored.tools_config) && { tools_config: form.tools ? policyOf(form.tools) : {} }),
    ...instructionChanges(form, stored),
    ...pinnedChanges(form, stored),
  }
}

/** Only sent if they were edited, because the server only accepts them from admins. */
export function instructionChanges({ instructions }: AgentForm, { custom_instructions }: Agent): Partial<Agent> {
  const text = normalizeCustomInstructions(instructions)
  return text === normalizeCustomInstructions(custom_instructions ?? '') ? {} : { custom_instructions: text }
}

/** The other fields of `other_config` are sent back unchanged. */
export function pinnedChanges({ pinned }: AgentForm, { other_config }: Agent): Partial<Agent> {
  const { pinned_skills = [], ...rest }: OtherConfig = other_config ?? {}
  if (isEqual(pinned, pinned_skills)) return {}
  return { other_config: pinned.length > 0 ? { ...rest, pinned_skills: pinned } : rest }
}

export const agentFormSchema = z
  .custom<AgentForm>()
  .superRefine(rejectNaN)
  .refine(({ budget }) => budget === undefined || budget >= 0, {
    path: ['budget'],
    error: () => translator.t('agents:detail.model.budgetInvalid'),
  })

export function centsToDollars(cents: number | null | undefined): number | undefined {
  return cents === null || cents === undefined ? undefined : cents / 100
}

export function dollarsToCents(dollars: number | undefined): number | null {
  return dollars === undefined ? null : Math.round(dollars * 100)
}

/**
 * Adds empty lists for `deny` and `alsoAllow`, so that a merge compares their entries. Otherwise it could allow a tool
 * that another user has just denied. `allow` gets no empty list: without it, every tool is allowed.
 */
export function policyInForm({ deny = [], alsoAllow = [], ...policy }: ToolsConfig): ToolsConfig {
  return { ...policy, deny, alsoAllow }
}

/** Only sends the fields that this form knows. */
function policyOf({ profile, allow, deny, alsoAllow, byProvider, toolCallPrefix }: ToolsConfig): ToolsConfig {
  return { profile, allow, deny: unlessEmpty(deny), alsoAllow: unlessEmpty(alsoAllow), byProvider, toolCallPrefix }
}

function unlessEmpty(list: string[] | undefined) {
  return list?.length ? list : undefined
}
