import { create } from 'zustand'
import { serverTime } from '@/foundation/connection/server-clock'
import { randomUuid } from '@/foundation/format/random-uuid'
import { onSessionChange } from '@/foundation/session/on-session-change'
import type { ChatHistoryMessage, ChatMessage, MediaItem, ToolDetail } from '../chat-message'
import type { ExecutionTaskEntry } from './execution-task'

/** The state of one conversation. It is kept when another conversation is opened, but not when the page is reloaded. */
export interface ChatSessionState {
  /** What is shown: the history, then local messages that the server doesn't list yet. */
  messages: ChatMessage[]
  /** The loaded pages of the history as the gateway sent them, oldest first. */
  rawMessages: ChatHistoryMessage[]
  hasMore: boolean
  /** `created_at` of the oldest loaded message: where the next older page begins. */
  oldestCursor: string | null
  loadingOlder: boolean
  /** The answer that is being written. Null when none is; an empty text is one that has just begun. */
  streamText: string | null
  /** Offset of the last message in `streamText`: text before a tool call is a message of its own. */
  answerStart: number
  /** React key and `clientMessageId` of that message from its first chunk on; new with every run. */
  answerId: string
  thinkingText: string | null
  /** Tool calls of the current run, in the order they were made. */
  toolStream: ToolDetail[]
  streamMedia: MediaItem[]
  /** Intermediate replies of the current run. */
  blockReplies: ChatMessage[]
  activity: ChatActivity | null
  isRunning: boolean
  /** The run that the fields above belong to; null when none is tracked. */
  runId: string | null
  /** The model is writing the arguments of a tool call. */
  isToolStreaming: boolean
  executionTasks: Map<string, ExecutionTaskEntry>
  /** When the idle warning of the current run was shown. */
  timeoutWarningShownAt: number | null
  /** Time of the last write, for evicting the least recently used conversation. */
  lastAccessedAt: number
}

/** What a run is doing. The server may send further phases. */
export interface ChatActivity {
  phase: 'thinking' | 'tool_exec' | 'streaming' | 'compacting' | 'retrying' | 'leader_processing' | (string & {})
  tool?: string
  tools?: string[]
  iteration?: number
  retryAttempt?: number
  retryMax?: number
  executionStepKey?: string
  executionStepTitle?: string
}

export const MAX_CACHED_CHAT_SESSIONS = 25
export const CHAT_HISTORY_PAGE_SIZE = 50

type Sessions = ReadonlyMap<string, ChatSessionState>

interface ChatStore {
  sessions: Sessions
  updateSessionMessages: (key: string, update: (messages: ChatMessage[]) => ChatMessage[]) => void
  setSessionHistory: SetHistory
  prependSessionMessages: SetHistory
  setSessionLoadingOlder: (key: string, loadingOlder: boolean) => void
  setSessionStream: (key: string, streamText: string | null, answerStart?: number) => void
  setSessionThinking: (key: string, thinkingText: string | null) => void
  setSessionRunning: (key: string, isRunning: boolean) => void
  setSessionRunId: (key: string, runId: string | null) => void
  setSessionToolStreaming: (key: string, isToolStreaming: boolean) => void
  setSessionExecutionTasks: (key: string, tasks: Map<string, ExecutionTaskEntry>) => void
  setSessionToolStream: (key: string, tools: ToolDetail[]) => void
  setSessionStreamMedia: (key: string, media: MediaItem[]) => void
  setSessionBlockReplies: (key: string, replies: ChatMessage[]) => void
  setSessionActivity: (key: string, activity: ChatActivity | null) => void
  /** Clears everything that belongs to a run. */
  resetSessionRun: (key: string) => void
  touchSessionEvent: (key: string) => void
  setSessionTimeoutWarningShown: (key: string, time: number | null) => void
}

type SetHistory = (
  key: string,
  raw: ChatHistoryMessage[],
  messages: ChatMessage[],
  hasMore: boolean,
  oldestCursor: string | null,
) => void

