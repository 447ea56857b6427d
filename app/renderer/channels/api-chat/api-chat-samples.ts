import type { FullTextKey, TextNamespaces } from '@/foundation/texts/translator'
import verifier from './verify-reply.sample.js?raw'

/** Placeholders for samples that are shown before the channel is saved. */
const PLACEHOLDER_ID = '<CHANNEL_UUID>'
const PLACEHOLDER_BASE = '$TAVELMIR_BASE_URL'

export const inboundPath = (channelId = PLACEHOLDER_ID) => `/public/api-chat/${channelId}/messages`
export const deliveriesPath = (channelId = PLACEHOLDER_ID) => `/public/api-chat/${channelId}/deliveries`
export const DELIVERY_QUERY = '?id=<EVENT_UUID>'

export const HMAC_FORMULA =
  'HMAC-SHA256(key = UTF8(signing_secret), data = UTF8(timestamp + ".") || raw_http_body_bytes)'

export const VERIFIER_SAMPLE = verifier.trimEnd()

function inboundPayload(content: string) {
  return {
    external_conversation_id: 'support-order-demo',
    external_message_id: 'partner-message-demo-001',
    external_sender_id: 'partner-user-demo',
    content,
  }
}

export function buildInboundPayloadSample(message: string): string {
  return JSON.stringify(inboundPayload(message), null, 2)
}

export function buildWebhookReplySample(reply: string): string {
  const event = {
    id: '<event-uuid>',
    type: 'message.created',
    external_conversation_id: 'support-order-demo',
    content: reply,
  }
  return JSON.stringify(event, null, 2)
}

export function buildInboundCurlSample(inboundUrl: string, message: string): string {
  // Within single quotes a shell has no escapes: close the string, add an escaped quote, and reopen it.
  const body = JSON.stringify(inboundPayload(message)).replaceAll("'", "'\\''")
  return [
    `curl --fail-with-body "${inboundUrl || PLACEHOLDER_BASE + inboundPath()}" \\`,
    '  -H "Authorization: Bearer $API_CHAT_SERVER_KEY" \\',
    "  -H 'Content-Type: application/json' \\",
    `  --data '${body}'`,
  ].join('\n')
}

export function buildDeliveryLookupCurlSample(deliveriesUrl: string): string {
  return [
    `curl --fail-with-body "${deliveriesUrl || PLACEHOLDER_BASE + deliveriesPath() + DELIVERY_QUERY}" \\`,
    '  -H "Authorization: Bearer $API_CHAT_SERVER_KEY"',
  ].join('\n')
}

/** The inbound and the deliveries URL are empty until the channel is saved. */
interface ApiChatEndpoints {
  channelId?: string
  inboundUrl: string
  deliveriesUrl: string
  /** Where the partner receives replies. */
  webhookUrl: string
}

/** The whole guide for a partner's developers, as Markdown. It contains no secrets. */
export function buildApiChatIntegrationGuide(channel: ApiChatEndpoints, t: (key: FullTextKey) => string) {
  const doc = (key: keyof TextNamespaces['api-chat']['integration']['guideDoc']) =>
    t(`api-chat:integration.guideDoc.${key}`)
  const { channelId, webhookUrl } = channel
  const inboundUrl = (channelId && channel.inboundUrl) || PLACEHOLDER_BASE + inboundPath()
  const deliveriesUrl = (channelId && channel.deliveriesUrl) || PLACEHOLDER_BASE + deliveriesPath() + DELIVERY_QUERY
  const fence = (language: string, code: string) => `\`\`\`${language}\n${code}\n\`\`\``
  const message = t('api-chat:integration.inboundTab.sampleMessage')
  const reply = t('api-chat:integration.webhookTab.sampleReply')

  return [
    `# ${doc('title')}`,
    `## ${doc('scopeHeading')}\n${t('api-chat:operatorOnlyNotice')}\n${t('api-chat:integration.scopeDetails')}`,
    [
      `## ${doc('channelHeading')}`,
      `- ${channelId ? `${doc('channelIdLabel')}: ${channelId}` : doc('pendingChannelNote')}`,
      `- ${doc('inboundUrlLabel')}: POST ${inboundUrl}`,
      `- ${doc('deliveriesUrlLabel')}: GET ${deliveriesUrl}`,
      `- ${doc('webhookUrlLabel')}: ${webhookUrl || t('api-chat:integration.webhookNotConfigured')}`,
    ].join('\n'),
    `## ${doc('credentialsHeading')}\n${doc('credentialsNote')}`,
    `## ${doc('httpsHeading')}\n${doc('httpsRules')}`,
    `## ${doc('inboundHeading')}\n${doc('inboundRules')}`,
    fence('json', buildInboundPayloadSample(message)),
    fence('bash', buildInboundCurlSample(inboundUrl, message)),
    `## ${doc('webhookHeading')}\n${doc('webhookRules')}`,
    fence('text', HMAC_FORMULA),
    fence('json', buildWebhookReplySample(reply)),
    fence('js', VERIFIER_SAMPLE),
    `## ${doc('dedupeHeading')}\n${doc('dedupeRules')}`,
    `## ${doc('retryHeading')}\n${doc('retryRules')}`,
    fence('bash', buildDeliveryLookupCurlSample(deliveriesUrl)),
  ].join('\n\n')
}
