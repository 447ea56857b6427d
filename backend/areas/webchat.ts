import { randomUUID } from 'node:crypto'
import type { ChannelInstance } from '@/channels/channel-instance'
import type { ChatHistoryMessage } from '@/chat/chat-message'
import type { WebchatConfig, WebchatMessage, WebchatSettings } from '@/webchat/protocol'
import { allow, type Call, defineArea, notFound, Refusal } from '../area'
import { type Conversation, createConversation, Run } from '../chat-run'
import { DashboardFiles, dashboardFolder } from '../dashboard-files'
import type { InboxTalk } from '../samples/inbox'
import { sampleShop } from '../samples/shop'
import { answerVisitor } from '../samples/webchat-answers'
import { recording } from '../trace-recorder'
import { agents } from './agents'
import { channels } from './channels'
import { chat } from './chat'
import { customerWrites, inbox, modeOf, tell } from './inbox'
import { people } from './people'

export interface WebchatState {
  settings: WebchatSettings
  /** By their tokens. */
  visitors: Map<string, Visitor>
}

interface Visitor {
  channelId: string
  /** Begins with the first message: most visitors never write one. */
  talk?: InboxTalk & { session: Conversation }
  /** A message that is sent again because its answer was lost is known by its id. */
  taken: Set<string>
}

type WebchatCall = Call<WebchatState>

/** What the widget on customers' sites talks to, and a page of a shop that has it. */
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
      call.state.visitors.set(token, { channelId: channelOf(call).id, taken: new Set() })
      return { token, created_at: new Date().toISOString() }
    }),
    'POST /public/webchat/:channel/messages': allow('anyone', (call) => {
      const visitor = visitorOf(call)
      const id = String(call.params.client_message_id ?? '')
      const content = String(call.params.content ?? '').trim()
      if (!id || !content) throw new Refusal('INVALID_REQUEST', 'client_message_id and content are required')
      if (Buffer.byteLength(content) > call.state.settings.message_max_bytes)
        throw new Refusal('INVALID_REQUEST', 'The message is too long', 413)
      if (!visitor.taken.has(id)) take(call, visitor, content)
      visitor.taken.add(id)
      return { client_message_id: id }
    }),
    'GET /public/webchat/:channel/messages': allow('anyone', (call) => {
      const stored = visitorOf(call).talk?.messages ?? []
      // Times, for the staff may empty a conversation: what comes after that must not be taken for what was there.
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

function findChannel({ path, query, of }: Pick<WebchatCall, 'path' | 'query' | 'of'>): ChannelInstance | undefined {
  // A site may have written the id in capitals.
  const id = (path.channel ?? query.get('channel'))?.toLowerCase()
  return of(channels).channels.find(({ instance }) => instance.id === id)?.instance
}

/** The channel that a request names, if it is open and the page that asks may have its chat. */
function channelOf(call: WebchatCall): ChannelInstance {
  const channel = findChannel(call)
  if (channel?.channel_type !== 'webchat' || !channel.enabled) throw notFound('Channel')
  if (isOwnPage(call.request)) return channel
  const origin = call.request.headers.get('origin') ?? ''
  if (!allowedOrigins(channel).includes(origin))
    throw new Refusal('FORBIDDEN', `${origin} is not among the allowed websites of this channel`)
  return channel
}

/** The sample shop, also behind the development server, which changes the host. */
function isOwnPage({ headers }: Request): boolean {
  const [origin, host] = [headers.get('origin'), headers.get('host')]
  return !origin || origin === `http://${host}` || headers.get('sec-fetch-site') === 'same-origin'
}

function allowedOrigins({ config }: ChannelInstance): string[] {
  return (config?.allowed_origins as string[] | undefined) ?? []
}

/** The widget shows nothing but text, so files of the staff come as addresses. */
function textOf({ content, media_refs = [] }: ChatHistoryMessage, base: string): string {
  const files = media_refs.map(({ file_name, download_url = '' }) => `${file_name}: ${new URL(download_url, base)}`)
  return [content, ...files].filter(Boolean).join('\n')
}

function visitorOf(call: WebchatCall): Visitor {
  const channel = channelOf(call)
  const token = call.request.headers.get('authorization')?.replace(/^Bearer /, '')
  const visitor = call.state.visitors.get(token ?? '')
  if (visitor?.channelId !== channel.id) throw new Refusal('UNAUTHORIZED', 'Unknown visitor')
  return visitor
}

/** Stores what a visitor wrote, where the staff sees it, and lets the channel's agent answer, one after the other. */
function take(call: WebchatCall, visitor: Visitor, content: string) {
  const { of, send, workspace } = call
  const channel = channelOf(call)
  const { conversations, pace } = of(chat)
  // The previous conversation may have been deleted together with its agent.
  if (!visitor.talk || !of(inbox).talks.includes(visitor.talk)) visitor.talk = newTalk(call, channel)
  const { talk } = visitor
  const { session } = talk
  const announce = () => send('chat', { type: 'message', sessionKey: session.key })
  // The staff may have deleted it there.
  conversations.set(session.key, session)
  customerWrites({ state: of(inbox), send }, talk.id, content)
  announce()
  session.idle = session.idle.then(async () => {
    if (modeOf(talk, call) === 'human') return
    const recorded = recording({ of, send, params: { message: content } })
    await new Run({ conversation: session, send: recorded, pace }).play((run) => answerVisitor(run, content, workspace))
    announce()
    tell(call, talk, 'transcript')
  })
}

function newTalk({ of }: WebchatCall, { id, agent_id, name }: ChannelInstance): NonNullable<Visitor['talk']> {
  const agent = of(agents).agents.find((one) => one.id === agent_id)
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
  const talk = {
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
  of(inbox).talks.push(talk)
  of(people).contacts.unshift({
    id: talk.id,
    sender_id: visitor,
    display_name: displayName,
    channel_type: 'webchat',
    contact_type: 'user',
    last_seen_at: session.updated,
  })
  return talk
}
