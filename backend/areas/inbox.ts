import { randomUUID } from 'node:crypto'
import { setTimeout as wait } from 'node:timers/promises'
import type { ChatHistoryMessage } from '@/chat/chat-message'
import type { ChannelRuntime, HandlingMode } from '@/inbox/conversations/inbox-conversation'
import { type Area, byId, type Call, defineArea, notFound, pageOf, RequestError } from '../area'
import { storeMessage } from '../chat-run'
import { mediaRef } from '../media'
import { type InboxConversation, lotusInbox } from '../samples/inbox'
import { fold } from '../search'
import { agents } from './agents'
import { type ChannelsState, channels, statusOf } from './channels'
import { customerOf, customers } from './customers'
import { people } from './people'

export interface InboxState {
  conversations: InboxConversation[]
}

type InboxCall = Call<InboxState>
type OtherAreas = Pick<InboxCall, 'stateOf'>

/** The conversations with customers on all channels. */
export const inbox: Area<InboxState> = defineArea<InboxState>({
  name: 'inbox',
  seed: ({ slug }) => ({ conversations: slug === 'lotus-coffee' ? lotusInbox() : [] }),
  routes: {
    'GET /v1/customer-inbox/conversations': (call) => {
      const { state, query } = call
      const within = state.conversations.filter((conversation) => matchesSharedFilters(conversation, call))
      const found = within
        .filter((conversation) => matchesTabFilters(conversation, call))
        .sort((a, b) => lastTime(b) - lastTime(a))
      return {
        conversations: pageOf(found, query, 30).map((conversation) => conversationRow(conversation, call)),
        total: found.length,
        unread_total: within.filter(({ unread }) => unread).length,
      }
    },
    'GET /v1/customer-inbox/conversations/:id/messages': (call) => {
      const conversation = conversationOf(call)
      const before = call.query.get('before')
      const limit = Number(call.query.get('limit')) || 40
      const all = before
        ? conversation.messages.filter(({ created_at = '' }) => created_at < before)
        : conversation.messages
      const letters = conversation.messages.reduce((sum, { content }) => sum + content.length, 0)
      return {
        messages: all.slice(-limit),
        has_more: all.length > limit,
        conversation: conversationRow(conversation, call),
        usage: { context_tokens: 4200 + letters, context_window: 128_000, total_tokens: 9100 + letters * 14 },
      }
    },
    'POST /v1/customer-inbox/conversations/:id/reply': (call) => {
      const conversation = conversationOf(call)
      const content = String(call.params.content ?? '')
      const media = (call.params.media_ids ?? []).map(String).map(mediaRef)
      if (!content.trim() && media.length === 0) throw new RequestError('INVALID_REQUEST', 'The reply is empty')
      if (!runtimeOf(conversation, call.stateOf(channels)).available)
        throw new RequestError('UNAVAILABLE', 'The channel of this conversation is not connected')
      if (handlingModeOf(conversation, call) === 'ai' || !conversation.assigneeId)
        conversation.assigneeId = call.user.id
      conversation.mode = 'human'
      conversation.session?.run?.stop()
      conversation.unread = false
      addMessage(conversation, {
        role: 'assistant',
        visibility: 'human_operator',
        content,
        ...(media.length && { media_refs: media }),
      })
      notifyClients(call, conversation, 'transcript')
    },
    'POST /v1/customer-inbox/conversations/:id/return-to-ai': (call) => {
      if (handlingModeOf({ ...conversationOf(call), mode: 'ai' }, call) === 'human')
        throw new RequestError('FAILED_PRECONDITION', 'No AI assistant answers on this channel')
      updateConversation(call, { mode: 'ai', statusReason: undefined })
    },
    'POST /v1/customer-inbox/conversations/:id/unread': (call) => updateConversation(call, { unread: true }),
    'POST /v1/customer-inbox/conversations/:id/assign': (call) => {
      const { clear, user_id } = call.params
      if (!clear && !call.stateOf(people).users.some(({ id }) => id === user_id)) throw notFound('User')
      updateConversation(call, { assigneeId: clear ? undefined : user_id })
    },
    'PATCH /v1/customer-inbox/conversations/:id/custom-name': (call) => {
      const name = String(call.params.custom_name ?? '').trim()
      if ([...name].length > 120)
        throw new RequestError('INVALID_REQUEST', 'The nickname is longer than 120 characters')
      return { conversation: conversationRow(updateConversation(call, { customName: name || undefined }), call) }
    },
    'POST /v1/customer-inbox/conversations/:id/customer': (call) => {
      linkCustomer(call, conversationOf(call).id, String(call.params.customer_id))
    },
    'POST /v1/customer-inbox/conversations/:id/summarize': async (call) => {
      const conversation = conversationOf(call)
      if (conversation.isNeverSummarized) await wait(600_000, undefined, { ref: false })
      if (conversation.messages.length < 2) return { status: 'noise_filtered' }
      if (Date.parse(conversation.summary?.generatedAt ?? '') > lastTime(conversation))
        return { status: 'already_current' }
      await wait(1000)
      const [first, last] = [conversation.messages[0], conversation.messages.at(-1)]
      updateConversation(call, {
        summary: {
          source: 'manual',
          generatedAt: new Date().toISOString(),
          details: {
            summary: `The customer began with "${first?.content}". The latest message is "${last?.content}".`,
            sentiment: 'neutral',
            open_issues:
              handlingModeOf(conversation, call) === 'human' ? ['The customer waits for an answer of the staff'] : [],
            next_action: 'Answer the latest message',
            key_facts: { Messages: String(conversation.messages.length) },
          },
        },
      })
      return { status: 'updated' }
    },
  },
})

