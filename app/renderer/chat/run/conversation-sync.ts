import { createStore } from 'zustand'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import { CHAT_STREAM_KINDS, type GatewayPayloads } from '@/foundation/connection/gateway-events'
import { serverTime } from '@/foundation/connection/server-clock'
import { translator } from '@/foundation/texts/translator'
import { adaptHistoryMessages, type KnownTurns } from '../adapt-history-messages'
import type { ChatHistoryMessage, ChatMessage } from '../chat-message'
import { CHAT_HISTORY_PAGE_SIZE, type ChatActivity, readSession, useChatStore } from './chat-store'
import { deduplicateRun } from './deduplicate-run'
import { type HistoryPage, loadNewestHistory } from './load-history'
import {
  isAnswered,
  isLocal,
  isStoredIn,
  keepFailedRuns,
  markFailedRun,
  reattachOptimisticMessages,
} from './local-messages'
import { mergeOlderHistory, reuseUnchangedMessages } from './merge-history'
import { newMessage, type RunHost, RunStream } from './run-stream'

/** State of the screen rather than of one conversation. */
interface ConversationView {
  /** The newest page of the history is being loaded. */
  loading: boolean
  /** The error of the last attempt to load it. */
  failure: unknown
  contextWindow: number | null
  estimatedTokens: number | null
}

interface SessionStatus {
  isRunning?: boolean
  runId?: string
  activity?: ChatActivity
  contextWindow?: number
  estimatedTokens?: number
}

/**
 * Keeps the open conversation in sync with the server: loads its history, polls the status of its run and applies the
 * run's events. Results go into the chat store under the conversation's key. Responses for a conversation that is no
 * longer open don't touch the run.
 */
export class ConversationSync implements RunHost {
  readonly view = createStore<ConversationView>(() => INITIAL_VIEW)
  readonly run = new RunStream(this)
  sessionKey = ''
  agentKey = ''

  readonly #ws: GatewayClient
  /** The conversation was just created by its first message, so there is no history to load yet. */
  #isNew = false
  /** The run in the store is stale: its events were missed while disconnected or in another conversation. */
  #isStale = false
  /** No history was applied since the conversation was opened, so its end is in view. */
  #isOpening = false
  /** A missing answer isn't reported yet, because its run may still start. */
  #isAwaitingStart = false
  /** Numbers the history requests, so that an older response never replaces a newer one. */
  #loads = 0
  #appliedLoad = 0
  /** `run.finishedRuns` when the history was applied last. */
  #finishedAtLastLoad = 0
  #timers = new Set<ReturnType<typeof setTimeout>>()

  constructor(ws: GatewayClient) {
    this.#ws = ws
  }

