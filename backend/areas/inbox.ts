import { randomUUID } from 'node:crypto'
import { setTimeout as wait } from 'node:timers/promises'
import type { ChatHistoryMessage } from '@/chat/chat-message'
import type { ChannelRuntime, HandlingMode } from '@/inbox/conversations/inbox-conversation'
import { type Area, byId, type Call, defineArea, notFound, pageOf, Refusal } from '../area'
import { storeMessage } from '../chat-run'
import { mediaRef } from '../media'
import { type InboxTalk, lotusTalks } from '../samples/inbox'
import { fold } from '../search'
import { agents } from './agents'
import { type ChannelsState, channels, statusOf } from './channels'
import { customerOf, customers } from './customers'
import { people } from './people'

export interface InboxState {
  talks: InboxTalk[]
}

type InboxCall = Call<InboxState>
type OtherAreas = Pick<InboxCall, 'of'>

/** The conversations with customers on all channels. */
export const inbox: Area<InboxState> = defineArea<InboxState>({
  name: 'inbox',
  seed: ({ slug }) => ({ talks: slug === 'lotus-coffee' ? lotusTalks() : [] }),
  routes: {
    'GET /v1/customer-inbox/conversations': (call) => {
      const { state, query } = call
      const within = state.talks.filter((talk) => matchesSharedFilters(talk, call))
      const found = within.filter((talk) => matchesTabFilters(talk, call)).sort((a, b) => lastTime(b) - lastTime(a))
      return {
        conversations: pageOf(found, query, 30).map((talk) => conversationRow(talk, call)),
        total: found.length,
        unread_total: within.filter(({ unread }) => unread).length,
      }
    },
    'GET /v1/customer-inbox/conversations/:id/messages': (call) => {
      const talk = talkOf(call)
      const before = call.query.get('before')
      const limit = Number(call.query.get('limit')) || 40
      const all = before ? talk.messages.filter(({ created_at = '' }) => created_at < before) : talk.messages
      const letters = talk.messages.reduce((sum, { content }) => sum + content.length, 0)
      return {
        messages: all.slice(-limit),
        has_more: all.length > limit,
        conversation: conversationRow(talk, call),
        usage: { context_tokens: 4200 + letters, context_window: 128_000, total_tokens: 9100 + letters * 14 },
      }
    },
    'POST /v1/customer-inbox/conversations/:id/reply': (call) => {
      const talk = talkOf(call)
      const content = String(call.params.content ?? '')
      const media = (call.params.media_ids ?? []).map(String).map(mediaRef)
      if (!content.trim() && media.length === 0) throw new Refusal('INVALID_REQUEST', 'The reply is empty')
      if (!runtimeOf(talk, call.of(channels)).available)
        throw new Refusal('UNAVAILABLE', 'The channel of this conversation is not connected')
      if (handlingModeOf(talk, call) === 'ai' || !talk.assigneeId) talk.assigneeId = call.user.id
      talk.mode = 'human'
      talk.session?.run?.stop()
      talk.unread = false
      addMessage(talk, {
        role: 'assistant',
        visibility: 'human_operator',
        content,
        ...(media.length && { media_refs: media }),
      })
      notifyClients(call, talk, 'transcript')
    },
    'POST /v1/customer-inbox/conversations/:id/return-to-ai': (call) => {
      if (handlingModeOf({ ...talkOf(call), mode: 'ai' }, call) === 'human')
        throw new Refusal('FAILED_PRECONDITION', 'No AI assistant answers on this channel')
      updateTalk(call, { mode: 'ai', statusReason: undefined })
    },
    'POST /v1/customer-inbox/conversations/:id/unread': (call) => updateTalk(call, { unread: true }),
    'POST /v1/customer-inbox/conversations/:id/assign': (call) => {
      const { clear, user_id } = call.params
      if (!clear && !call.of(people).users.some(({ id }) => id === user_id)) throw notFound('User')
      updateTalk(call, { assigneeId: clear ? undefined : user_id })
    },
    'PATCH /v1/customer-inbox/conversations/:id/custom-name': (call) => {
      const name = String(call.params.custom_name ?? '').trim()
      if ([...name].length > 120) throw new Refusal('INVALID_REQUEST', 'The nickname is longer than 120 characters')
      return { conversation: conversationRow(updateTalk(call, { customName: name || undefined }), call) }
    },
    'POST /v1/customer-inbox/conversations/:id/customer': (call) => {
      linkCustomer(call, talkOf(call).id, String(call.params.customer_id))
    },
    'POST /v1/customer-inbox/conversations/:id/summarize': async (call) => {
      const talk = talkOf(call)
      if (talk.isNeverSummarized) await wait(600_000, undefined, { ref: false })
      if (talk.messages.length < 2) return { status: 'noise_filtered' }
      if (Date.parse(talk.summary?.generatedAt ?? '') > lastTime(talk)) return { status: 'already_current' }
      await wait(1000)
      const [first, last] = [talk.messages[0], talk.messages.at(-1)]
      updateTalk(call, {
        summary: {
          source: 'manual',
          generatedAt: new Date().toISOString(),
          details: {
            summary: `The customer began with "${first?.content}". The latest message is "${last?.content}".`,
            sentiment: 'neutral',
            open_issues:
              handlingModeOf(talk, call) === 'human' ? ['The customer waits for an answer of the staff'] : [],
            next_action: 'Answer the latest message',
            key_facts: { Messages: String(talk.messages.length) },
          },
        },
      })
      return { status: 'updated' }
    },
  },
})

