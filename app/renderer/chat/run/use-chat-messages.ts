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
 * The state of one conversation and the actions on it, for the chat screen. `sessionKey` is empty while none is open.
 * The texts, tool calls and media of a running answer aren't included, because the whole screen would render with every
 * frame. Components that show them use `useSessionField(sessionKey, 'streamText')` and the like.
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
    // Without a connection the messages aren't loaded yet, so this counts as loading.
    loading: view.loading || (sessionKey !== '' && !connected),
    messages: useSessionField(sessionKey, 'messages'),
    activity: useSessionField(sessionKey, 'activity'),
    isRunning,
    isBusy: isRunning,
    /** Whether the run's id is known, which is necessary to stop it. */
    isAbortableRun: isRunning && activeRunId !== null,
    activeRunId,
    executionTasks: tasks.executionTasks,
    executionTaskMap: tasks.executionTaskMap,

    hasMore: useSessionField(sessionKey, 'hasMore'),
    loadingOlder: useSessionField(sessionKey, 'loadingOlder'),
    loadOlderMessages: () => conversation.loadOlderMessages(),
    loadHistory: () => conversation.loadHistory(),

    /** The first message creates the conversation. */
    begin: (key: string) => conversation.begin(key),
    /** The next three are passed to `useChatSend`. */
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
