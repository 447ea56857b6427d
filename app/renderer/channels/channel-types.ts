import type { FullTextKey } from '@/foundation/texts/translator'

interface ChannelTypeInfo {
  value: string
  label: string
  /** The logo's slug for `IntegrationBrandIcon`. */
  brandSlug: string
}

/** In the order in which they are offered. */
export const CHANNEL_TYPES = [
  { value: 'webchat', label: 'Website Chat', brandSlug: 'generic' },
  { value: 'api_chat', label: 'Chat qua API', brandSlug: 'generic' },
  { value: 'discord', label: 'Discord', brandSlug: 'discord' },
  { value: 'facebook', label: 'Facebook', brandSlug: 'facebook' },
  { value: 'feishu', label: 'Feishu / Lark', brandSlug: 'feishu' },
  { value: 'instagram', label: 'Instagram', brandSlug: 'instagram' },
  { value: 'pancake', label: 'Pancake (pancake.app)', brandSlug: 'pancake' },
  { value: 'slack', label: 'Slack', brandSlug: 'slack' },
  { value: 'telegram', label: 'Telegram', brandSlug: 'telegram' },
  { value: 'zalo_bot', label: 'Zalo Bot', brandSlug: 'zalo' },
  { value: 'zalo_oa', label: 'Zalo OA', brandSlug: 'zalo_oa' },
  { value: 'zalo_personal', label: 'Zalo Personal', brandSlug: 'zalo_personal' },
] as const satisfies ChannelTypeInfo[]

export type ChannelType = (typeof CHANNEL_TYPES)[number]['value']

/**
 * The names of the messaging platforms. Web chat and API chat aren't included, because they belong to the workspace
 * itself.
 */
export const CHANNEL_TYPE_NAMES: Record<string, string | undefined> = Object.fromEntries(
  CHANNEL_TYPES.filter(({ brandSlug }) => brandSlug !== 'generic').map(({ value, label }) => [value, label]),
)

/** Types with a dialog for signing in again. */
export const REAUTH_CHANNEL_TYPES: ReadonlySet<string> = new Set(['zalo_personal'])

/** The label and logo of a channel type. An unknown type is shown by its own name and may still have a logo. */
export function getChannelTypeInfo(type: string | null | undefined): ChannelTypeInfo {
  const given = type?.trim() ?? ''
  const value = given.toLowerCase()
  return (
    CHANNEL_TYPES.find((info) => info.value === value) ?? {
      value: value || 'unknown',
      label: given || 'Channel',
      brandSlug: value || 'generic',
    }
  )
}

export function getChannelTypeLabel(type: string | null | undefined): string {
  return getChannelTypeInfo(type).label
}

/** The name of a channel type as screens show it. */
export function getChannelTypeName(type: string, t: (key: FullTextKey) => string): string {
  if (type === 'api_chat') return t('channels:platformPicker.names.api_chat')
  return CHANNEL_TYPE_NAMES[type] ?? getChannelTypeLabel(type)
}
