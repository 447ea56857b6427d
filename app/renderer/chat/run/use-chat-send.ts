import { useState } from 'react'
import { ApiError, ERROR_CODES } from '@/foundation/connection/api-error'
import { GATEWAY_METHODS } from '@/foundation/connection/gateway-methods'
import { useHttp, useWs } from '@/foundation/connection/use-ws'
import { describeError } from '@/foundation/errors/describe-error'
import { hasLeft, useAuthStore } from '@/foundation/session/auth-store'
import { translator } from '@/foundation/texts/translator'
import type { ChatMessage, MessageMention } from '../chat-message'
import { readSession, useChatStore, useSessionField } from './chat-store'
import { createClientId } from './client-id'
import { isLocal } from './local-messages'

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
  /** Nothing was sent: these files go back to where the user can send them again. */
  onFilesReturned: (files: File[]) => void
}

/** Sends messages to conversations and stops runs. */
export function useChatSend(options: ChatSendOptions) {
  const ws = useWs()
  const http = useHttp()
  const [failure, setFailure] = useState<Failure | null>(null)
  const messages = useSessionField(options.sessionKey, 'messages')
  const isRunning = useSessionField(options.sessionKey, 'isRunning')

  const upload = async (file: File) => {
    const form = new FormData()
    form.append('file', file)
    const { uuid, filename } = await http.upload<{ uuid: string; filename: string }>('/v1/media/upload', form)
    return { id: uuid, filename }
  }

  /** Resolves with whether the message went off: else its text goes back to the user, like the files. */
  const send = async (
    text: string,
    key: string,
    files: File[] = [],
    teamId = '',
    mentions: MessageMention[] = [],
  ): Promise<boolean> => {
    if (!ws.isConnected) {
      setFailure(ownFailure(key, translator.t('chat:error.notConnected')))
      options.onFilesReturned(files)
      return false
    }
    const message = text.trim()
    if (!key || (!message && !files.length && !mentions.length)) return false
    setFailure(null)

    const { agentId } = options
    // Uploads and runs take time, in which somebody else may have signed in, or gone to another workspace.
    const sender = useAuthStore.getState()
    const isGone = () => hasLeft(sender, useAuthStore.getState())
    const optimistic = optimisticMessage(message, files, mentions)
    const messageId = optimistic.clientMessageId
    const fail = (failure: Failure) => {
      options.onExpectRunFailed(key)
      failedTries.add(messageId)
      setFailure(failure)
    }
    dropFailedTry(key, optimistic)
    options.onMessageAdded(optimistic, key)
    options.onExpectRun(key)

    let media: { id: string; filename: string }[] = []
    let obstacle: Failure | null = null
    try {
      media = await Promise.all(files.map(upload))
      if (!ws.isConnected) obstacle = ownFailure(key, translator.t('chat:error.notConnected'))
    } catch (error) {
      const summary = translator.t('chat:error.uploadFailed', { reason: describeError(error) })
      obstacle = { key, text: messageOf(error) || summary, summary }
    }
    if (isGone()) return false
    if (obstacle) {
      fail(obstacle)
      options.onFilesReturned(files)
      return false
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
    } catch (error) {
      if (isGone()) return true
      const isLost = error instanceof ApiError && error.code === ERROR_CODES.UNAVAILABLE
      const text = messageOf(error)
      if (isLost) fail({ ...ownFailure(key, translator.t('chat:error.lost')), unlessListed: messageId })
      else fail(text ? { key, text } : ownFailure(key, translator.t('chat:error.sendFailed')))
    }
    return true
  }

  const abort = async (key: string, runId?: string | null): Promise<unknown> => {
    if (!ws.isConnected || !key) return
    try {
      return await ws.call(GATEWAY_METHODS.CHAT_ABORT, { sessionKey: key, ...(runId && { runId }) })
    } catch (error) {
      const text = messageOf(error)
      setFailure(text ? { key, text } : ownFailure(key, translator.t('chat:error.abortFailed')))
      throw error
    }
  }

  const hasArrived = (id: string) => messages.some((message) => message.clientMessageId === id && !isLocal(message))
  const isVoid = failure?.unlessListed !== undefined && (isRunning || hasArrived(failure.unlessListed))
  const shown = failure?.key === options.sessionKey && !isVoid ? failure : null
  return { send, abort, error: shown?.text ?? null, errorSummary: shown?.summary }
}

interface Failure {
  key: string
  text: string
  /** The failure in our own words, where there are better ones than those for a failed agent. */
  summary?: string
  /**
   * The connection went after this message was sent, mostly during the run that answers it. Nothing has failed when the
   * history lists the message, which it may do only after the run.
   */
  unlessListed?: string
}

function ownFailure(key: string, text: string): Failure {
  return { key, text, summary: text }
}

/** Ids of messages on screen that never reached the server. */
const failedTries = new Set<string | undefined>()

/** A message that is sent again takes the place of its failed first try. */
function dropFailedTry(key: string, { content }: Omit<ChatMessage, 'timestamp'>) {
  const isFailedTry = (message: ChatMessage) =>
    message.isOptimistic && failedTries.has(message.clientMessageId) && message.content === content
  if (readSession(key).messages.some(isFailedTry))
    useChatStore
      .getState()
      .updateSessionMessages(key, (messages) => messages.filter((message) => !isFailedTry(message)))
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
