import { useEffect, useState } from 'react'
import { useStore } from 'zustand'
import { GATEWAY_EVENTS } from '@/foundation/connection/gateway-events'
import { useWs } from '@/foundation/connection/use-ws'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useSessionField } from './chat-store'
import { ConversationSync } from './conversation-sync'
import { useExecutionTasks } from './use-execution-tasks'

/**
 * What the chat screen needs of one conversation, and what it may ask of it. `sessionKey` is empty while none is open.
 * The answer in progress (its texts, tool calls and media) is not here, or the whole screen would draw with every frame
 * of it: the part that shows it reads the store, `useSessionField(sessionKey, 'streamText')`.
 */
export function useChatMessages(sessionKey: string, agentKey: string) {
  const ws = useWs()
  const connected = useAuthStore((state) => state.connected)
  const [conversation] = useState(() => new ConversationSync(ws))
  const view = useStore(conversation.view)
  const isRunning = useSessionField(sessionKey, 'isRunning')
  const activeRunId = useSessionField(sessionKey, 'runId')
  const rawMessages = useSessionField(sessionKey, 'rawMessages')
  const tasks = useExecutionTasks(sessionKey, rawMessages, connected)

  useEffect(() => {
    conversation.open(sessionKey, agentKey)
    if (connected) return conversation.connect()
  }, [conversation, sessionKey, agentKey, connected])
  useEffect(() => {
    if (connected && sessionKey && isRunning) return conversation.poll()
  }, [conversation, sessionKey, connected, isRunning])

  useWsEvent(GATEWAY_EVENTS.AGENT, (event) => conversation.run.handle(event))
  useWsEvent(GATEWAY_EVENTS.CHAT, (event) => conversation.handleChatEvent(event))
  useWsEvent('*', (name, payload) => {
    if (TASK_ENDS.has(name)) conversation.handleTaskEnd(payload as Parameters<typeof conversation.handleTaskEnd>[0])
  })

  return {
    ...view,
    // What stands in a conversation that was opened without a connection is told by the next one.
    loading: view.loading || (sessionKey !== '' && !connected),
    messages: useSessionField(sessionKey, 'messages'),
    activity: useSessionField(sessionKey, 'activity'),
    isRunning,
    isBusy: isRunning,
    /** The run can be named to the server, so it can be stopped. */
    isAbortableRun: isRunning && activeRunId !== null,
    activeRunId,
    executionTasks: tasks.executionTasks,
    executionTaskMap: tasks.executionTaskMap,

    hasMore: useSessionField(sessionKey, 'hasMore'),
    loadingOlder: useSessionField(sessionKey, 'loadingOlder'),
    loadOlderMessages: () => conversation.loadOlderMessages(),
    loadHistory: () => conversation.loadHistory(),

    /** A first message makes the conversation. */
    begin: (key: string) => conversation.begin(key),
    /** These three go to `useChatSend`. */
    addLocalMessage: (...given: Parameters<typeof conversation.addLocalMessage>) =>
      conversation.addLocalMessage(...given),
    expectRun: (key: string, messageId?: string) => conversation.expectRun(key, messageId),
    cancelExpectRun: (messageId?: string) => conversation.cancelExpectRun(messageId),
  }
}

const TASK_ENDS: ReadonlySet<string> = new Set([
  GATEWAY_EVENTS.EXECUTION_TASK_COMPLETED,
  GATEWAY_EVENTS.EXECUTION_TASK_FAILED,
  GATEWAY_EVENTS.EXECUTION_TASK_CANCELLED,
  GATEWAY_EVENTS.EXECUTION_TASK_BLOCKED,
  GATEWAY_EVENTS.EXECUTION_TASK_STALE,
])
