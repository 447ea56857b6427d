import { randomUUID } from 'node:crypto'
import type { ChannelInstance } from '@/channels/channel-instance'
import type { ChatHistoryMessage } from '@/chat/chat-message'
import type { WebchatConfig, WebchatMessage, WebchatSettings } from '@/webchat/protocol'
import { allow, type Call, defineArea, notFound, RequestError } from '../area'
import { type Conversation, createConversation, Run } from '../chat-run'
import { DashboardFiles, dashboardFolder } from '../dashboard-files'
import type { InboxConversation } from '../samples/inbox'
import { sampleShop } from '../samples/shop'
import { answerVisitor } from '../samples/webchat-answers'
import { recordingSend } from '../trace-recorder'
import { agents } from './agents'
import { channels } from './channels'
import { chat } from './chat'
import { customerWrites, handlingModeOf, inbox, notifyClients } from './inbox'
import { people } from './people'

export interface WebchatState {
  settings: WebchatSettings
  /** By token. */
  visitors: Map<string, Visitor>
}

interface Visitor {
  channelId: string
  /** Created with the first message, because most visitors never write one. */
  conversation?: InboxConversation & { session: Conversation }
  /** The ids of all received messages. After a lost response the widget sends a message again. */
  receivedIds: Set<string>
}

type WebchatCall = Call<WebchatState>

/** The API of the chat widget on customers' sites, and a sample shop that contains the widget. */
export const webchat = defineArea<WebchatState>({
  name: 'webchat',
  seed: () => ({
    settings: {
      request_timeout_seconds: 15,
      poll_interval_seconds: 2,
      reconnect_delay_seconds: 2,
      message_max_bytes: 4000,
    },
    visitors: new Map(),
  }),
  isFor: (call) => findChannel(call) !== undefined,
  routes: {
    'OPTIONS /public/webchat/:channel/*operation': allow('anyone', () => {
      const headers = { 'access-control-allow-headers': 'authorization, content-type', 'access-control-max-age': '600' }
      return new Response(null, { status: 204, headers })
    }),
    'GET /public/webchat/:channel/config': allow('anyone', (call): WebchatConfig => {
      const { display_name, config } = channelOf(call)
      return {
        display_name: display_name ?? '',
        greeting: String(config?.greeting ?? ''),
        primary_color: String(config?.primary_color ?? ''),
        settings: call.state.settings,
      }
    }),
    'POST /public/webchat/:channel/visitors': allow('anyone', (call) => {
      const token = randomUUID()
      call.state.visitors.set(token, { channelId: channelOf(call).id, receivedIds: new Set() })
      return { token, created_at: new Date().toISOString() }
    }),
    'POST /public/webchat/:channel/messages': allow('anyone', (call) => {
      const visitor = visitorOf(call)
      const id = String(call.params.client_message_id ?? '')
      const content = String(call.params.content ?? '').trim()
      if (!id || !content) throw new RequestError('INVALID_REQUEST', 'client_message_id and content are required')
      if (Buffer.byteLength(content) > call.state.settings.message_max_bytes)
        throw new RequestError('INVALID_REQUEST', 'The message is too long', 413)
      if (!visitor.receivedIds.has(id)) receiveMessage(call, visitor, content)
      visitor.receivedIds.add(id)
      return { client_message_id: id }
    }),
    'GET /public/webchat/:channel/messages': allow('anyone', (call) => {
      const stored = visitorOf(call).conversation?.messages ?? []
      // The cursor and the ids are times. Positions would be reused after the staff has cleared a conversation.
      const cursor = Number(call.query.get('cursor')) || 0
      const timeOf = ({ created_at = '' }: { created_at?: string }) => Date.parse(created_at)
      const messages = stored.filter((message) => timeOf(message) > cursor)
      const last = messages.at(-1)
      return {
        messages: messages
          .map((message): WebchatMessage => {
            const { role, created_at } = message
            const content = textOf(message, call.request.url)
            return { id: String(timeOf(message)), role: role === 'user' ? 'visitor' : role, content, created_at }
          })
          .filter(({ role, content }) => role !== 'tool' && content),
        cursor: String(last ? timeOf(last) : cursor),
      }
    }),
    'GET /webchat-frame.html': allow('anyone', async (call) => {
      const page = await new DashboardFiles(dashboardFolder).serve('/webchat-frame.html')
      const sites = allowedOrigins(channelOf(call)).join(' ')
      page.headers.set('content-security-policy', `frame-ancestors 'self' ${sites}`)
      return page
    }),
    'GET /sample-shop': allow('anyone', ({ query }) =>
      sampleShop(query.get('lang') === 'vi' ? 'vi' : 'en', query.get('channel') ?? undefined),
    ),
  },
})

