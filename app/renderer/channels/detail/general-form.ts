import { z } from 'zod'
import { rejectNaN } from '@/foundation/form/invalid-input'
import type { ChannelInstance, ChannelPurpose } from '../channel-instance'
import { normalizePublicHttpsUrl } from '../endpoints/public-https-url'
import { withZaloBotWebhook } from '../endpoints/zalo-bot-webhook'
import { CHANNEL_CONFIG_FIELDS } from '../fields/channel-fields'
import { readConfig, writeConfig } from '../fields/config-values'

/** The form values of the general tab: fields of the channel and of its configuration. */
export interface GeneralForm {
  display_name: string
  purpose: ChannelPurpose
  agent_id: string
  enabled: boolean
  ai_auto_reply: boolean
  inbound_debounce_seconds: number | undefined
  max_chat_bubbles: number | undefined
  /** The policies of the channel's type, by their keys. */
  [policy: string]: unknown
}

/** The most important settings of a type. The others are in the advanced dialog. */
const FIRST_SETTINGS: Record<string, string[] | undefined> = {
  webchat: ['allowed_origins', 'greeting', 'primary_color'],
  api_chat: ['webhook_url'],
  telegram: ['dm_policy', 'group_policy', 'mention_mode', 'require_mention'],
  zalo_bot: ['dm_policy', 'group_policy', 'connection_mode'],
}

export function generalFieldsOf(channelType: string) {
  const keys = FIRST_SETTINGS[channelType] ?? ['dm_policy', 'group_policy', 'require_mention']
  return (CHANNEL_CONFIG_FIELDS[channelType] ?? []).filter(({ key }) => keys.includes(key))
}

/** The limits of the two numbers, and their default values. */
export const CARE_LIMITS = {
  inbound_debounce_seconds: { min: 1, max: 60, default: 5 },
  max_chat_bubbles: { min: 1, max: 10, default: 3 },
} as const

type CareNumber = keyof typeof CARE_LIMITS

export function generalFormOf(instance: ChannelInstance): GeneralForm {
  const { channel_type, config } = instance
  const numberOf = (key: CareNumber) => {
    const stored = Number(config?.[key])
    return stored > 0 ? stored : CARE_LIMITS[key].default
  }
  return {
    ...readConfig(config, generalFieldsOf(channel_type)),
    display_name: instance.display_name ?? '',
    purpose: channel_type === 'api_chat' || instance.purpose === 'customer' ? 'customer' : 'internal',
    agent_id: instance.agent_id,
    enabled: instance.enabled,
    ai_auto_reply: config?.ai_auto_reply !== false,
    inbound_debounce_seconds: numberOf('inbound_debounce_seconds'),
    max_chat_bubbles: numberOf('max_chat_bubbles'),
  }
}

/** The numbers are only shown and sent for customer channels, so only there can they be invalid. */
export const generalFormSchema = z.custom<GeneralForm>().superRefine((form, issues) => {
  if (form.purpose === 'customer') rejectNaN(form, issues)
})

/** The changes to save. Settings that this form doesn't show keep their stored values. */
export function toGeneralChanges(form: GeneralForm, instance: ChannelInstance): Partial<ChannelInstance> {
  const { channel_type, config } = instance
  const policies = Object.fromEntries(generalFieldsOf(channel_type).map(({ key }) => [key, form[key]]))
  const shown = generalFormOf(instance)
  // Limits may change. A stored number beyond them is kept until the user edits it.
  const numberOf = (key: CareNumber) => (form[key] === shown[key] ? shown[key] : clampCareNumber(key, form[key]))
  const care = {
    ai_auto_reply: form.ai_auto_reply,
    inbound_debounce_seconds: numberOf('inbound_debounce_seconds'),
    max_chat_bubbles: numberOf('max_chat_bubbles'),
  }
  const ownRules =
    channel_type === 'api_chat'
      ? { webhook_url: normalizePublicHttpsUrl(form.webhook_url), ai_auto_reply: false }
      : form.purpose === 'customer'
        ? care
        : {}
  const written = writeConfig(config, { ...policies, ...ownRules })
  return {
    display_name: form.display_name || null,
    purpose: form.purpose,
    agent_id: form.agent_id,
    team_id: instance.team_id ?? null,
    enabled: form.enabled,
    config: channel_type === 'zalo_bot' ? withZaloBotWebhook(written) : written,
  }
}

/** Moves a number into its limits. An empty field becomes the minimum, and NaN stays NaN. */
export function clampCareNumber(key: CareNumber, value: number | undefined): number {
  const { min, max } = CARE_LIMITS[key]
  return Math.min(Math.max(value ?? min, min), max)
}
