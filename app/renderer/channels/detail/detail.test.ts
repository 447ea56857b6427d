import { expect, test } from 'vitest'
import type { ChannelInstance } from '../channel-instance'
import { groupAdvancedConfigFields } from './advanced-config'
import { type GeneralForm, generalFormOf, toGeneralChanges } from './general-form'
import { buildWebchatEmbedSnippet } from './webchat-embed-snippet'

const telegram: ChannelInstance = {
  id: 'c1',
  name: 'club',
  display_name: 'Lotus Club',
  channel_type: 'telegram',
  purpose: 'internal',
  agent_id: 'a1',
  enabled: true,
  is_default: false,
  has_credentials: true,
  config: { dm_policy: 'open', history_limit: 20, groups: { '*': {} } },
}

test.each<[string, Partial<ChannelInstance>, Partial<GeneralForm>, Partial<ChannelInstance>]>([
  [
    'an untouched form keeps the configuration',
    {},
    {},
    { display_name: 'Lotus Club', purpose: 'internal', team_id: null, config: telegram.config },
  ],
  [
    'clearing a policy removes it and keeps the rest',
    {},
    { dm_policy: undefined, display_name: '' },
    { display_name: null, config: { history_limit: 20, groups: { '*': {} } } },
  ],
  [
    'a customer channel gets its settings, within their limits',
    { config: {} },
    { purpose: 'customer', inbound_debounce_seconds: 99, max_chat_bubbles: undefined },
    { purpose: 'customer', config: { ai_auto_reply: true, inbound_debounce_seconds: 60, max_chat_bubbles: 1 } },
  ],
  [
    'stored numbers beyond the limits are kept until they are edited',
    { purpose: 'customer', config: { ai_auto_reply: true, inbound_debounce_seconds: 90, max_chat_bubbles: 12 } },
    { display_name: 'Club', max_chat_bubbles: 11 },
    { display_name: 'Club', config: { ai_auto_reply: true, inbound_debounce_seconds: 90, max_chat_bubbles: 10 } },
  ],
  [
    'customer settings stay stored when the channel becomes internal',
    { purpose: 'customer', config: { ai_auto_reply: false, max_chat_bubbles: 4 } },
    { purpose: 'internal' },
    { purpose: 'internal', config: { ai_auto_reply: false, max_chat_bubbles: 4 } },
  ],
  [
    'an API channel is for customers and has no AI replies',
    { channel_type: 'api_chat', config: { webhook_url: 'https://a.example/' } },
    { webhook_url: 'https://B.example:443' },
    { purpose: 'customer', config: { webhook_url: 'https://b.example/', ai_auto_reply: false } },
  ],
])('%s', (_, stored, edits, changes) => {
  const instance = { ...telegram, ...stored }
  expect(toGeneralChanges({ ...generalFormOf(instance), ...edits } as GeneralForm, instance)).toMatchObject(changes)
  expect(toGeneralChanges({ ...generalFormOf(instance), ...edits } as GeneralForm, instance).config).toEqual(
    changes.config,
  )
})

test.each([
  ['webchat', []],
  ['zalo_personal', ['behavior: block_reply', 'access: allow_from']],
  [
    'zalo_bot',
    [
      'network: connection_mode webhook_url webhook_path',
      'limits: media_max_mb',
      'behavior: reaction_level block_reply',
      'access: allow_from',
    ],
  ],
  [
    'facebook',
    [
      'behavior: block_reply',
      'features: features.comment_reply features.messenger_auto_reply features.first_inbox first_inbox_message',
      'access: allow_from',
    ],
  ],
])('groups the advanced settings of %s', (type, groups) => {
  const shown = groupAdvancedConfigFields(type).map(
    ([group, fields]) => `${group}: ${fields.map(({ key }) => key).join(' ')}`,
  )
  expect(shown).toEqual(groups)
})

test('the attributes of the embed code are escaped', () => {
  expect(buildWebchatEmbedSnippet('a"><b', 'https://app.example/channels/1?x')).toBe(
    '<script data-api-origin="https://app.example" src="https://app.example/webchat-loader.js" data-channel="a&quot;&gt;&lt;b" defer></script>',
  )
  expect(buildWebchatEmbedSnippet('c1', 'tavelmir://dashboard/')).toBeUndefined()
})
