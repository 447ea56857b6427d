import { create } from 'zustand'
import { serverTime } from '@/foundation/connection/server-clock'
import { useHttp } from '@/foundation/connection/use-http'
import { useWs } from '@/foundation/connection/use-ws'
import { describeError } from '@/foundation/errors/describe-error'
import { formatAgentError } from '@/foundation/errors/format-agent-error'
import { uploadMedia } from '@/foundation/files/upload-media'
import { randomUuid } from '@/foundation/format/random-uuid'
import { parseSessionKey } from '@/foundation/format/session-key'
import { hasSessionChanged, useAuthStore } from '@/foundation/session/auth-store'
import { onSessionChange } from '@/foundation/session/on-session-change'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import type { ChatMessage, MessageMention } from '../chat-message'
import { readSession, useChatStore } from './chat-store'
import { isInHistory, wasDelivered } from './message-delivery'
import { useOpenKey } from './use-open-key'

/** Longer than any run may take, because `chat.send` responds when its run ends. */
const SEND_TIMEOUT = 3_630_000

interface ChatSendOptions {
  /** The open conversation, whose failures are shown; empty if none is open. */
  sessionKey: string
  /** The key, not the id, of the agent that the screen talks to. */
  agentId: string
  onMessageAdded: (message: Omit<ChatMessage, 'timestamp'>, key: string) => void
  onExpectRun: (key: string, messageId?: string) => void
  onExpectRunFailed: (messageId?: string) => void
}

/** Sends messages to conversations and stops runs. */
export function useChatSend(options: ChatSendOptions) {
  const ws = useWs()
  const http = useHttp()
  const failure = useFailures((failures) =>
    failures.find(({ sessionKeys }) => sessionKeys.includes(options.sessionKey)),
  )
  const latestOpenKey = useOpenKey(options.sessionKey)

  const fail = (failure: Failure) => {
    showFailure(failure)
    if (latestOpenKey.current !== null && failure.sessionKeys.includes(latestOpenKey.current)) return
    toast.error(translator.t('chat:error.sendFailed'), failure.summary ?? formatAgentError(failure.text))
  }

  const upload = async (file: File) => {
    const { uuid, filename } = await uploadMedia(http, file)
    return { id: uuid, filename }
  }

  /**
   * Resolves with null once the message was delivered. Otherwise it resolves with the keys of the conversations whose
   * composer gets the message back.
   */
  const send = async (
    text: string,
    key: string,
    files: File[] = [],
    teamId = '',
    mentions: MessageMention[] = [],
  ): Promise<string[] | null> => {
    if (ws.isOffline) {
      const sessionKeys = composersFor(key)
      fail({ sessionKeys, ...knownReason('notConnected') })
      return sessionKeys
    }
    const message = text.trim()
    if (!key || (!message && !files.length && !mentions.length)) return null
    forgetFailures([key, options.sessionKey])
    removeUndelivered(key)

    const agentId = parseSessionKey(key).agentId || options.agentId
    // Uploads and runs take time: the user or workspace may have changed before they finish.
    const sender = useAuthStore.getState()
    const isSessionOver = () => hasSessionChanged(sender, useAuthStore.getState())
    const before = readSession(key).messages
    const timestamp = serverTime()
    const optimistic = optimisticMessage(message, files, mentions)
    const returnToComposer = () => {
      undelivered.add(optimistic.clientMessageId)
      return composersFor(key)
    }
    options.onMessageAdded(optimistic, key)
    options.onExpectRun(key, optimistic.clientMessageId)

    let uploadFailure: Reason | undefined
    const uploads = files.map((file) =>
      upload(file).catch((error) => {
        uploadFailure ??= uploadReason(file, error)
        throw error
      }),
    )
    const media = await afterEarlierMessages(key, Promise.all(uploads)).catch(() => null)
    if (isSessionOver()) return null
    // If an earlier message returned to the composer, this one follows it. The reason was already shown.
    const isFollowUp = readSession(key).messages.some(isUndelivered)
    if (!media || ws.isOffline || isFollowUp) {
      options.onExpectRunFailed(optimistic.clientMessageId)
      if (!isFollowUp) fail({ sessionKeys: composersFor(key), ...(uploadFailure ?? knownReason('notConnected')) })
      return returnToComposer()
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
      await ws.call('chat.send', params, SEND_TIMEOUT)
      return null
    } catch (error) {
      const sent = { agentId, sessionKey: key, message: { ...optimistic, timestamp }, before }
      // The response comes at the end of the run, so a lost connection usually doesn't mean a lost message.
      const isLost = !ws.isConnected
      if (isSessionOver() || (isLost && (await wasDelivered(ws, sent, isSessionOver)))) return null
      const text = messageOf(error)
      options.onExpectRunFailed(optimistic.clientMessageId)
      fail({
        sessionKeys: composersFor(key),
        ...(isLost ? knownReason('lost') : text ? { text } : knownReason('sendFailed')),
      })
      // A run that failed after it started has stored the message.
      return !isLost && (await isInHistory(ws, sent).catch(() => false)) ? null : returnToComposer()
    }
  }

  const abort = async (key: string, runId?: string | null): Promise<unknown> => {
    if (ws.isOffline || !key) return
    try {
      return await ws.call('chat.abort', { sessionKey: key, ...(runId && { runId }) })
    } catch (error) {
      const { text, summary } = knownReason('abortFailed')
      // After a reconnect the status shows whether the run is still in progress.
      if (ws.isConnected) showFailure({ sessionKeys: [key], text: messageOf(error) || text, summary })
      throw error
    }
  }

  return { send, abort, error: failure?.text ?? null, errorSummary: failure?.summary }
}