function findChannel({
  path,
  query,
  stateOf,
}: Pick<WebchatCall, 'path' | 'query' | 'stateOf'>): ChannelInstance | undefined {
  // Some sites write the id in capital letters.
  const id = (path.channel ?? query.get('channel'))?.toLowerCase()
  return stateOf(channels).channels.find(({ instance }) => instance.id === id)?.instance
}

/** Returns the channel of a request. Throws if it is disabled, or if the calling site isn't allowed to use it. */
function channelOf(call: WebchatCall): ChannelInstance {
  const channel = findChannel(call)
  if (channel?.channel_type !== 'webchat' || !channel.enabled) throw notFound('Channel')
  if (isOwnPage(call.request)) return channel
  const origin = call.request.headers.get('origin') ?? ''
  if (!allowedOrigins(channel).includes(origin))
    throw new RequestError('FORBIDDEN', `${origin} is not among the allowed websites of this channel`)
  return channel
}

/**
 * Whether a request comes from a page of this server, such as the sample shop. The development server changes the
 * `Host` header, so that only `Sec-Fetch-Site` shows it there.
 */
function isOwnPage({ headers }: Request): boolean {
  const [origin, host] = [headers.get('origin'), headers.get('host')]
  return !origin || origin === `http://${host}` || headers.get('sec-fetch-site') === 'same-origin'
}

function allowedOrigins({ config }: ChannelInstance): string[] {
  return (config?.allowed_origins as string[] | undefined) ?? []
}

/** The widget only shows text, so files from the staff are sent as URLs. */
function textOf({ content, media_refs = [] }: ChatHistoryMessage, base: string): string {
  const files = media_refs.map(({ file_name, download_url = '' }) => `${file_name}: ${new URL(download_url, base)}`)
  return [content, ...files].filter(Boolean).join('\n')
}

function visitorOf(call: WebchatCall): Visitor {
  const channel = channelOf(call)
  const token = call.request.headers.get('authorization')?.replace(/^Bearer /, '')
  const visitor = call.state.visitors.get(token ?? '')
  if (visitor?.channelId !== channel.id) throw new RequestError('UNAUTHORIZED', 'Unknown visitor')
  return visitor
}

/** Stores a visitor's message in the inbox, and queues the answer of the channel's agent. */
function receiveMessage(call: WebchatCall, visitor: Visitor, content: string) {
  const { stateOf, send, workspace } = call
  const channel = channelOf(call)
  const { conversations, pace } = stateOf(chat)
  // The previous conversation may have been deleted together with its agent.
  if (!visitor.conversation || !stateOf(inbox).conversations.includes(visitor.conversation))
    visitor.conversation = newConversation(call, channel)
  const { conversation } = visitor
  const { session } = conversation
  const notifyChat = () => send('chat', { type: 'message', sessionKey: session.key })
  // Restores the chat session, which the staff may have deleted.
  conversations.set(session.key, session)
  customerWrites({ state: stateOf(inbox), send }, conversation.id, content)
  notifyChat()
  session.idle = session.idle.then(async () => {
    if (handlingModeOf(conversation, call) === 'human') return
    const sendAndRecord = recordingSend({ stateOf, send, params: { message: content } })
    await new Run({ conversation: session, send: sendAndRecord, pace }).play((run) =>
      answerVisitor(run, content, workspace),
    )
    notifyChat()
    notifyClients(call, conversation, 'transcript')
  })
}

function newConversation(
  { stateOf }: WebchatCall,
  { id, agent_id, name }: ChannelInstance,
): NonNullable<Visitor['conversation']> {
  const agent = stateOf(agents).agents.find((one) => one.id === agent_id)
  const agentKey = agent?.agent_key ?? ''
  const visitor = randomUUID().slice(0, 8)
  const displayName = `Visitor ${visitor.slice(0, 4)}`
  const session = createConversation({
    key: `agent:${agentKey}:${name}:direct:${visitor}`,
    agentKey,
    agentName: agent?.display_name,
    channel: name,
    metadata: { display_name: displayName, peer_kind: 'direct' },
  })
  const conversation = {
    id: randomUUID(),
    channelId: id,
    displayName,
    externalChatId: visitor,
    mode: 'ai' as const,
    status: 'eligible',
    session,
    get messages() {
      return session.messages
    },
  }
  stateOf(inbox).conversations.push(conversation)
  stateOf(people).contacts.unshift({
    id: conversation.id,
    sender_id: visitor,
    display_name: displayName,
    channel_type: 'webchat',
    contact_type: 'user',
    last_seen_at: session.updated,
  })
  return conversation
}
