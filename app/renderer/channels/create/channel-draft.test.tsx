import { beforeAll, describe, expect, test } from 'vitest'
import { translator } from '@/foundation/texts/translator'
import { CHANNEL_TYPES } from '../channel-types'
import {
  buildChannelPayload,
  type ChannelDraft,
  changeConfig,
  choosePlatform,
  cleanKey,
  keyOf,
  newDraft,
} from './channel-draft'
import { channelDraftSchema } from './channel-draft-schema'

beforeAll(() => translator.load())

/** The user's input on top of the platform's defaults. */
interface Typed {
  config?: object
  credentials?: object
}

function draftOf(type: string, { config, credentials }: Typed = {}): ChannelDraft {
  const draft = choosePlatform({ ...newDraft('customer'), displayName: ' Shop Bánh Mì ', agentId: 'a1' }, type)
  return {
    ...draft,
    config: { ...draft.config, ...config },
    // Credentials typed for another type are still in the form.
    credentials: { ...draft.credentials, user_token: 'of-slack', ...credentials },
  }
}

const CARE = { inbound_debounce_seconds: 5, max_chat_bubbles: 3 }
const HEX_64 = expect.stringMatching(/^[\da-f]{64}$/)

const PAYLOADS: Record<string, [typed: Typed, config: object, credentials?: object]> = {
  webchat: [{ config: { allowed_origins: ['https://a.example'] } }, { allowed_origins: ['https://a.example'] }],
  api_chat: [
    { config: { webhook_url: 'HTTPS://a.example:443/x' } },
    { webhook_url: 'https://a.example/x', ai_auto_reply: false },
    { server_key_hash: HEX_64, signing_secret: expect.stringMatching(/^tmsig_[\da-f]{64}$/) },
  ],
  discord: [
    { credentials: { token: 't' }, config: { block_reply: true } },
    { dm_policy: 'pairing', group_policy: 'pairing', require_mention: true, history_limit: 50, block_reply: true },
    { token: 't' },
  ],
  facebook: [
    {
      credentials: { page_id: '1', page_access_token: 'p', app_secret: 's', page_name: 'Lotus' },
      config: { page_name: 'Lotus' },
    },
    { page_name: 'Lotus', features: { comment_reply: true, messenger_auto_reply: true, first_inbox: false } },
    {
      page_id: '1',
      page_access_token: 'p',
      app_secret: 's',
      page_name: 'Lotus',
      verify_token: expect.stringMatching(/^[\da-f]{32}$/),
    },
  ],
  feishu: [
    // Without a webhook the port is hidden, so its invalid value is ignored.
    {
      credentials: { app_id: 'cli', app_secret: 's', encrypt_key: '' },
      config: { history_limit: 0, webhook_port: Number.NaN },
    },
    expect.objectContaining({ domain: 'lark', history_limit: 0, connection_mode: 'websocket' }),
    { app_id: 'cli', app_secret: 's' },
  ],
  instagram: [
    { credentials: { app_id: '1', app_secret: 's', access_token: 'a', instagram_account_id: 'ig' } },
    { dm_policy: 'open', media_max_mb: 25 },
    { app_id: '1', app_secret: 's', access_token: 'a', instagram_account_id: 'ig' },
  ],
  pancake: [
    { credentials: { api_key: 'k', page_access_token: 'p' }, config: { page_id: '9', platform: 'facebook' } },
    {
      page_id: '9',
      platform: 'facebook',
      features: { inbox_reply: true, comment_reply: false, private_reply: false, auto_react: false },
    },
    { api_key: 'k', page_access_token: 'p' },
  ],
  slack: [
    { credentials: { bot_token: 'b', app_token: 'a', user_token: '' }, config: { allow_from: ['U1'] } },
    expect.objectContaining({ allow_from: ['U1'], thread_ttl: 24, native_stream: false }),
    { bot_token: 'b', app_token: 'a' },
  ],
  telegram: [
    { credentials: { token: 't' }, config: { proxy: '', groups: { '-100': { enabled: false } } } },
    expect.objectContaining({ groups: { '-100': { enabled: false } }, mention_mode: 'strict' }),
    { token: 't' },
  ],
  zalo_bot: [
    { credentials: { token: 't' }, config: { connection_mode: 'webhook', webhook_url: ' https://a.example/z ' } },
    {
      dm_policy: 'pairing',
      group_policy: 'open',
      connection_mode: 'webhook',
      webhook_url: 'https://a.example/z',
      webhook_path: '/zalobot/events',
      reaction_level: 'full',
      media_max_mb: 5,
    },
    { token: 't' },
  ],
  zalo_oa: [{ credentials: { token: 't' } }, { dm_policy: 'pairing', media_max_mb: 5 }, { token: 't' }],
  zalo_personal: [{}, { dm_policy: 'allowlist', group_policy: 'allowlist', require_mention: true }],
}

