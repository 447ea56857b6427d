import type { GatewayClient } from '@/foundation/connection/gateway-client'
import { adaptHistoryMessages } from '../adapt-history-messages'
import type { ChatMessage } from '../chat-message'
import { loadNewestHistory } from './load-history'
import { reattachOptimisticMessages } from './local-messages'

interface SentMessage {
  agentId: string
  sessionKey: string
  message: ChatMessage
  /** The messages of the conversation before it was sent. */
  before: readonly ChatMessage[]
}

/** Whether the server's history contains the message. */
export async function isInHistory(ws: GatewayClient, { agentId, sessionKey, message, before }: SentMessage) {
  const known = [...before, message]
  const { messages } = await loadNewestHistory(ws, { agentId, sessionKey }, known)
  return !reattachOptimisticMessages(adaptHistoryMessages(messages ?? []), known).includes(message)
}

/**
 * Whether the server received a message although the connection was lost before the response. Retries until the
 * connection is back and no run is in progress: some servers store a message only after the run that answers it.
 */
export async function wasDelivered(
  ws: GatewayClient,
  sent: SentMessage,
  isSessionOver: () => boolean,
): Promise<boolean> {
  const { sessionKey } = sent
  for (;;) {
    while (!ws.isConnected && !isSessionOver()) await pause(300)
    if (isSessionOver()) return true
    try {
      const status = await ws.call<{ isRunning?: boolean }>('chat.session.status', { sessionKey })
      if (!status.isRunning) return await isInHistory(ws, sent)
    } catch {
      // A server that has just restarted may not answer yet.
    }
    await pause(2500)
  }
}

function pause(milliseconds: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, milliseconds))
}
