import { z } from 'zod'
import { isValidSlug } from '@/foundation/format/slugs'
import { translator } from '@/foundation/texts/translator'
import type { AgentPurpose, CreateAgentRequest, ToolsConfig } from '../agent'
import { normalizeCustomInstructions } from '../custom-instructions'
import { applyToolPreset } from '../tool-permissions'
import type { RolePreset } from './role-presets'

export interface CreateAgentForm {
  emoji: string
  displayName: string
  agentKey: string
  /** A key that somebody typed no longer follows the name. */
  keyTyped: boolean
  purpose: AgentPurpose
  tools: ToolsConfig
  /** The role that filled the form, if any did. */
  role: RolePreset | undefined
  description: string
  customInstructions: string
}

export const EMPTY_FORM: CreateAgentForm = {
  emoji: '',
  displayName: '',
  agentKey: '',
  keyTyped: false,
  purpose: 'customer_service',
  tools: applyToolPreset('cskh'),
  role: undefined,
  description: '',
  customInstructions: '',
}

export const createAgentSchema = z.object({
  emoji: z.string(),
  displayName: z.string().refine((name) => name.trim() !== '', { error: message('required') }),
  agentKey: z
    .string()
    .min(1, { error: message('required'), abort: true })
    .refine(isValidSlug, { error: message('keyFormat') }),
  keyTyped: z.boolean(),
  purpose: z.enum(['customer_service', 'internal']),
  tools: z.custom<ToolsConfig>(),
  role: z.custom<RolePreset | undefined>(),
  description: z.string(),
  customInstructions: z.string(),
})

/** Looked up when the rule fails, in the language of that moment. */
function message(key: 'required' | 'keyFormat') {
  return () => translator.t(`agents:create.${key}`)
}

/** What a role fills in: what is empty or came from the role before it, so nothing that somebody has typed. */
export function valuesOfRole(role: RolePreset, { role: former, ...now }: CreateAgentForm): Partial<CreateAgentForm> {
  const isFree = (text: string, filled: string | undefined) => !text.trim() || text === filled
  return {
    role,
    ...(isFree(now.emoji, former?.emoji) && { emoji: role.emoji }),
    ...(isFree(now.displayName, former?.displayName) && {
      displayName: role.displayName,
      agentKey: role.id.toLowerCase().replace(/[^a-z0-9-]/g, '-'),
      keyTyped: false,
    }),
    ...(isFree(now.customInstructions, former?.prompt) && { customInstructions: role.prompt }),
    ...(isFree(now.description, former?.summary) && { description: role.summary }),
  }
}

/** The first two characters as a reader counts them: an emoji made of several code points is one. */
export function firstTwoCharacters(text: string): string {
  const characters = [...new Intl.Segmenter().segment(text)].map(({ segment }) => segment)
  return characters.slice(0, 2).join('')
}

export function toCreateRequest(form: CreateAgentForm): CreateAgentRequest {
  return {
    agent_key: form.agentKey,
    display_name: form.displayName,
    agent_type: 'predefined',
    emoji: form.emoji.trim() || null,
    agent_description: form.description.trim() || null,
    custom_instructions: normalizeCustomInstructions(form.customInstructions),
    tools_config: form.tools,
    purpose: form.purpose,
    other_config: { purpose: form.purpose },
  }
}