/** Stores a customer's message, and notifies the staff. */
export function customerWrites(call: Pick<InboxCall, 'state' | 'send'>, id: string, content: string) {
  const conversation = byId(call.state.conversations, id, 'Conversation')
  conversation.unread = true
  addMessage(conversation, { role: 'user', content })
  notifyClients(call, conversation, 'transcript')
}

export function linkCustomer(call: Pick<Call<unknown>, 'stateOf' | 'send'>, conversationId: string, id: string) {
  const customer = customerOf(call.stateOf(customers), id)
  if (customer.status === 'archived')
    throw new RequestError('FAILED_PRECONDITION', 'An archived customer cannot be linked to a conversation', 409)
  const conversation = byId(call.stateOf(inbox).conversations, conversationId, 'Conversation')
  conversation.customerId = customer.id
  notifyClients(call, conversation)
}

function conversationOf({ state, path }: InboxCall): InboxConversation {
  return byId(state.conversations, path.id, 'Conversation')
}

function updateConversation(call: InboxCall, changes: Partial<InboxConversation>): InboxConversation {
  const conversation = Object.assign(conversationOf(call), changes)
  notifyClients(call, conversation)
  return conversation
}

function addMessage(conversation: InboxConversation, message: ChatHistoryMessage) {
  storeMessage(conversation.session ?? conversation, { id: randomUUID(), ...message })
}

export function notifyClients({ send }: Pick<InboxCall, 'send'>, { id }: InboxConversation, alsoPhase?: 'transcript') {
  for (const phase of ['aggregate', alsoPhase]) if (phase) send('customer_inbox.updated', { conversationId: id, phase })
}

function lastTime({ messages }: InboxConversation): number {
  return Date.parse(messages.at(-1)?.created_at ?? '') || 0
}

function isInbound({ role }: ChatHistoryMessage): boolean {
  return role === 'user'
}

/** Applies the filters that all tabs share. The unread counter uses only these, so that it is the same on each tab. */
function matchesSharedFilters(conversation: InboxConversation, { query, stateOf }: InboxCall): boolean {
  const channel = stateOf(channels).channels.find(({ instance }) => instance.id === conversation.channelId)?.instance
  const text = [
    conversation.displayName,
    conversation.customName,
    ...conversation.messages.map(({ content }) => content),
  ].join('\n')
  const given = (name: string, value: string | undefined) => (query.get(name) ?? value) === value
  return (
    channel?.purpose !== 'internal' &&
    given('channel_instance_id', conversation.channelId) &&
    given('channel_type', channel?.channel_type) &&
    given('peer_kind', conversation.isGroup ? 'group' : 'direct') &&
    given('status', conversation.status) &&
    (!query.get('search') || fold(text).includes(fold(query.get('search') ?? '')))
  )
}

