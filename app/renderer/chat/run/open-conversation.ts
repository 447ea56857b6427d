import { createStore } from 'zustand'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import { CHAT_STREAM_KINDS } from '@/foundation/connection/gateway-events'
import { GATEWAY_METHODS } from '@/foundation/connection/gateway-methods'
import { translator } from '@/foundation/texts/translator'
import { adaptHistoryMessages, type KnownTurns } from '../adapt-history-messages'
import type { ChatHistoryMessage, ChatMessage } from '../chat-message'
import { CHAT_HISTORY_PAGE_SIZE, type ChatActivity, readSession, useChatStore } from './chat-store'
import { createClientId } from './client-id'
import { isAnswered, isLocal, keepFailure, reattachOptimisticMessages } from './local-messages'
import { keepKnownMessages, mergeOlderHistory } from './merge-history'
import { RunFollower, type RunHost } from './run-follower'

/** What belongs to the screen rather than to a conversation. */
export interface ConversationView {
  /** The newest page of the history is being loaded. */
  loading: boolean
  /** Why the last attempt at that failed. */
  failure: unknown
  contextWindow: number | null
  estimatedTokens: number | null
}

interface HistoryPage {
  messages?: ChatHistoryMessage[]
  hasMore?: boolean
}

interface SessionStatus {
  isRunning?: boolean
  runId?: string
  activity?: ChatActivity
  contextWindow?: number
  estimatedTokens?: number
}

/**
 * The conversation that the chat screen shows: loads its history, asks how its run stands and follows that run. What
 * it learns goes into the chat store under the conversation's key. An answer about another conversation than the one
 * open by then changes nothing of the run.
 */
export class OpenConversation implements RunHost {
  readonly view = createStore<ConversationView>(() => CLOSED)
  readonly run = new RunFollower(this)
  sessionKey = ''
  agentKey = ''

  readonly #ws: GatewayClient
  /** The conversation has just been made by its first message: there is no history to load yet. */
  #isNew = false
  /** The conversation was left, or the connection lost, while a run was on: nobody heard how it went on or ended. */
  #isUnheard = false
  #loads = 0
  #shownLoad = 0
  /** How many runs had ended when the history was shown last. */
  #shownEnds = 0
  #timers = new Set<ReturnType<typeof setTimeout>>()

  constructor(ws: GatewayClient) {
    this.#ws = ws
  }

