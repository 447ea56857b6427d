import type { ChannelType } from '../channel-types'
import type { ChannelFieldSchema } from './channel-field-schema'

type FieldsByType = { [Type in ChannelType]?: readonly ChannelFieldSchema[] } & Record<
  string,
  readonly ChannelFieldSchema[] | undefined
>

const IS_WEBHOOK = { key: 'connection_mode', value: 'webhook' }

/** The credentials of each type. The keys are those of a channel's `credentials`. */
export const CHANNEL_CREDENTIAL_FIELDS: FieldsByType = {
  telegram: [{ key: 'token', type: 'password', required: true }],
  discord: [{ key: 'token', type: 'password', required: true }],
  facebook: [
    { key: 'page_id', type: 'text', required: true },
    { key: 'page_access_token', type: 'password', required: true },
    { key: 'app_secret', type: 'password', required: true },
  ],
  instagram: [
    { key: 'app_id', type: 'text', required: true },
    { key: 'app_secret', type: 'password', required: true },
    { key: 'access_token', type: 'password', required: true },
  ],
  slack: [
    { key: 'bot_token', type: 'password', required: true },
    { key: 'app_token', type: 'password', required: true },
    { key: 'user_token', type: 'password' },
  ],
  feishu: [
    { key: 'app_id', type: 'text', required: true },
    { key: 'app_secret', type: 'password', required: true },
    { key: 'encrypt_key', type: 'password', showWhen: IS_WEBHOOK },
    { key: 'verification_token', type: 'password', showWhen: IS_WEBHOOK },
  ],
  zalo_oa: [
    { key: 'token', type: 'password', required: true },
    { key: 'webhook_secret', type: 'password' },
  ],
  zalo_bot: [{ key: 'token', type: 'password', required: true }],
  pancake: [
    { key: 'api_key', type: 'password', required: true },
    { key: 'page_access_token', type: 'password', required: true },
    { key: 'webhook_secret', type: 'password' },
  ],
}

const POLICIES = ['pairing', 'open', 'allowlist', 'disabled'] as const
const GROUP_POLICIES = ['open', 'pairing', 'allowlist', 'disabled'] as const
const MENTION_MODES = ['strict', 'yield'] as const
const YES_OR_NO = ['inherit', 'true', 'false'] as const

const directPolicy = (defaultValue = 'pairing'): ChannelFieldSchema => ({
  key: 'dm_policy',
  type: 'select',
  options: POLICIES,
  defaultValue,
})
const groupPolicy = (defaultValue = 'pairing'): ChannelFieldSchema => ({
  key: 'group_policy',
  type: 'select',
  options: GROUP_POLICIES,
  defaultValue,
})
const choice = (key: string, options: readonly string[], defaultValue?: string): ChannelFieldSchema => ({
  key,
  type: 'select',
  options,
  defaultValue,
})
const reactions = (defaultValue: string) => choice('reaction_level', ['off', 'minimal', 'full'], defaultValue)
const toggle = (key: string, defaultValue: boolean): ChannelFieldSchema => ({ key, type: 'boolean', defaultValue })
const number = (key: string, defaultValue?: number): ChannelFieldSchema => ({ key, type: 'number', defaultValue })

const NEEDS_MENTION = toggle('require_mention', true)
const ALLOWED_USERS: ChannelFieldSchema = { key: 'allow_from', type: 'tags' }
const BLOCK_REPLY: ChannelFieldSchema = { key: 'block_reply', type: 'tristate', options: YES_OR_NO }

const isPlatform = (...value: string[]) => ({ key: 'platform', value })
const AUTO_REACTS = { key: 'features.auto_react', value: 'true' }

