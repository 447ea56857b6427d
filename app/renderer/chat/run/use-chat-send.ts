import { create } from 'zustand'
import { GATEWAY_METHODS } from '@/foundation/connection/gateway-methods'
import { useHttp, useWs } from '@/foundation/connection/use-ws'
import { describeError } from '@/foundation/errors/describe-error'
import { formatAgentError } from '@/foundation/errors/format-agent-error'
import { hasLeft, useAuthStore } from '@/foundation/session/auth-store'
import { onSessionChange } from '@/foundation/session/on-session-change'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import type { ChatMessage, MessageMention } from '../chat-message'
import { readSession, useChatStore } from './chat-store'
import { createClientId } from './client-id'
import { hasArrived, isListed } from './message-arrival'
import { useOpenKey } from './use-open-key'

/** Longer than any run may take: `chat.send` is answered when its run ends. */
const SEND_TIMEOUT = 3_630_000

export interface ChatSendOptions {
  /** The open conversation, whose failures are shown; empty for none. */
  sessionKey: string
  /** The KEY of the agent that the screen talks to. */
  agentId: string
  onMessageAdded: (message: Omit<ChatMessage, 'timestamp'>, key: string) => void
  onExpectRun: (key: string) => void
  onExpectRunFailed: (key: string) => void
}

/** Sends messages to conversations and stops runs. */
export function useChatSend(options: ChatSendOptions) {
  const ws = useWs()
  const http = useHttp()
  const failure = useFailures((failures) => failures.find(({ places }) => places.includes(options.sessionKey)))
  const openKey = useOpenKey(options.sessionKey)

  const fail = (failure: Failure) => {
    showFailure(failure)
    if (openKey.current !== null && failure.places.includes(openKey.current)) return
    toast.error(translator.t('chat:error.sendFailed'), failure.summary ?? formatAgentError(failure.text))
  }

  const upload = async (file: File) => {
    const form = new FormData()
    form.append('file', file)
    const { uuid, filename } = await http.upload<{ uuid: string; filename: string }>('/v1/media/upload', form)
    return { id: uuid, filename }
  }

  /**
   * Resolves with null when the message went off. Else it goes back to the user, in one of the conversations that it
   * resolves with: the one it was meant for or, when it would have made that one, the empty one it was written in.
   */
  const send = async (
    text: string,
    key: string,
    files: File[] = [],
    teamId = '',
    mentions: MessageMention[] = [],
  ): Promise<string[] | null> => {
    const places = options.sessionKey ? [key] : ['', key]
    if (!ws.isConnected) {
      fail({ places, ...ownReason('notConnected') })
      return places
    }
    const message = text.trim()
    if (!key || (!message && !files.length && !mentions.length)) return null
    forgetFailures(places)
    dropReturned(key)

    const { agentId } = options
    // Uploads and runs take time, in which somebody else may have signed in, or gone to another workspace.
    const sender = useAuthStore.getState()
    const isGone = () => hasLeft(sender, useAuthStore.getState())
    const before = readSession(key).messages
    const optimistic = optimisticMessage(message, files, mentions)
    const giveBack = () => {
      returned.add(optimistic.clientMessageId)
      return places
    }
    options.onMessageAdded(optimistic, key)
    options.onExpectRun(key)

    let obstacle: Reason | undefined
    const uploads = files.map((file) =>
      upload(file).catch((error) => {
        obstacle ??= uploadReason(file, error)
        throw error
      }),
    )
    const media = await holdPage(Promise.all(uploads)).catch(() => [])
    if (isGone()) return null
    if (!ws.isConnected) obstacle ??= ownReason('notConnected')
    if (obstacle) {
      options.onExpectRunFailed(key)
      fail({ places, ...obstacle })
      return giveBack()
    }

    const params = {
      agentId,
      sessionKey: key,
      message,
      stream: true,
      teamId,
      ...(media.length && { media }),
      ...(mentions.length && { mentions }),
    }
    try {
      await ws.call(GATEWAY_METHODS.CHAT_SEND, params, SEND_TIMEOUT)
      return null
    } catch (error) {
      const sent = { agentId, sessionKey: key, message: { ...optimistic, timestamp: 0 }, before }
      // Mostly the connection goes during the run, and nothing has failed.
      const isLost = !ws.isConnected
      if (isGone() || (isLost && (await hasArrived(ws, sent, isGone)))) return null
      const text = messageOf(error)
      options.onExpectRunFailed(key)
      fail({ places, ...(isLost ? ownReason('lost') : text ? { text } : ownReason('sendFailed')) })
      // What was refused only after its run began is part of the conversation.
      return !isLost && (await isListed(ws, sent).catch(() => false)) ? null : giveBack()
    }
  }

  const abort = async (key: string, runId?: string | null): Promise<unknown> => {
    if (!ws.isConnected || !key) return
    try {
      return await ws.call(GATEWAY_METHODS.CHAT_ABORT, { sessionKey: key, ...(runId && { runId }) })
    } catch (error) {
      const { text, summary } = ownReason('abortFailed')
      // A connection that comes back tells by itself whether the run goes on.
      if (ws.isConnected) showFailure({ places: [key], text: messageOf(error) || text, summary })
      throw error
    }
  }

  return { send, abort, error: failure?.text ?? null, errorSummary: failure?.summary }
}

interface Reason {
  text: string
  /** The failure in our own words, where there are better ones than those for a failed agent. */
  summary?: string
}

interface Failure extends Reason {
  /** The conversations that show it. */
  places: string[]
}

/** What went wrong since the last message to each conversation. Outlives the screen, as the sending does. */
const useFailures = create<Failure[]>(() => [])
onSessionChange(() => useFailures.setState([], true))

function showFailure(failure: Failure) {
  forgetFailures(failure.places)
  useFailures.setState((others) => [...others, failure], true)
}

function forgetFailures(places: string[]) {
  useFailures.setState(
    (failures) => failures.filter((one) => !one.places.some((place) => places.includes(place))),
    true,
  )
}

/** Has people asked before they close or reload the page while something is on its way. */
async function holdPage<Result>(work: Promise<Result>): Promise<Result> {
  const hold = (event: Event) => event.preventDefault()
  window.addEventListener('beforeunload', hold)
  try {
    return await work
  } finally {
    window.removeEventListener('beforeunload', hold)
  }
}

function ownReason(key: 'notConnected' | 'lost' | 'sendFailed' | 'abortFailed'): Reason {
  const text = translator.t(`chat:error.${key}`)
  return { text, summary: text }
}

function uploadReason({ name }: File, error: unknown): Reason {
  const summary = translator.t('chat:error.uploadFailed', { name, reason: describeError(error) })
  return { text: messageOf(error) || summary, summary }
}

/** Ids of messages on screen that never reached the server and went back to the user. */
const returned = new Set<string | undefined>()

/** Whatever the user has made of them, it is sent now. */
function dropReturned(key: string) {
  const isReturned = ({ isOptimistic, clientMessageId }: ChatMessage) => isOptimistic && returned.has(clientMessageId)
  if (readSession(key).messages.some(isReturned))
    useChatStore.getState().updateSessionMessages(key, (messages) => messages.filter((message) => !isReturned(message)))
}

function optimisticMessage(text: string, files: File[], mentions: MessageMention[]): Omit<ChatMessage, 'timestamp'> {
  const names = files.length ? `[${files.map((file) => file.name).join(', ')}]` : ''
  return {
    role: 'user',
    content: [names, text].filter(Boolean).join('\n'),
    clientMessageId: createClientId(),
    clientContent: text,
    mentions,
    isOptimistic: true,
  }
}

function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : ''
}