/** The state of every conversation that was open, by its key. */
export const useChatStore = create<ChatStore>()((set) => {
  const write = (key: string, change: Change) =>
    set(({ sessions }) => ({ sessions: withChange(sessions, key, change) }))
  const writeAndEvict = (key: string, change: (session: ChatSessionState) => Change) =>
    set(({ sessions }) => ({
      sessions: evictIdleSessions(withChange(sessions, key, change(sessions.get(key) ?? NO_SESSION))),
    }))
  const setHistory: SetHistory = (key, rawMessages, messages, hasMore, oldestCursor) =>
    writeAndEvict(key, () => ({ rawMessages, messages, hasMore, oldestCursor, loadingOlder: false }))

  return {
    sessions: new Map(),
    updateSessionMessages: (key, update) => writeAndEvict(key, ({ messages }) => ({ messages: update(messages) })),
    setSessionHistory: setHistory,
    prependSessionMessages: setHistory,
    setSessionLoadingOlder: (key, loadingOlder) => write(key, { loadingOlder }),
    setSessionStream: (key, streamText, answerStart = 0) => write(key, { streamText, answerStart }),
    setSessionThinking: (key, thinkingText) => write(key, { thinkingText }),
    setSessionRunning: (key, isRunning) =>
      write(key, isRunning ? { isRunning, timeoutWarningShownAt: null } : { isRunning }),
    setSessionRunId: (key, runId) => write(key, { runId }),
    setSessionToolStreaming: (key, isToolStreaming) => write(key, { isToolStreaming }),
    setSessionExecutionTasks: (key, executionTasks) => write(key, { executionTasks }),
    setSessionToolStream: (key, toolStream) => write(key, { toolStream }),
    setSessionStreamMedia: (key, streamMedia) => write(key, { streamMedia }),
    setSessionBlockReplies: (key, blockReplies) => write(key, { blockReplies }),
    setSessionActivity: (key, activity) => write(key, { activity }),
    resetSessionRun: (key) => write(key, { ...NO_RUN, answerId: randomUuid() }),
    touchSessionEvent: (key) => write(key, {}),
    setSessionTimeoutWarningShown: (key, timeoutWarningShownAt) => write(key, { timeoutWarningShownAt }),
  }
})

onSessionChange(() => useChatStore.setState({ sessions: new Map() }))

const NO_RUN = {
  streamText: null,
  answerStart: 0,
  thinkingText: null,
  toolStream: [],
  streamMedia: [],
  blockReplies: [],
  activity: null,
  isRunning: false,
  runId: null,
  isToolStreaming: false,
  timeoutWarningShownAt: null,
}

/** The state of a conversation without an entry. One stable object, so that selectors don't cause renders. */
const NO_SESSION: ChatSessionState = {
  ...NO_RUN,
  answerId: '',
  messages: [],
  rawMessages: [],
  hasMore: false,
  oldestCursor: null,
  loadingOlder: false,
  executionTasks: new Map(),
  lastAccessedAt: 0,
}

/**
 * One field of a conversation; the caller renders again only when this field changes. `streamText` and `thinkingText`
 * change with every frame of a running answer: read them in the smallest component that shows them.
 */
export function useSessionField<Field extends keyof ChatSessionState>(
  key: string | null | undefined,
  field: Field,
): ChatSessionState[Field] {
  return useChatStore(({ sessions }) => (sessions.get(key ?? '') ?? NO_SESSION)[field])
}

/** The current entry, for callbacks that may run long after the render that made them. */
export function readSession(key: string): ChatSessionState {
  return useChatStore.getState().sessions.get(key) ?? NO_SESSION
}

/** Evicts the least recently used conversations above the limit, but never one with a running agent. */
function evictIdleSessions(sessions: Sessions): Sessions {
  const surplus = sessions.size - MAX_CACHED_CHAT_SESSIONS
  if (surplus <= 0) return sessions
  const idle = [...sessions].filter(([, session]) => !session.isRunning)
  idle.sort(([, a], [, b]) => (a.lastAccessedAt || 0) - (b.lastAccessedAt || 0))
  if (!idle.length) return sessions
  const kept = new Map(sessions)
  for (const [key] of idle.slice(0, surplus)) kept.delete(key)
  return kept
}

type Change = { [Field in keyof ChatSessionState]?: ChatSessionState[Field] | null }

/** A null or missing value leaves these fields unchanged; all others are set to null. */
const NOT_NULLABLE: ReadonlySet<string> = new Set<keyof ChatSessionState>([
  'messages',
  'rawMessages',
  'hasMore',
  'oldestCursor',
  'loadingOlder',
  'toolStream',
  'streamMedia',
  'executionTasks',
])

function withChange(sessions: Sessions, key: string, change: Change): Sessions {
  const given = Object.entries(change).filter(([field, value]) => value != null || !NOT_NULLABLE.has(field))
  const session = { ...(sessions.get(key) ?? NO_SESSION), ...Object.fromEntries(given), lastAccessedAt: serverTime() }
  return new Map(sessions).set(key, session)
}