/** The settings of each type. The keys are those of a channel's `config`, where dots refer to nested values. */
export const CHANNEL_CONFIG_FIELDS: FieldsByType = {
  webchat: [
    { key: 'greeting', type: 'textarea' },
    { key: 'primary_color', type: 'text' },
    { key: 'allowed_origins', type: 'origins', required: true },
  ],
  api_chat: [{ key: 'webhook_url', type: 'text', required: true }],
  telegram: [
    { key: 'api_server', type: 'text' },
    { key: 'proxy', type: 'text' },
    directPolicy(),
    groupPolicy(),
    choice('mention_mode', MENTION_MODES, 'strict'),
    { ...NEEDS_MENTION, disabledWhen: { key: 'mention_mode', value: 'yield' } },
    number('history_limit', 50),
    toggle('dm_stream', true),
    toggle('group_stream', false),
    toggle('draft_transport', true),
    toggle('reasoning_stream', true),
    reactions('full'),
    number('media_max_mb', 20),
    toggle('link_preview', true),
    ALLOWED_USERS,
    BLOCK_REPLY,
  ],
  discord: [directPolicy(), groupPolicy(), NEEDS_MENTION, number('history_limit', 50), ALLOWED_USERS, BLOCK_REPLY],
  facebook: [
    toggle('features.comment_reply', true),
    toggle('features.messenger_auto_reply', true),
    toggle('features.first_inbox', false),
    { key: 'first_inbox_message', type: 'textarea', showWhen: { key: 'features.first_inbox', value: 'true' } },
    ALLOWED_USERS,
    BLOCK_REPLY,
  ],
  instagram: [directPolicy('open'), number('media_max_mb', 25), ALLOWED_USERS, BLOCK_REPLY],
  slack: [
    directPolicy(),
    groupPolicy(),
    NEEDS_MENTION,
    number('history_limit', 50),
    toggle('dm_stream', true),
    toggle('group_stream', false),
    toggle('native_stream', false),
    number('debounce_delay', 300),
    number('thread_ttl', 24),
    reactions('off'),
    ALLOWED_USERS,
    BLOCK_REPLY,
  ],
  feishu: [
    choice('domain', ['lark', 'feishu'], 'lark'),
    choice('connection_mode', ['websocket', 'webhook'], 'websocket'),
    { ...number('webhook_port', 0), showWhen: IS_WEBHOOK },
    { key: 'webhook_path', type: 'text', defaultValue: '/feishu/events', showWhen: IS_WEBHOOK },
    directPolicy(),
    groupPolicy(),
    NEEDS_MENTION,
    choice('topic_session_mode', ['disabled', 'enabled'], 'disabled'),
    number('history_limit'),
    choice('render_mode', ['auto', 'raw', 'card'], 'auto'),
    number('text_chunk_limit', 4000),
    number('media_max_mb', 30),
    reactions('off'),
    ALLOWED_USERS,
    { key: 'group_allow_from', type: 'tags' },
    BLOCK_REPLY,
  ],
  zalo_oa: [
    directPolicy(),
    { key: 'webhook_url', type: 'text' },
    number('media_max_mb', 5),
    ALLOWED_USERS,
    BLOCK_REPLY,
  ],
  zalo_bot: [
    directPolicy(),
    groupPolicy('open'),
    choice('connection_mode', ['polling', 'webhook'], 'polling'),
    { key: 'webhook_url', type: 'text', showWhen: IS_WEBHOOK },
    { key: 'webhook_path', type: 'text', showWhen: IS_WEBHOOK },
    { key: 'webhook_secret', type: 'password', showWhen: IS_WEBHOOK },
    reactions('full'),
    number('media_max_mb', 5),
    ALLOWED_USERS,
    BLOCK_REPLY,
  ],
  zalo_personal: [directPolicy('allowlist'), groupPolicy('allowlist'), NEEDS_MENTION, ALLOWED_USERS, BLOCK_REPLY],
  pancake: [
    { key: 'page_id', type: 'text', required: true },
    { key: 'webhook_page_id', type: 'text', advanced: true },
    {
      key: 'platform',
      type: 'select',
      required: true,
      defaultValue: '',
      options: [
        'facebook',
        'instagram',
        'threads',
        'tiktok',
        'youtube',
        'shopee',
        'line',
        'google',
        'chat_plugin',
        'lazada',
        'tokopedia',
      ],
    },
    { ...choice('tiktok_type', ['livestream', 'messaging', 'shop']), showWhen: isPlatform('tiktok') },
    toggle('features.inbox_reply', true),
    {
      ...toggle('features.comment_reply', false),
      showWhen: isPlatform('facebook', 'instagram', 'threads', 'tiktok', 'youtube'),
    },
    { ...toggle('features.private_reply', false), showWhen: isPlatform('facebook', 'instagram') },
    { key: 'private_reply_message', type: 'textarea', showWhen: { key: 'features.private_reply', value: 'true' } },
    { ...toggle('features.auto_react', false), showWhen: isPlatform('facebook') },
    { key: 'auto_react_options.allow_post_ids', type: 'tags', showWhen: AUTO_REACTS },
    { key: 'auto_react_options.deny_post_ids', type: 'tags', showWhen: AUTO_REACTS },
    { key: 'auto_react_options.allow_user_ids', type: 'tags', showWhen: AUTO_REACTS },
    { key: 'auto_react_options.deny_user_ids', type: 'tags', showWhen: AUTO_REACTS },
    ALLOWED_USERS,
    BLOCK_REPLY,
  ],
}

/** Settings that a group or topic can override. An empty field inherits the channel's value. */
export const GROUP_OVERRIDE_FIELDS: readonly ChannelFieldSchema[] = [
  { key: 'group_policy', type: 'tristate', options: ['inherit', ...GROUP_POLICIES] },
  { key: 'mention_mode', type: 'tristate', options: ['inherit', ...MENTION_MODES] },
  {
    key: 'require_mention',
    type: 'tristate',
    options: YES_OR_NO,
    disabledWhen: { key: 'mention_mode', value: 'yield' },
  },
  { key: 'enabled', type: 'tristate', options: YES_OR_NO },
  { key: 'allow_from', type: 'tags' },
  { key: 'skills', type: 'skill-select' },
  { key: 'tools', type: 'tool-select' },
  { key: 'system_prompt', type: 'textarea' },
]