interface Reason {
  text: string
  /** Replaces the default wording for agent errors. */
  summary?: string
}

interface Failure extends Reason {
  /** The conversations that show it. */
  sessionKeys: string[]
}

/** The latest failure of each conversation until its next message. Global, since sending outlives the screen. */
const useFailures = create<Failure[]>(() => [])
onSessionChange(() => useFailures.setState([], true))

function showFailure(failure: Failure) {
  forgetFailures(failure.sessionKeys)
  useFailures.setState((others) => [...others, failure], true)
}

function forgetFailures(sessionKeys: string[]) {
  useFailures.setState(
    (failures) => failures.filter((one) => !one.sessionKeys.some((key) => sessionKeys.includes(key))),
    true,
  )
}

/** The conversations whose composer gets a message back: its own and, until the server has created that, a new one. */
function composersFor(key: string): string[] {
  const { messages, runId } = readSession(key)
  return !runId && messages.every(({ isOptimistic }) => isOptimistic) ? ['', key] : [key]
}

/** For each conversation, the latest message that is waiting for its uploads or for the messages before it. */
const lastInQueue = new Map<string, Promise<unknown>>()

/** Sends the messages of a conversation in order, even if an earlier one has larger files. */
async function afterEarlierMessages<Result>(key: string, uploads: Promise<Result>): Promise<Result> {
  const turn = Promise.all([uploads, lastInQueue.get(key)])
  lastInQueue.set(key, turn)
  try {
    return (await turn)[0]
  } finally {
    if (lastInQueue.get(key) === turn) lastInQueue.delete(key)
  }
}

function knownReason(key: 'notConnected' | 'lost' | 'sendFailed' | 'abortFailed'): Reason {
  const text = translator.t(`chat:error.${key}`)
  return { text, summary: text }
}

function uploadReason({ name }: File, error: unknown): Reason {
  const summary = translator.t('chat:error.uploadFailed', { name, reason: describeError(error) })
  return { text: messageOf(error) || summary, summary }
}

/** `clientMessageId`s of optimistic messages that were not delivered and went back to the composer. */
const undelivered = new Set<string | undefined>()

function isUndelivered({ isOptimistic, clientMessageId }: ChatMessage): boolean {
  return !!isOptimistic && undelivered.has(clientMessageId)
}

/** Called before the next message, which replaces them. */
function removeUndelivered(key: string) {
  if (readSession(key).messages.some(isUndelivered))
    useChatStore
      .getState()
      .updateSessionMessages(key, (messages) => messages.filter((message) => !isUndelivered(message)))
}

function optimisticMessage(text: string, files: File[], mentions: MessageMention[]): Omit<ChatMessage, 'timestamp'> {
  const names = files.length ? `[${files.map((file) => file.name).join(', ')}]` : ''
  return {
    role: 'user',
    content: [names, text].filter(Boolean).join('\n'),
    clientMessageId: randomUuid(),
    clientContent: text,
    mentions,
    isOptimistic: true,
  }
}

function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : ''
}