/** Returns who answers a conversation. Without an active assistant on the channel it is always the staff. */
export function handlingModeOf({ channelId, mode }: InboxConversation, { stateOf }: OtherAreas): HandlingMode {
  const channel = stateOf(channels).channels.find(({ instance }) => instance.id === channelId)?.instance
  const agent = stateOf(agents).agents.find(({ id }) => id === channel?.agent_id)
  const isAnswered = agent && agent.status !== 'inactive' && channel?.config?.ai_auto_reply !== false
  return isAnswered ? mode : 'human'
}

function matchesTabFilters(conversation: InboxConversation, call: InboxCall): boolean {
  const { query, user } = call
  const mode = handlingModeOf(conversation, call)
  const last = conversation.messages.findLast(({ content, role }) => content && role !== 'tool')
  return (
    (query.get('handling_mode') ?? mode) === mode &&
    (!query.get('awaiting_reply') || (last !== undefined && isInbound(last))) &&
    (!query.get('unread_only') || conversation.unread === true) &&
    (!query.get('assignee') || conversation.assigneeId === user.id)
  )
}

function runtimeOf({ channelId }: InboxConversation, state: ChannelsState): ChannelRuntime {
  const channel = state.channels.find(({ instance }) => instance.id === channelId)
  if (!channel) return { available: false, state: 'unavailable' }
  if (!channel.instance.enabled) return { available: false, state: 'disabled' }
  if (!channel.instance.has_credentials)
    return { available: false, state: 'failed', failureKind: 'auth', remediationCode: 'reauth', retryable: false }
  const { running, state: word, failure_kind, remediation, retryable } = statusOf(state, channel)
  return { available: running, state: word, failureKind: failure_kind, remediationCode: remediation?.code, retryable }
}

export function conversationRow(conversation: InboxConversation, { stateOf }: OtherAreas) {
  const channel = stateOf(channels).channels.find(({ instance }) => instance.id === conversation.channelId)?.instance
  const agent = stateOf(agents).agents.find(({ id }) => id === channel?.agent_id)
  const customer = stateOf(customers).customers.find(({ id }) => id === conversation.customerId)
  const assignee = stateOf(people).users.find(({ id }) => id === conversation.assigneeId)
  const spoken = conversation.messages.filter(
    ({ role, content, media_refs }) => role !== 'tool' && (content || media_refs),
  )
  const last = spoken.at(-1)
  return {
    id: conversation.id,
    display_name: conversation.displayName || undefined,
    custom_name: conversation.customName,
    channel_instance_id: conversation.channelId,
    channel_display_name: channel?.display_name,
    channel_type: channel?.channel_type,
    peer_kind: conversation.isGroup ? 'group' : 'direct',
    external_chat_id: conversation.externalChatId,
    metadata: conversation.metadata,
    agent_name: agent?.display_name,
    handling_mode: handlingModeOf(conversation, { stateOf }),
    last_message_preview: last?.content || (last?.media_refs?.length ? `<media:${last.media_refs[0]?.kind}>` : ''),
    last_seen_at: last?.created_at,
    last_inbound_at: spoken.findLast(isInbound)?.created_at,
    last_outbound_at: spoken.findLast((message) => !isInbound(message))?.created_at,
    status: conversation.status,
    status_reason: conversation.statusReason,
    channelRuntime: runtimeOf(conversation, stateOf(channels)),
    unread: conversation.unread ?? false,
    assigneeUserId: assignee?.id,
    assigneeName: assignee?.display_name,
    contact_hint: conversation.contactHint,
    summary: conversation.summary?.details.summary,
    summaryDetails: conversation.summary?.details,
    summary_generated_at: conversation.summary?.generatedAt,
    summary_source: conversation.summary?.source,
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