  /** The address names this conversation and agent now. */
  open(sessionKey: string, agentKey: string) {
    this.agentKey = agentKey
    if (sessionKey === this.sessionKey) return
    this.run.flush()
    this.run.forget()
    this.sessionKey = sessionKey
    this.view.setState(CLOSED)
    this.#isNew = false
    this.#shownEnds = this.run.ends
    this.#isUnheard = readSession(sessionKey).isRunning
    if (!this.#isUnheard) this.run.resetRun()
  }

  /** Brings the open conversation up to date. Returns what ends it when the connection or the screen goes away. */
  connect(): () => void {
    if (this.sessionKey) {
      // The history may hold the answer whose half is on screen, so the status comes first and then loads it.
      if (this.#isUnheard) this.run.resume()
      else if (!this.#isNew) this.loadHistory()
      this.#isNew = false
      this.checkStatus().catch((error) => {
        console.error('[useChatMessages] session status failed:', error)
        if (this.#isUnheard) this.loadHistory()
      })
    }
    return () => {
      this.run.flush()
      if (!this.#ws.isConnected && readSession(this.sessionKey).isRunning) this.#isUnheard = true
      for (const timer of this.#timers) clearTimeout(timer)
      this.#timers.clear()
    }
  }

  /** The user sends something to this conversation. It may not be open yet: its first message makes it. */
  expectRun(sessionKey: string) {
    if (!this.sessionKey) {
      this.open(sessionKey, this.agentKey)
      this.#isNew = true
    }
    if (sessionKey === this.sessionKey) this.run.isExpected = true
  }

  cancelExpectRun(sessionKey: string) {
    if (sessionKey === this.sessionKey) this.run.isExpected = false
  }

  async loadHistory(): Promise<void> {
    const { sessionKey } = this
    if (!this.#ws.isConnected || !sessionKey) return this.view.setState({ loading: false })
    const load = ++this.#loads
    const { ends } = this.run
    this.view.setState({ loading: true })
    try {
      const params = { agentId: this.agentKey, sessionKey, limit: CHAT_HISTORY_PAGE_SIZE }
      const page = await this.#ws.call<HistoryPage>(GATEWAY_METHODS.CHAT_HISTORY, params)
      if (sessionKey !== this.sessionKey || load < this.#shownLoad) return
      // A run ended meanwhile, and the page may be from before its answer was stored.
      if (ends !== this.run.ends) return load === this.#loads ? await this.loadHistory() : undefined
      this.#shownLoad = load
      this.view.setState({ failure: null })
      showNewestPage(sessionKey, page, ends - this.#shownEnds)
      this.run.leaveToHistory(readSession(sessionKey).messages)
      this.#shownEnds = ends
    } catch (failure) {
      // The next connection, event or status brings the next attempt; what is shown stays.
      if (sessionKey === this.sessionKey) this.view.setState({ failure })
    } finally {
      if (load === this.#loads) this.view.setState({ loading: false })
    }
  }

  async loadOlderMessages(): Promise<void> {
    const { sessionKey } = this
    const { hasMore, loadingOlder, oldestCursor } = readSession(sessionKey)
    if (!this.#ws.isConnected || !sessionKey || !hasMore || loadingOlder || !oldestCursor) return
    store().setSessionLoadingOlder(sessionKey, true)
    try {
      const params = {
        agentId: this.agentKey,
        sessionKey,
        limit: CHAT_HISTORY_PAGE_SIZE,
        beforeCreatedAt: oldestCursor,
      }
      const page = await this.#ws.call<HistoryPage>(GATEWAY_METHODS.CHAT_HISTORY, params)
      showOlderPage(sessionKey, page, oldestCursor)
    } catch {
      // The user scrolls up again.
    } finally {
      store().setSessionLoadingOlder(sessionKey, false)
    }
  }

  /** Asks how the run stands, and follows or ends it accordingly; with `mayEnd` false it only takes up a run. */
  async checkStatus(mayEnd = true): Promise<void> {
    const { sessionKey } = this
    const { starts, ends } = this.run
    const status = await this.#ws.call<SessionStatus>(GATEWAY_METHODS.CHAT_SESSION_STATUS, { sessionKey })
    if (sessionKey !== this.sessionKey) return
    if (status.contextWindow) this.setContextWindow(status.contextWindow)
    if (status.estimatedTokens != null) this.view.setState({ estimatedTokens: status.estimatedTokens })

    // Events may have overtaken the answer.
    if (status.isRunning) {
      if (ends === this.run.ends && !this.run.hasEnded(status.runId)) this.#takeUp(status)
    } else if (mayEnd && starts === this.run.starts) void this.#endRun(status)
  }

  #takeUp({ runId, activity }: SessionStatus) {
    const former = this.run.runId
    if (runId) this.run.adopt(runId, activity?.phase === 'streaming')
    else store().setSessionRunning(this.sessionKey, true)
    if (activity) store().setSessionActivity(this.sessionKey, activity)
    // What was missed is in the history: turns of this run, or the end of the one before it.
    if (this.#isUnheard || (former && former !== this.run.runId)) this.loadHistory()
    this.#isUnheard = false
  }

  async #endRun({ activity }: SessionStatus) {
    const { sessionKey } = this
    const wasRunning = readSession(sessionKey).isRunning
    const wasUnheard = this.#isUnheard
    this.#isUnheard = false
    this.run.isAdopted = false
    this.run.resetRun()
    if (activity) store().setSessionActivity(sessionKey, activity)
    // The end came while nobody was listening; what it left is in the history.
    if (!wasRunning) return
    await this.loadHistory()
    if (sessionKey !== this.sessionKey || !wasUnheard || this.view.getState().failure) return
    if (!isAnswered(readSession(sessionKey).messages)) {
      const text = translator.t('chat:runtime.interrupted')
      this.addLocalMessage({ role: 'assistant', content: text, errorDetails: text, clientMessageId: createClientId() })
    }
  }

  /** A run says when it ends, but not over a connection that was lost: asks again and again while one lasts. */
  poll(): () => void {
    const ask = () => this.checkStatus().catch(() => {})
    ask()
    const timer = setInterval(ask, STATUS_INTERVAL)
    return () => clearInterval(timer)
  }

  /** The second time the server has also counted the last run into the size of the context. */
  lookForRun() {
    const ask = () => this.checkStatus(false).catch(() => {})
    ask()
    this.#later(300, ask)
  }

  /** The server announces a message that came from elsewhere: another tab, another person, a schedule. */
  handleChatEvent(event: { type?: string; sessionKey?: string } | null) {
    if (event?.type !== CHAT_STREAM_KINDS.MESSAGE || !this.sessionKey || event.sessionKey !== this.sessionKey) return
    this.loadHistory()
    this.checkStatus(false).catch(() => {})
  }

  /**
   * An execution task came to rest. What it did reaches the history in several writes. An ordinary run that goes on
   * beside it is none of its business.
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
    this.lookForRun()
    for (const delay of [300, 1000]) this.#later(delay, () => sessionKey === this.sessionKey && this.loadHistory())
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

  #later(delay: number, act: () => void) {
    const timer = setTimeout(() => {
      this.#timers.delete(timer)
      act()
    }, delay)
    this.#timers.add(timer)
  }
}

const knownTurns: KnownTurns = new WeakMap()
const CLOSED: ConversationView = {
  loading: false,
  failure: null,
  contextWindow: null,
  estimatedTokens: null,
}
const STATUS_INTERVAL = 2500

function store() {
  return useChatStore.getState()
}

function showNewestPage(sessionKey: string, { messages: page = [], hasMore = false }: HistoryPage, endedRuns: number) {
  const session = readSession(sessionKey)
  const older = hasMore && isContinuedBy(page, session.rawMessages) ? session.rawMessages : []
  const merged = mergeOlderHistory(keepKnownMessages(page, session.rawMessages), older, hasMore)
  const hasSameStart = older.length > 0 && merged.oldestCursor === session.oldestCursor
  const adapted = adaptHistoryMessages(merged.raw, knownTurns)
  const messages = keepFailure(reattachOptimisticMessages(adapted, session.messages), session.messages, endedRuns)
  store().setSessionHistory(
    sessionKey,
    merged.raw,
    messages,
    hasSameStart ? session.hasMore : merged.hasMore,
    merged.oldestCursor,
  )
}

/**
 * Whether the loaded messages reach into the page. If not, some between them are missing here, or the conversation has
 * been emptied since; then the page stands alone and older ones are loaded anew.
 */
function isContinuedBy(page: ChatHistoryMessage[], loaded: readonly ChatHistoryMessage[]): boolean {
  const last = loaded.at(-1)?.created_at
  const start = page[0]?.created_at
  return !!last && !!start && last >= start
}

function showOlderPage(sessionKey: string, { messages: page = [], hasMore = false }: HistoryPage, cursor: string) {
  const session = readSession(sessionKey)
  // The newest page may have been replaced meanwhile by one that begins elsewhere.
  if (session.oldestCursor !== cursor) return
  if (!page.length) {
    store().setSessionHistory(sessionKey, session.rawMessages, session.messages, false, cursor)
    return
  }
  const raw = [...page, ...session.rawMessages]
  const local = session.messages.filter(isLocal)
  store().prependSessionMessages(
    sessionKey,
    raw,
    [...adaptHistoryMessages(raw, knownTurns), ...local],
    hasMore,
    page[0]?.created_at ?? cursor,
  )
}

/** Later than the last message, whose time may have been made up a second apart from the one before. */
function nextLocalTimestamp(messages: readonly ChatMessage[]): number {
  const last = messages.at(-1)?.timestamp
  return Math.max(Date.now(), Number.isFinite(last) ? Number(last) + 1000 : 0)
}
