import { z } from 'zod'
import { rejectNaN } from '@/foundation/form/invalid-input'
import { isValidSlug } from '@/foundation/format/slugs'
import { type FullTextKey, translator } from '@/foundation/texts/translator'
import { normalizePublicHttpsUrl } from '../endpoints/public-https-url'
import { shownValues } from '../fields/channel-field-schema'
import { CHANNEL_CONFIG_FIELDS, CHANNEL_CREDENTIAL_FIELDS } from '../fields/channel-fields'
import { isEmpty } from '../fields/config-values'
import { type ChannelDraft, keyOf } from './channel-draft'

export const channelDraftSchema = z.custom<ChannelDraft>().superRefine((draft, context) => {
  const addError = (path: string[], key: FullTextKey) =>
    context.addIssue({ code: 'custom', path, message: translator.t(key) })
  const { channelType, displayName, config, apiChat, agentId } = draft
  const name = keyOf(draft)
  rejectNaN({ ...draft, config: shownValues(CHANNEL_CONFIG_FIELDS[channelType] ?? [], config) }, context)

  if (!displayName.trim() && !name) addError(['displayName'], 'channel-create:errors.required')
  // A name in another script, such as Thai, gives no key.
  if (!name) addError(['typedName'], 'channel-create:errors.required')
  else if (!isValidSlug(name)) addError(['typedName'], 'channel-create:errors.slug')
  if (!agentId) addError(['agentId'], 'channel-create:errors.required')

  if (channelType === 'zalo_bot' && config.connection_mode === 'webhook') {
    const address = String(config.webhook_url ?? '').trim()
    if (!address.startsWith('https://'))
      addError(['config', 'webhook_url'], 'channel-create:errors.zaloBotWebhookUrlRequired')
  }
  if (channelType === 'api_chat') {
    if (!normalizePublicHttpsUrl(config.webhook_url))
      addError(['config', 'webhook_url'], 'api-chat:errors.httpsWebhookRequired')
    if (!apiChat.serverKey) addError(['apiChat'], 'api-chat:errors.serverKeyRequired')
    else if (!apiChat.signingSecret.trim()) addError(['apiChat'], 'api-chat:errors.signingSecretRequired')
  }
  for (const { group, key } of missingFields(draft)) addError([group, key], 'channel-create:errors.required')
})

/** The required fields without a value, including hidden ones. An empty list counts as no value. */
export function missingFields({ channelType, config, credentials }: ChannelDraft) {
  const groups = [
    { group: 'credentials', fields: CHANNEL_CREDENTIAL_FIELDS[channelType], values: credentials },
    { group: 'config', fields: CHANNEL_CONFIG_FIELDS[channelType], values: config },
  ]
  return groups.flatMap(({ group, fields = [], values }) =>
    fields
      .filter(({ key, required }) => required && (isEmpty(values[key]) || String(values[key]) === ''))
      .map(({ key }) => ({ group, key })),
  )
}
