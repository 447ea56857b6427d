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
  /** Whether the user has typed the key. It then no longer follows the name. */
  keyTyped: boolean
  purpose: AgentPurpose
  tools: ToolsConfig
  /** The role preset that was selected last. */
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

/** Translates the message when the error occurs, in the language of that moment. */
function message(key: 'required' | 'keyFormat') {
  return () => translator.t(`agents:create.${key}`)
}

/**
 * The fields that a role preset fills in: those that are empty or unchanged since the previous preset. The user's own
 * input is kept.
 */
export function valuesOfRole(role: RolePreset, { role: previous, ...now }: CreateAgentForm): Partial<CreateAgentForm> {
  const isReplaceable = (text: string, filled: string | undefined) => !text.trim() || text === filled
  return {
    role,
    ...(isReplaceable(now.emoji, previous?.emoji) && { emoji: role.emoji }),
    ...(isReplaceable(now.displayName, previous?.displayName) && {
      displayName: role.displayName,
      agentKey: role.id.toLowerCase().replace(/[^a-z0-9-]/g, '-'),
      keyTyped: false,
    }),
    ...(isReplaceable(now.customInstructions, previous?.prompt) && { customInstructions: role.prompt }),
    ...(isReplaceable(now.description, previous?.summary) && { description: role.summary }),
  }
}

/** The first two characters. An emoji of several code points counts as one. */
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
