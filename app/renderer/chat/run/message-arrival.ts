import type { GatewayClient } from '@/foundation/connection/gateway-client'
import { GATEWAY_METHODS } from '@/foundation/connection/gateway-methods'
import { adaptHistoryMessages } from '../adapt-history-messages'
import type { ChatHistoryMessage, ChatMessage } from '../chat-message'
import { CHAT_HISTORY_PAGE_SIZE } from './chat-store'
import { reattachOptimisticMessages } from './local-messages'

export interface SentMessage {
  agentId: string
  sessionKey: string
  message: ChatMessage
  /** What the conversation showed before. */
  before: readonly ChatMessage[]
}

/** Whether the history has the message. */
export async function isListed(ws: GatewayClient, { agentId, sessionKey, message, before }: SentMessage) {
  const { messages = [] } = await ws.call<{ messages?: ChatHistoryMessage[] }>(GATEWAY_METHODS.CHAT_HISTORY, {
    agentId,
    sessionKey,
    limit: CHAT_HISTORY_PAGE_SIZE,
  })
  return !reattachOptimisticMessages(adaptHistoryMessages(messages), [...before, message]).includes(message)
}

/**
 * Whether a message got through although the connection went before its answer. Asks until it is known: the connection
 * has to come back, and some servers list a message only after the run that answers it.
 */
export async function hasArrived(ws: GatewayClient, sent: SentMessage, isGone: () => boolean): Promise<boolean> {
  const { sessionKey } = sent
  for (;;) {
    while (!ws.isConnected) await pause(300)
    if (isGone()) return true
    try {
      const status = await ws.call<{ isRunning?: boolean }>(GATEWAY_METHODS.CHAT_SESSION_STATUS, { sessionKey })
      if (!status.isRunning) return await isListed(ws, sent)
    } catch {
      // A server that has just started may need a moment.
    }
    await pause(2500)
  }
}

function pause(milliseconds: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds))
}