/** Stores a customer's message, and notifies the staff. */
export function customerWrites(call: Pick<InboxCall, 'state' | 'send'>, id: string, content: string) {
  const talk = byId(call.state.talks, id, 'Conversation')
  talk.unread = true
  addMessage(talk, { role: 'user', content })
  notifyClients(call, talk, 'transcript')
}

export function linkCustomer(call: Pick<Call<unknown>, 'of' | 'send'>, talkId: string, id: string) {
  const customer = customerOf(call.of(customers), id)
  if (customer.status === 'archived')
    throw new Refusal('FAILED_PRECONDITION', 'An archived customer cannot be linked to a conversation', 409)
  const talk = byId(call.of(inbox).talks, talkId, 'Conversation')
  talk.customerId = customer.id
  notifyClients(call, talk)
}

function talkOf({ state, path }: InboxCall): InboxTalk {
  return byId(state.talks, path.id, 'Conversation')
}

function updateTalk(call: InboxCall, changes: Partial<InboxTalk>): InboxTalk {
  const talk = Object.assign(talkOf(call), changes)
  notifyClients(call, talk)
  return talk
}

function addMessage(talk: InboxTalk, message: ChatHistoryMessage) {
  storeMessage(talk.session ?? talk, { id: randomUUID(), ...message })
}

export function notifyClients({ send }: Pick<InboxCall, 'send'>, { id }: InboxTalk, alsoPhase?: 'transcript') {
  for (const phase of ['aggregate', alsoPhase]) if (phase) send('customer_inbox.updated', { conversationId: id, phase })
}

function lastTime({ messages }: InboxTalk): number {
  return Date.parse(messages.at(-1)?.created_at ?? '') || 0
}

function isInbound({ role }: ChatHistoryMessage): boolean {
  return role === 'user'
}

/** Applies the filters that all tabs share. The unread counter uses only these, so that it is the same on each tab. */
function matchesSharedFilters(talk: InboxTalk, { query, of }: InboxCall): boolean {
  const channel = of(channels).channels.find(({ instance }) => instance.id === talk.channelId)?.instance
  const text = [talk.displayName, talk.customName, ...talk.messages.map(({ content }) => content)].join('\n')
  const given = (name: string, value: string | undefined) => (query.get(name) ?? value) === value
  return (
    channel?.purpose !== 'internal' &&
    given('channel_instance_id', talk.channelId) &&
    given('channel_type', channel?.channel_type) &&
    given('peer_kind', talk.isGroup ? 'group' : 'direct') &&
    given('status', talk.status) &&
    (!query.get('search') || fold(text).includes(fold(query.get('search') ?? '')))
  )
}

