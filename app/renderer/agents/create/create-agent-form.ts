import { isValidSlug } from '@/foundation/format/slugs'
import type { TextKey } from '@/foundation/texts/translator'
import type { AgentPurpose, CreateAgentRequest, ToolsConfig } from '../agent'
import { normalizeCustomInstructions } from '../sections/custom-instructions'
import type { RolePreset } from './role-presets'

export interface CreateAgentForm {
  emoji: string
  displayName: string
  agentKey: string
  /** A key that somebody typed no longer follows the name. */
  keyTyped: boolean
  purpose: AgentPurpose
  description: string
  customInstructions: string
}

export const EMPTY_FORM: CreateAgentForm = {
  emoji: '',
  displayName: '',
  agentKey: '',
  keyTyped: false,
  purpose: 'customer_service',
  description: '',
  customInstructions: '',
}

/** Whether closing it would lose a text. */
export function isFilledIn({ displayName, agentKey, description, customInstructions }: CreateAgentForm): boolean {
  return (displayName + agentKey + description + customInstructions).trim() !== ''
}

export type FormErrors = Partial<Record<'displayName' | 'agentKey', TextKey<'agents'>>>

export function errorsOf({ displayName, agentKey }: CreateAgentForm): FormErrors {
  return {
    ...(!displayName && { displayName: 'create.required' }),
    ...(!agentKey ? { agentKey: 'create.required' } : !isValidSlug(agentKey) && { agentKey: 'create.keyFormat' }),
  }
}

/** What a role fills in. Purpose and tool permissions stay as they were chosen. */
export function valuesOfPreset(preset: RolePreset): Partial<CreateAgentForm> {
  return {
    emoji: preset.emoji,
    displayName: preset.displayName,
    agentKey: preset.id.toLowerCase().replace(/[^a-z0-9-]/g, '-'),
    keyTyped: false,
    customInstructions: preset.prompt,
    description: preset.summary,
  }
}

/** The first two characters as a reader counts them: an emoji made of several code points is one. */
export function firstTwoCharacters(text: string): string {
  const characters = [...new Intl.Segmenter().segment(text)].map(({ segment }) => segment)
  return characters.slice(0, 2).join('')
}

export function toCreateRequest(form: CreateAgentForm, toolsConfig: ToolsConfig): CreateAgentRequest {
  return {
    agent_key: form.agentKey,
    display_name: form.displayName,
    agent_type: 'predefined',
    emoji: form.emoji.trim() || null,
    agent_description: form.description.trim() || null,
    custom_instructions: normalizeCustomInstructions(form.customInstructions),
    tools_config: toolsConfig,
    purpose: form.purpose,
    other_config: { purpose: form.purpose },
  }
}
