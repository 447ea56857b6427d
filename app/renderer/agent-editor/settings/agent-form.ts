import { z } from 'zod'
import type { Agent, MemoryConfig, OtherConfig, SubagentsConfig, ToolsConfig } from '@/agents/agent'
import { normalizeCustomInstructions } from '@/agents/custom-instructions'
import { isEqual } from '@/foundation/data/is-equal'
import { refuseUnreadable } from '@/foundation/form/readable'
import { translator } from '@/foundation/texts/translator'

/** What the editor's first tab shows of an agent and saves with its one button. */
export interface AgentForm {
  instructions: string
  emoji: string
  displayName: string
  frontmatter: string
  status: string
  isDefault: boolean
  /** In US dollars; none is no limit. */
  budget: number | undefined
  memory: MemoryConfig
  /** Null while the section is switched off; so are the tools. */
  subagents: SubagentsConfig | null
  tools: ToolsConfig | null
  /** Skills, by their slugs. */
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

/** The request that saves a form over the agent as it is `stored`. */
export function toAgentChanges(form: AgentForm, stored: Agent): Partial<Agent> {
  return {
    emoji: form.emoji.trim(),
    display_name: form.displayName,
    frontmatter: form.frontmatter || null,
    // The others are the server's to set, and may have moved on since this one was loaded.
    ...((form.status === 'active' || form.status === 'inactive') && { status: form.status }),
    is_default: form.isDefault,
    budget_monthly_cents: dollarsToCents(form.budget),
    memory_config: form.memory,
    subagents_config: form.subagents,
    // An empty policy lets the agent use every tool. One that has none keeps the system's.
    ...((form.tools || stored.tools_config) && { tools_config: form.tools ? policyOf(form.tools) : {} }),
    ...instructionChanges(form, stored),
    ...pinnedChanges(form, stored),
  }
}

/** Only admins may send them, so they go along when somebody has changed them. */
export function instructionChanges({ instructions }: AgentForm, { custom_instructions }: Agent): Partial<Agent> {
  const text = normalizeCustomInstructions(instructions)
  return text === normalizeCustomInstructions(custom_instructions ?? '') ? {} : { custom_instructions: text }
}

/** Everything else in the record travels back unchanged. */
export function pinnedChanges({ pinned }: AgentForm, { other_config }: Agent): Partial<Agent> {
  const { pinned_skills = [], ...rest }: OtherConfig = other_config ?? {}
  if (isEqual(pinned, pinned_skills)) return {}
  return { other_config: pinned.length > 0 ? { ...rest, pinned_skills: pinned } : rest }
}

export const agentFormSchema = z
  .custom<AgentForm>()
  .superRefine(refuseUnreadable)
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
 * Its lists are there also while they are empty, so that a save goes by their entries: what somebody else has denied
 * meanwhile stays so. Not `allow`, without which every tool may be used.
 */
export function policyInForm({ deny = [], alsoAllow = [], ...policy }: ToolsConfig): ToolsConfig {
  return { ...policy, deny, alsoAllow }
}

/** What else a stored policy may carry isn't written from here. */
function policyOf({ profile, allow, deny, alsoAllow, byProvider, toolCallPrefix }: ToolsConfig): ToolsConfig {
  return { profile, allow, deny: unlessEmpty(deny), alsoAllow: unlessEmpty(alsoAllow), byProvider, toolCallPrefix }
}

function unlessEmpty(list: string[] | undefined) {
  return list?.length ? list : undefined
}