/** Returns who answers a conversation. Without an active assistant on the channel it is always the staff. */
export function handlingModeOf({ channelId, mode }: InboxTalk, { of }: OtherAreas): HandlingMode {
  const channel = of(channels).channels.find(({ instance }) => instance.id === channelId)?.instance
  const agent = of(agents).agents.find(({ id }) => id === channel?.agent_id)
  const isAnswered = agent && agent.status !== 'inactive' && channel?.config?.ai_auto_reply !== false
  return isAnswered ? mode : 'human'
}

function matchesTabFilters(talk: InboxTalk, call: InboxCall): boolean {
  const { query, user } = call
  const mode = handlingModeOf(talk, call)
  const last = talk.messages.findLast(({ content, role }) => content && role !== 'tool')
  return (
    (query.get('handling_mode') ?? mode) === mode &&
    (!query.get('awaiting_reply') || (last !== undefined && isInbound(last))) &&
    (!query.get('unread_only') || talk.unread === true) &&
    (!query.get('assignee') || talk.assigneeId === user.id)
  )
}

function runtimeOf({ channelId }: InboxTalk, state: ChannelsState): ChannelRuntime {
  const channel = state.channels.find(({ instance }) => instance.id === channelId)
  if (!channel) return { available: false, state: 'unavailable' }
  if (!channel.instance.enabled) return { available: false, state: 'disabled' }
  if (!channel.instance.has_credentials)
    return { available: false, state: 'failed', failureKind: 'auth', remediationCode: 'reauth', retryable: false }
  const { running, state: word, failure_kind, remediation, retryable } = statusOf(state, channel)
  return { available: running, state: word, failureKind: failure_kind, remediationCode: remediation?.code, retryable }
}

export function conversationRow(talk: InboxTalk, { of }: OtherAreas) {
  const channel = of(channels).channels.find(({ instance }) => instance.id === talk.channelId)?.instance
  const agent = of(agents).agents.find(({ id }) => id === channel?.agent_id)
  const customer = of(customers).customers.find(({ id }) => id === talk.customerId)
  const assignee = of(people).users.find(({ id }) => id === talk.assigneeId)
  const spoken = talk.messages.filter(({ role, content, media_refs }) => role !== 'tool' && (content || media_refs))
  const last = spoken.at(-1)
  return {
    id: talk.id,
    display_name: talk.displayName || undefined,
    custom_name: talk.customName,
    channel_instance_id: talk.channelId,
    channel_display_name: channel?.display_name,
    channel_type: channel?.channel_type,
    peer_kind: talk.isGroup ? 'group' : 'direct',
    external_chat_id: talk.externalChatId,
    metadata: talk.metadata,
    agent_name: agent?.display_name,
    handling_mode: handlingModeOf(talk, { of }),
    last_message_preview: last?.content || (last?.media_refs?.length ? `<media:${last.media_refs[0]?.kind}>` : ''),
    last_seen_at: last?.created_at,
    last_inbound_at: spoken.findLast(isInbound)?.created_at,
    last_outbound_at: spoken.findLast((message) => !isInbound(message))?.created_at,
    status: talk.status,
    status_reason: talk.statusReason,
    channelRuntime: runtimeOf(talk, of(channels)),
    unread: talk.unread ?? false,
    assigneeUserId: assignee?.id,
    assigneeName: assignee?.display_name,
    contact_hint: talk.contactHint,
    summary: talk.summary?.details.summary,
    summaryDetails: talk.summary?.details,
    summary_generated_at: talk.summary?.generatedAt,
    summary_source: talk.summary?.source,
    customer: customer && {
      id: customer.id,
      display_name: customer.display_name,
      email: customer.email,
      phone: customer.phone,
      gender: customer.gender,
      status: customer.status,
    },
  }
}
