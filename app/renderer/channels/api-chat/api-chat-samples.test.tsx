import { execFileSync } from 'node:child_process'
import { createHmac } from 'node:crypto'
import { beforeAll, expect, test } from 'vitest'
import { translator } from '@/foundation/texts/translator'
import { buildApiChatIntegrationGuide, buildInboundCurlSample } from './api-chat-samples'
import { verifyReply } from './verify-reply.sample'

beforeAll(() => translator.load())

const EVENT = { id: 'e1', type: 'message.created', external_conversation_id: 'c', content: 'Chào bạn' }

function reply(changes: object = {}, event: object = EVENT) {
  const rawBody = new TextEncoder().encode(JSON.stringify(event))
  const hex = createHmac('sha256', 'tmsig_1').update('1000.').update(rawBody).digest('hex')
  return {
    rawBody,
    timestamp: '1000',
    signature: `sha256=${hex}`,
    eventId: 'e1',
    secret: 'tmsig_1',
    maxClockSkewSeconds: 300,
    nowSeconds: 1300,
    ...changes,
  }
}

test('the verifier sample accepts a genuine reply', () => {
  expect(verifyReply(reply())).toEqual(EVENT)
})

test.each([
  ['another secret', reply({ secret: 'tmsig_2' })],
  ['an empty secret', reply({ secret: '' })],
  ['an expired timestamp', reply({ nowSeconds: 1301 })],
  ['an invalid timestamp', reply({ timestamp: '1000.0' })],
  ['an uppercase signature', reply({ signature: reply().signature.toUpperCase() })],
  ['a changed body', reply({ rawBody: new TextEncoder().encode('{}') })],
  ['another event id', reply({ eventId: 'e2' })],
  ['an event of another type', reply({}, { ...EVENT, type: 'ping' })],
])('the verifier sample rejects %s', (_, given) => {
  expect(verifyReply(given)).toBeNull()
})

test('the curl sample escapes quotes for the shell', () => {
  const command = buildInboundCurlSample('https://a.example/x', "It's here")
  const read = execFileSync('sh', ['-c', `curl() { printf '%s\\n' "$@"; }\n${command}`], { encoding: 'utf8' })
  expect(JSON.parse(read.trim().split('\n').at(-1) ?? '')).toMatchObject({ content: "It's here" })
})

test('the guide contains the real URLs once the channel is saved, but no secrets', () => {
  const channel = {
    inboundUrl: 'https://a.example/in',
    deliveriesUrl: 'https://a.example/out?id=<EVENT_UUID>',
    webhookUrl: '',
  }
  const before = buildApiChatIntegrationGuide(channel, translator.t)
  expect(before).toContain('POST $TAVELMIR_BASE_URL/public/api-chat/<CHANNEL_UUID>/messages\n')
  expect(before).not.toContain('a.example')
  const after = buildApiChatIntegrationGuide({ ...channel, channelId: 'c1' }, translator.t)
  expect(after).toContain('- Channel UUID (public): c1\n- Inbound API URL: POST https://a.example/in\n')
  expect(after).toContain('- Partner Webhook URL (HTTPS): Not configured\n\n## ')
  expect(after.endsWith('"Authorization: Bearer $API_CHAT_SERVER_KEY"\n```')).toBe(true)
})
