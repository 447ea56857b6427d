import { slugify } from '@/foundation/format/slugs'
import {
  generateApiChatServerKey,
  generateApiChatSigningSecret,
  type StagedApiChatCredentials,
} from '../api-chat/api-chat-keys'
import type { ChannelInstance, ChannelPurpose } from '../channel-instance'
import { normalizePublicHttpsUrl } from '../endpoints/public-https-url'
import { generateRandomToken } from '../endpoints/secrets'
import { withZaloBotWebhook, ZALO_BOT_WEBHOOK_PATH } from '../endpoints/zalo-bot-webhook'
import type { FieldValues } from '../fields/channel-field-schema'
import { CHANNEL_CONFIG_FIELDS, CHANNEL_CREDENTIAL_FIELDS } from '../fields/channel-fields'
import { defaultsOf, withoutEmpty, writeConfig } from '../fields/config-values'

/** The form values of a channel that doesn't exist yet. */
export interface ChannelDraft {
  channelType: string
  displayName: string
  /** The key that the user has typed. If undefined, it is derived from the display name. */
  typedName?: string
  agentId: string
  enabled: boolean
  config: FieldValues
  /** The credentials typed for any type, so that they are still there when the user returns to it. */
  credentials: FieldValues
  apiChat: StagedApiChatCredentials
}

export function newDraft(purpose: ChannelPurpose): ChannelDraft {
  return {
    channelType: purpose === 'customer' ? 'zalo_personal' : 'telegram',
    displayName: '',
    agentId: '',
    enabled: true,
    config: {},
    credentials: {},
    apiChat: { signingSecret: '' },
  }
}

/**
 * Switches the draft to a platform and generates the secrets that it needs. The settings are reset to the platform's
 * defaults, unless the platform stays the same.
 */
export function choosePlatform(draft: ChannelDraft, channelType: string): ChannelDraft {
  const { credentials, apiChat } = draft
  return {
    ...draft,
    channelType,
    config: {
      ...defaultsOf(CHANNEL_CONFIG_FIELDS[channelType] ?? []),
      ...(channelType === draft.channelType && draft.config),
    },
    credentials:
      channelType === 'facebook' && !credentials.verify_token
        ? { ...credentials, verify_token: generateRandomToken() }
        : credentials,
    apiChat:
      channelType === 'api_chat'
        ? {
            ...apiChat,
            serverKey: apiChat.serverKey ?? generateApiChatServerKey(),
            signingSecret: apiChat.signingSecret || generateApiChatSigningSecret(),
          }
        : apiChat,
  }
}

/** The settings after one of them has changed. Switching a Zalo bot to webhooks also sets what this needs. */
export function changeConfig({ channelType, config }: ChannelDraft, key: string, value: unknown): FieldValues {
  const next = { ...config, [key]: value }
  return channelType === 'zalo_bot' && key === 'connection_mode' ? withZaloBotWebhook(next) : next
}

type Naming = Pick<ChannelDraft, 'typedName' | 'displayName'>

export function keyOf({ typedName, displayName }: Naming): string {
  return typedName ?? slugify(displayName.trim())
}

/** Converts a typed key to a valid one. Undefined if it is the one that is derived from the name. */
export function cleanKey({ typedName = '', displayName }: Naming): string | undefined {
  const key = slugify(typedName.trim())
  return key === slugify(displayName.trim()) ? undefined : key || undefined
}

/** Credentials that a type stores in addition to the fields of its form. */
const FURTHER_CREDENTIALS: Record<string, string[] | undefined> = {
  facebook: ['verify_token', 'page_name'],
  instagram: ['verify_token', 'instagram_account_id'],
}

type ChannelInstancePayload = Partial<ChannelInstance> & { name: string }

/** The request body for the new channel. It only contains values that belong to its type. */
export function buildChannelPayload(draft: ChannelDraft, purpose: ChannelPurpose): ChannelInstancePayload {
  const { channelType, displayName, agentId, enabled } = draft
  const credentials = credentialsToSend(draft)
  const config = configToSend(draft, purpose)
  return {
    name: keyOf(draft),
    ...(displayName.trim() && { display_name: displayName.trim() }),
    channel_type: channelType,
    purpose: channelType === 'api_chat' ? 'customer' : purpose,
    agent_id: agentId,
    ...(Object.keys(config).length > 0 && { config }),
    enabled,
    ...(Object.keys(credentials).length > 0 && { credentials }),
  }
}

function credentialsToSend({ channelType, credentials, apiChat }: ChannelDraft): FieldValues {
  if (channelType === 'api_chat')
    return withoutEmpty({ server_key_hash: apiChat.serverKey?.hash, signing_secret: apiChat.signingSecret })
  const fields = CHANNEL_CREDENTIAL_FIELDS[channelType]?.map(({ key }) => key) ?? []
  const keys = [...fields, ...(FURTHER_CREDENTIALS[channelType] ?? [])]
  return withoutEmpty(Object.fromEntries(keys.map((key) => [key, credentials[key]])))
}

function configToSend({ channelType, config }: ChannelDraft, purpose: ChannelPurpose): FieldValues {
  const stored = writeConfig({}, config)
  if (channelType === 'api_chat')
    return { ...stored, webhook_url: normalizePublicHttpsUrl(config.webhook_url), ai_auto_reply: false }
  if (channelType === 'zalo_bot' && config.connection_mode === 'webhook')
    Object.assign(stored, {
      webhook_url: String(config.webhook_url).trim(),
      webhook_path: config.webhook_path || ZALO_BOT_WEBHOOK_PATH,
    })
  return purpose === 'customer' ? { inbound_debounce_seconds: 5, max_chat_bubbles: 3, ...stored } : stored
}