describe('the request for a new channel', () => {
  test.each(CHANNEL_TYPES.map(({ value }) => value))('contains the values of %s', (type) => {
    const [typed, config, credentials] = PAYLOADS[type] ?? [{}, {}]
    const draft = draftOf(type, typed)
    expect(channelDraftSchema.safeParse(draft).error?.issues).toBeUndefined()
    const care = type === 'api_chat' ? {} : CARE
    const { config: sent, ...payload } = buildChannelPayload(draft, 'customer')
    expect(payload).toEqual({
      name: 'shop-banh-mi',
      display_name: 'Shop Bánh Mì',
      channel_type: type,
      purpose: 'customer',
      agent_id: 'a1',
      enabled: true,
      ...(credentials && { credentials }),
    })
    const withoutCare = Object.fromEntries(Object.entries(sent ?? {}).filter(([key]) => !(key in care)))
    expect(withoutCare).toEqual(config)
    expect(sent).toMatchObject(care)
  })

  test('contains no customer settings for an internal channel', () => {
    const payload = buildChannelPayload({ ...draftOf('zalo_oa'), config: {} }, 'internal')
    expect(payload).toMatchObject({ purpose: 'internal' })
    expect(payload).not.toHaveProperty('config')
    expect(payload).not.toHaveProperty('credentials')
  })
})

test.each<[string, Typed, string[]]>([
  ['telegram', {}, ['credentials.token']],
  ['webchat', { config: { allowed_origins: [] } }, ['config.allowed_origins']],
  ['pancake', { credentials: { api_key: 'k', page_access_token: 'p' } }, ['config.page_id', 'config.platform']],
  ['api_chat', { config: { webhook_url: 'https://a.example:8443/' } }, ['config.webhook_url']],
  [
    'zalo_bot',
    { credentials: { token: 't' }, config: { connection_mode: 'webhook', webhook_url: 'http://a.example' } },
    ['config.webhook_url'],
  ],
])('%s with %o has errors in %o', (type, typed, paths) => {
  const issues = channelDraftSchema.safeParse(draftOf(type, typed)).error?.issues
  expect(issues?.map(({ path }) => path.join('.'))).toEqual(paths)
})

test.each([
  ['', undefined, ['displayName', 'typedName']],
  // Thai letters can't be converted to a key, so the user has to type one.
  ['ร้านกาแฟ', undefined, ['typedName']],
  ['ร้านกาแฟ', 'ran-kafae', []],
])('the name "%s" with the key %o has errors in %o', (displayName, typedName, paths) => {
  const draft = { ...draftOf('zalo_oa', { credentials: { token: 't' } }), displayName, typedName }
  const issues = channelDraftSchema.safeParse(draft).error?.issues ?? []
  expect(issues.map(({ path }) => path.join('.'))).toEqual(paths)
})

test('the key is derived from the name unless a different one is typed', () => {
  expect(keyOf({ displayName: 'Shop Bánh Mì' })).toBe('shop-banh-mi')
  expect(keyOf({ displayName: 'Another', typedName: 'my-shop' })).toBe('my-shop')
  expect(cleanKey({ displayName: 'Another', typedName: ' My Shop ' })).toBe('my-shop')
  expect(cleanKey({ displayName: 'My shop', typedName: 'my-shop' })).toBeUndefined()
  expect(cleanKey({ displayName: 'My shop', typedName: '' })).toBeUndefined()
})

test('choosing another platform resets the settings but keeps the credentials', () => {
  const draft = draftOf('telegram', { credentials: { token: 't' }, config: { history_limit: 7 } })
  expect(choosePlatform(draft, 'telegram').config).toEqual(draft.config)
  const next = choosePlatform(draft, 'discord')
  expect(next.config.history_limit).toBe(50)
  expect(next.credentials.token).toBe('t')
  const api = choosePlatform(next, 'api_chat')
  expect(choosePlatform(api, 'api_chat').apiChat).toEqual(api.apiChat)
})

test('switching a Zalo bot to webhooks adds a path and a secret', () => {
  const draft = draftOf('zalo_bot', { config: { webhook_url: 'https://a.example/' } })
  expect(changeConfig(draft, 'connection_mode', 'webhook')).toMatchObject({
    webhook_url: 'https://a.example/',
    webhook_path: '/zalobot/events',
    webhook_secret: expect.stringMatching(/^zb_[\da-f]{32}$/),
  })
})
