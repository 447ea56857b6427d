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
  role: string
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
  role: '',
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
  role: z.string(),
  description: z.string(),
  customInstructions: z.string(),
})

/** Looked up when the rule fails, in the language of that moment. */
function message(key: 'required' | 'keyFormat') {
  return () => translator.t(`agents:create.${key}`)
}

/** What a role fills in. Purpose and tool permissions stay as they were chosen. */
export function valuesOfPreset(preset: RolePreset): Partial<CreateAgentForm> {
  return {
    emoji: preset.emoji,
    displayName: preset.displayName,
    agentKey: preset.id.toLowerCase().replace(/[^a-z0-9-]/g, '-'),
    keyTyped: false,
    role: preset.id,
    customInstructions: preset.prompt,
    description: preset.summary,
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
