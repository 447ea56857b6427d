import { expect, test } from 'vitest'
import { translator } from '@/foundation/texts/translator'
import { type ChannelFieldSchema, isConditionMet } from './channel-field-schema'
import { CHANNEL_CONFIG_FIELDS, CHANNEL_CREDENTIAL_FIELDS, GROUP_OVERRIDE_FIELDS } from './channel-fields'
import { defaultsOf, readConfig, writeConfig } from './config-values'

const configFields = (type: string) => CHANNEL_CONFIG_FIELDS[type] ?? []
const shown = (fields: readonly ChannelFieldSchema[], values: object) =>
  fields.filter(({ showWhen }) => showWhen && isConditionMet(showWhen, { ...values }, fields)).map(({ key }) => key)

test.each([
  ['pancake', {}, []],
  ['pancake', { platform: 'tiktok' }, ['tiktok_type', 'features.comment_reply']],
  [
    'pancake',
    { platform: 'instagram', 'features.private_reply': true },
    ['features.comment_reply', 'features.private_reply', 'private_reply_message'],
  ],
  // A field stays visible if the field that it depends on is hidden.
  [
    'pancake',
    { platform: 'shopee', 'features.auto_react': true },
    [
      'auto_react_options.allow_post_ids',
      'auto_react_options.deny_post_ids',
      'auto_react_options.allow_user_ids',
      'auto_react_options.deny_user_ids',
    ],
  ],
  ['feishu', {}, []],
  ['feishu', { connection_mode: null }, []],
  ['feishu', { connection_mode: 'webhook' }, ['webhook_port', 'webhook_path']],
  ['facebook', { 'features.first_inbox': true }, ['first_inbox_message']],
])('%s with %o also shows %o', (type, values, keys) => {
  expect(shown(configFields(type), values)).toEqual(keys)
})

test('credential fields may depend on the configuration', () => {
  expect(shown(CHANNEL_CREDENTIAL_FIELDS.feishu ?? [], { connection_mode: 'webhook' })).toHaveLength(2)
})

test.each(['en', 'vi'] as const)('every field and option has its text (%s)', async (language) => {
  await translator.changeLanguage(language)
  await translator.load()
  const groups = [
    ...Object.entries(CHANNEL_CREDENTIAL_FIELDS),
    ...Object.entries(CHANNEL_CONFIG_FIELDS),
    ['override', GROUP_OVERRIDE_FIELDS] as const,
  ]
  const missing = groups.flatMap(([type, fields = []]) =>
    fields
      .flatMap(({ key, options = [], disabledWhen }) => [
        `${key}.label`,
        ...options.map((option) => `${key}.options.${option}`),
        ...(disabledWhen ? [`${key}.disabledHint`] : []),
      ])
      .filter((name) => !translator.exists(`channel-fields:${type}.${name}`)),
  )
  expect(missing).toEqual([])
})

test('reads a configuration into fields and writes it back without losing other settings', () => {
  const stored = {
    page_name: 'Lotus',
    features: { comment_reply: false, beta: 1 },
    allow_from: ['7', '8'],
    first_inbox_message: 'Hi',
    headers: { 'x.y': 'kept' },
  }
  const values = readConfig(stored, configFields('facebook'))
  expect(values).toEqual({ 'features.comment_reply': false, allow_from: ['7', '8'], first_inbox_message: 'Hi' })

  const changes = { 'features.first_inbox': true, allow_from: undefined, first_inbox_message: '' }
  expect(writeConfig(stored, { ...values, ...changes })).toEqual({
    page_name: 'Lotus',
    features: { comment_reply: false, beta: 1, first_inbox: true },
    headers: { 'x.y': 'kept' },
  })
  expect(writeConfig({ features: { comment_reply: true } }, { 'features.comment_reply': undefined })).toEqual({})
  expect(writeConfig({ features: 'old' }, { 'features.comment_reply': false })).toEqual({
    features: { comment_reply: false },
  })
})

test('a new channel starts with the defaults, including false and 0', () => {
  expect(defaultsOf(configFields('facebook'))).toEqual({
    'features.comment_reply': true,
    'features.messenger_auto_reply': true,
    'features.first_inbox': false,
  })
  expect(defaultsOf(configFields('feishu'))).toMatchObject({ webhook_port: 0, webhook_path: '/feishu/events' })
})