  /** Called when the URL changes to another conversation or agent. */
  open(sessionKey: string, agentKey: string) {
    this.agentKey = agentKey
    if (sessionKey === this.sessionKey) return
    this.run.flush()
    this.run.detach()
    this.sessionKey = sessionKey
    this.view.setState(INITIAL_VIEW)
    this.#isNew = false
    this.#isOpening = true
    this.#finishedAtLastLoad = this.run.finishedRuns
    this.#isStale = readSession(sessionKey).isRunning
    if (!this.#isStale) this.run.resetRun()
  }

  /** Synchronizes the open conversation. Returns the cleanup, for a lost connection or a closed screen. */
  connect(): () => void {
    if (this.sessionKey) {
      // A stale run is resolved by the status, which then loads the history; loading now could duplicate the answer.
      if (this.#isStale && readSession(this.sessionKey).isRunning) this.run.resume()
      else if (!this.#isNew) this.loadHistory()
      this.#isNew = false
      this.checkStatus().catch((error) => {
        console.error('[useChatMessages] session status failed:', error)
        if (this.#isStale) this.loadHistory()
      })
    }
    return () => {
      this.run.flush()
      const isAwaited = readSession(this.sessionKey).isRunning || this.run.expected.length > 0
      if (!this.#ws.isConnected && isAwaited) this.#isStale = true
      // Otherwise a missing answer would never be reported after the user has left the conversation.
      if (this.#ws.isConnected && this.#isAwaitingStart) store().setSessionRunning(this.sessionKey, true)
      this.#isAwaitingStart = false
      for (const timer of this.#timers) clearTimeout(timer)
      this.#timers.clear()
    }
  }

  /** The first message creates this conversation, before the URL contains its key. */
  begin(sessionKey: string) {
    if (this.sessionKey) return
    this.open(sessionKey, this.agentKey)
    this.#isNew = true
  }

  /** The user sends a message to this conversation. */
  expectRun(sessionKey: string, messageId?: string) {
    if (sessionKey === this.sessionKey) this.run.expected.push(messageId)
  }

  /** The message was rejected, perhaps only after its run. Later messages still expect their runs. */
  cancelExpectRun(messageId?: string) {
    this.run.expected = this.run.expected.filter((one) => one !== messageId)
  }

  async loadHistory(): Promise<void> {
    const { sessionKey } = this
    if (!this.#ws.isConnected || !sessionKey) return this.view.setState({ loading: false })
    const load = ++this.#loads
    const { finishedRuns } = this.run
    this.view.setState({ loading: true })
    try {
      const { messages } = readSession(sessionKey)
      const conversation = { agentId: this.agentKey, sessionKey }
      const page = await loadNewestHistory(this.#ws, conversation, messages, this.#isOpening ? 1 : undefined)
      if (sessionKey !== this.sessionKey || load < this.#appliedLoad) return
      // A run finished meanwhile: the page may predate its answer.
      if (finishedRuns !== this.run.finishedRuns) return load === this.#loads ? await this.loadHistory() : undefined
      this.#appliedLoad = load
      this.#isOpening = false
      this.view.setState({ failure: null })
      showNewestPage(sessionKey, page, finishedRuns - this.#finishedAtLastLoad)
      this.run.dropStoredFragments(readSession(sessionKey).messages)
      this.#finishedAtLastLoad = finishedRuns
    } catch (failure) {
      // Loaded again with the next connection, event or status.
      if (sessionKey === this.sessionKey) this.view.setState({ failure })
    } finally {
      if (load === this.#loads) this.view.setState({ loading: false })
    }
  }

  async loadOlderMessages(): Promise<void> {
    const { sessionKey } = this
    const { hasMore, loadingOlder, oldestCursor } = readSession(sessionKey)
    if (this.#ws.isOffline || !sessionKey || !hasMore || loadingOlder || !oldestCursor) return
    store().setSessionLoadingOlder(sessionKey, true)
    try {
      const params = {
        agentId: this.agentKey,
        sessionKey,
        limit: CHAT_HISTORY_PAGE_SIZE,
        beforeCreatedAt: oldestCursor,
      }
      const page = await this.#ws.call<HistoryPage>('chat.history', params)
      showOlderPage(sessionKey, page, oldestCursor)
    } catch {
      // Loaded again when the user scrolls up.
    } finally {
      store().setSessionLoadingOlder(sessionKey, false)
    }
  }

  /** Requests the run's status, then attaches to the run or ends it; with `mayEnd` false it only attaches. */
  async checkStatus(mayEnd = true): Promise<void> {
    const { sessionKey } = this
    const { startedRuns, finishedRuns } = this.run
    const status = await this.#ws.call<SessionStatus>('chat.session.status', { sessionKey })
    if (sessionKey !== this.sessionKey) return
    if (status.contextWindow) this.setContextWindow(status.contextWindow)
    if (status.estimatedTokens != null) this.view.setState({ estimatedTokens: status.estimatedTokens })

    // Ignore a response that events have made stale.
    if (status.isRunning) {
      if (finishedRuns === this.run.finishedRuns && !this.run.hasFinished(status.runId)) this.#attachToRun(status)
    } else if (mayEnd && startedRuns === this.run.startedRuns) void this.#endMissedRun(status)
  }

  #attachToRun({ runId, activity }: SessionStatus) {
    const previousRunId = this.run.runId
    if (runId) this.run.attach(runId, activity?.phase === 'streaming')
    else store().setSessionRunning(this.sessionKey, true)
    if (activity) store().setSessionActivity(this.sessionKey, activity)
    if (this.#isStale && previousRunId !== this.run.runId) this.run.expected.shift()
    // The history has what was missed: messages of this run, or the end of the previous one.
    if (this.#isStale || (previousRunId && previousRunId !== this.run.runId)) this.loadHistory()
    this.#isStale = false
  }

  async #endMissedRun({ activity }: SessionStatus): Promise<void> {
    const { sessionKey } = this
    const { isRunning: wasRunning, messages: before, blockReplies } = readSession(sessionKey)
    const wasStale = this.#isStale
    this.#isStale = false
    this.run.mayHaveMissedEvents = false
    this.run.resetRun()
    const output = readSession(sessionKey).messages.filter((message) => !before.includes(message))
    if (activity) store().setSessionActivity(sessionKey, activity)
    // The final event was missed, so the answer has to come from the history.
    if (!wasRunning && !wasStale) return
    if (!wasRunning) {
      // The run of a message that has just arrived may not have started yet.
      const { startedRuns } = this.run
      this.#isAwaitingStart = true
      await new Promise<void>((resolve) => this.#schedule(LATEST_START, resolve))
      this.#isAwaitingStart = false
      if (startedRuns !== this.run.startedRuns) return
    }
    await this.loadHistory()
    if (sessionKey !== this.sessionKey || !wasStale || this.view.getState().failure) return
    const { messages } = readSession(sessionKey)
    const { expected } = this.run
    this.run.expected = expected.filter((id) => !messages.some((one) => one.clientMessageId === id && !isLocal(one)))
    // If the message itself was lost, it returns to the composer.
    const hasArrived = this.run.expected.length < expected.length
    if (readSession(sessionKey).isRunning || (!wasRunning && !hasArrived)) return
    // Messages that are still being sent can't have an answer yet, and an intermediate reply isn't one.
    const isOnItsWay = ({ clientMessageId: id, isOptimistic }: ChatMessage) =>
      isOptimistic && this.run.expected.includes(id)
    const delivered = messages.filter((message) => !isOnItsWay(message))
    if (isAnswered(deduplicateRun(delivered, { toolStream: [], blockReplies }).messages)) return
    const partialOutput = output.filter((message) => !messages.some((stored) => isStoredIn(stored, message)))
    const last = delivered.at(-1)
    if (wasRunning && last?.role === 'user' && partialOutput.length === 0) {
      // This may be a follow-up message whose own run hasn't started yet.
      this.run.expected.unshift(last.clientMessageId)
      this.#isStale = true
      return this.#endMissedRun({ activity })
    }
    const text = translator.t('chat:runtime.interrupted')
    store().updateSessionMessages(sessionKey, () =>
      markFailedRun([...messages, ...partialOutput, { ...newMessage(text), errorDetails: text }], messages),
    )
  }

  /** Polls the status while a run is in progress, since its final event may get lost. */
  poll(): () => void {
    const check = () => this.checkStatus().catch(() => {})
    check()
    const timer = setInterval(check, STATUS_INTERVAL)
    return () => clearInterval(timer)
  }

  /** Twice, because the server updates the size of the context shortly after a run. */
  checkForRun() {
    const check = () => this.checkStatus(false).catch(() => {})
    check()
    this.#schedule(300, check)
  }

  /** A message was sent elsewhere: by another tab, another user or a schedule. */
  handleChatEvent(event: GatewayPayloads['chat']) {
    if (event?.type !== CHAT_STREAM_KINDS.MESSAGE || !this.sessionKey || event.sessionKey !== this.sessionKey) return
    this.loadHistory()
    this.checkStatus(false).catch(() => {})
  }

  /**
   * An execution task finished or halted. The server stores its results in several writes, hence the repeated loads. An
   * ordinary run in progress is left alone.
   */
  handleTaskEnd(event: { sessionKey?: string; session_key?: string } | null) {
    const { sessionKey } = this
    const eventKey = event?.sessionKey || event?.session_key
    if (!sessionKey || (eventKey && eventKey !== sessionKey)) return
    if (!this.run.runId || this.run.isTaskStep) {
      this.run.resetRun()
      this.run.endTask()
    }
    this.loadHistory()
    this.checkForRun()
    for (const delay of [300, 1000]) this.#schedule(delay, () => sessionKey === this.sessionKey && this.loadHistory())
  }

  addLocalMessage(message: Omit<ChatMessage, 'timestamp'> & { timestamp?: number }, sessionKey = this.sessionKey) {
    if (!sessionKey) return
    store().updateSessionMessages(sessionKey, (messages) => [
      ...messages,
      { ...message, timestamp: message.timestamp ?? nextLocalTimestamp(messages) },
    ])
  }

  setContextWindow(contextWindow: number) {
    this.view.setState({ contextWindow })
  }

  #schedule(delay: number, act: () => void) {
    const timer = setTimeout(() => {
      this.#timers.delete(timer)
      act()
    }, delay)
    this.#timers.add(timer)
  }
}

const knownTurns: KnownTurns = new WeakMap()
const INITIAL_VIEW: ConversationView = {
  loading: false,
  failure: null,
  contextWindow: null,
  estimatedTokens: null,
}
const STATUS_INTERVAL = 2500
/** A busy server starts runs late. If the missing answer were reported too early, users would send and pay twice. */
const LATEST_START = 10_000

function store() {
  return useChatStore.getState()
}

function showNewestPage(sessionKey: string, loaded: HistoryPage, finishedRuns: number) {
  const { hasMore = false } = loaded
  const page = loaded.messages ?? []
  const session = readSession(sessionKey)
  const older = hasMore && overlaps(page, session.rawMessages) ? session.rawMessages : []
  const merged = mergeOlderHistory(reuseUnchangedMessages(page, session.rawMessages), older, hasMore)
  const hasSameStart = older.length > 0 && merged.oldestCursor === session.oldestCursor
  const adapted = adaptHistoryMessages(merged.raw, knownTurns)
  const messages = keepFailedRuns(reattachOptimisticMessages(adapted, session.messages), session.messages, finishedRuns)
  store().setSessionHistory(
    sessionKey,
    merged.raw,
    messages,
    hasSameStart ? session.hasMore : merged.hasMore,
    merged.oldestCursor,
  )
}

/**
 * Whether the loaded messages overlap with the fresh page. If they don't, messages between them are missing or the
 * conversation was cleared, and the loaded ones are discarded.
 */
function overlaps(page: ChatHistoryMessage[], loaded: readonly ChatHistoryMessage[]): boolean {
  const last = loaded.at(-1)?.created_at
  const start = page[0]?.created_at
  return !!last && !!start && last >= start
}

function showOlderPage(sessionKey: string, loaded: HistoryPage, cursor: string) {
  const { hasMore = false } = loaded
  const page = loaded.messages ?? []
  const session = readSession(sessionKey)
  // Stale: the newest page was replaced meanwhile by one that starts elsewhere.
  if (session.oldestCursor !== cursor) return
  if (!page.length) {
    store().setSessionHistory(sessionKey, session.rawMessages, session.messages, false, cursor)
    return
  }
  const raw = [...page, ...session.rawMessages]
  const local = session.messages.filter((message) => isLocal(message) && !message.failedRun)
  store().prependSessionMessages(
    sessionKey,
    raw,
    keepFailedRuns([...adaptHistoryMessages(raw, knownTurns), ...local], session.messages, Number.POSITIVE_INFINITY),
    hasMore,
    page[0]?.created_at ?? cursor,
  )
}

/** At least a second after the last message, so that local messages keep their order. */
function nextLocalTimestamp(messages: readonly ChatMessage[]): number {
  const last = messages.at(-1)?.timestamp
  return Math.max(serverTime(), Number.isFinite(last) ? Number(last) + 1000 : 0)
}
