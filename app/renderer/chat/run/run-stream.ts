import { serverTime } from '@/foundation/connection/server-clock'
import { formatAgentError } from '@/foundation/errors/format-agent-error'
import { randomUuid } from '@/foundation/format/random-uuid'
import { translator } from '@/foundation/texts/translator'
import { EXECUTION_STEP_RESULT } from '../adapt-history-messages'
import type { ChatMessage } from '../chat-message'
import { type AgentEvent, type AgentEventPayload, attachedMediaToItems } from './agent-event'
import { type ChatActivity, readSession, useChatStore } from './chat-store'
import { appendFinishedRun } from './deduplicate-run'
import { isFinalAnswer, markFailedRun } from './local-messages'
import { normalizeForDedupe } from './merge-history'

/** What a run stream needs from its conversation. */
export interface RunHost {
  /** The open conversation; empty when none is. */
  readonly sessionKey: string
  /** The key of the agent that the screen talks to. */
  readonly agentKey: string
  loadHistory: () => void
  /** Attaches to a run in progress, if there is one. Asks the server immediately and once more shortly after. */
  checkForRun: () => void
  setContextWindow: (tokens: number) => void
}

/**
 * Applies the events of the current run to the chat store. Texts are buffered here and flushed at most once per
 * animation frame, so that the cost of a chunk doesn't grow with the length of the answer.
 */
export class RunStream {
  /** The messages sent from here whose runs have yet to start. They are answered one after the other. */
  expected: (string | undefined)[] = []
  /**
   * The end of the run has to load the history, since events may be missing. Set for every run that a status response
   * reported, which is most of them: only very short runs end before the first response.
   */
  mayHaveMissedEvents = false
  /** Counters that reveal a stale response: a run started or finished after its request was sent. */
  startedRuns = 0
  finishedRuns = 0

  readonly #host: RunHost
  #kind: string | undefined
  #answer = ''
  /** Offset in `#answer` of the message being written; text before a tool call is a message of its own. */
  #answerStart = 0
  /** A tool was called since the last chunk, so the next chunk starts a new message. */
  #hasCalledTool = false
  #thinking = ''
  /** The text of all steps of the current execution task. */
  #taskText = ''
  #step = NO_STEP
  #lastFinishedRun: string | null = null
  /** The first event since the last flush. */
  #pendingFlush: 'thinking' | 'chunk' | null = null

  constructor(host: RunHost) {
    this.#host = host
  }

  get runId(): string | null {
    return readSession(this.#host.sessionKey).runId
  }

  handle(event: AgentEvent | null | undefined) {
    if (!event || typeof event !== 'object' || !this.#host.sessionKey) return
    if (event.channel && event.channel !== 'ws' && !event.runKind) return
    if (event.sessionKey && event.sessionKey !== this.#host.sessionKey) return
    if (event.type === 'run.started') {
      if (event.agentId !== this.#host.agentKey) return
      const isAnswer = event.runKind !== 'announce' && event.runKind !== 'execution_task'
      // Started elsewhere, for example in another tab. The server knows whether it belongs to this conversation.
      if (isAnswer && !this.expected.length) return this.#host.checkForRun()
      if (isAnswer) this.expected.shift()
      return this.#start(event)
    }
    if (!this.runId || event.runId !== this.runId) return
    // After attaching in mid-run the kind is known only from the next event.
    if (event.runKind) this.#kind = event.runKind
    this.#apply(event, event.payload ?? {})
  }

  /** Attaches to a run that is already in progress. Its earlier output is loaded with the history when it ends. */
  attach(runId: string, isStreamingText: boolean) {
    const key = this.#host.sessionKey
    if (runId !== this.runId) {
      this.resetRun()
      this.endTask()
      this.startedRuns += 1
      if (isStreamingText) this.#answer = MISSING_TEXT
    }
    this.mayHaveMissedEvents = true
    store().setSessionRunning(key, true)
    store().setSessionRunId(key, runId)
  }

  /** The status may still report a run shortly after its final event. */
  hasFinished(runId: string | undefined): boolean {
    return runId !== undefined && runId === this.#lastFinishedRun
  }

  /** Continues a run after a disconnection from its state in the store, and marks where text is missing. */
  resume() {
    const { streamText, answerStart, thinkingText } = readSession(this.#host.sessionKey)
    this.mayHaveMissedEvents = true
    this.#answer = streamText ? streamText + MISSING_TEXT : ''
    this.#answerStart = answerStart
    this.#thinking = thinkingText ?? ''
    this.#taskText = ''
  }

  /** Drops streamed fragments from before a disconnection once the history contains the complete message. */
  dropStoredFragments(messages: readonly ChatMessage[]) {
    const key = this.#host.sessionKey
    const fragments = this.#answer.slice(this.#answerStart).split(MISSING_TEXT)
    const latest = fragments.pop() ?? ''
    if (fragments.length === 0) return
    const { toolStream, activity } = readSession(key)
    const streamedCalls = new Set(toolStream.map(({ toolCallId }) => toolCallId))
    const storedTexts = messages
      .slice(messages.findLastIndex(isFinalAnswer) + 1)
      .filter(({ toolDetails = [] }) => toolDetails.some(({ toolCallId }) => !streamedCalls.has(toolCallId)))
      .map(({ content }) => normalizeForDedupe(content))
    const kept = fragments.filter((one) => !storedTexts.some((text) => text.includes(normalizeForDedupe(one))))
    if (kept.length === fragments.length) return
    const isStreamingText = latest !== '' || activity?.phase === 'streaming'
    const rest = kept.length > 0 || isStreamingText ? [kept.join(MISSING_TEXT), latest].join(MISSING_TEXT) : ''
    this.#answer = this.#answer.slice(0, this.#answerStart) + rest
    store().setSessionStream(key, this.#answer || null, this.#answerStart)
  }

  /** Ends the run, if there is one, and keeps its output as local messages. `expected` stays as it is. */
  resetRun() {
    if (this.runId) this.finishedRuns += 1
    this.#clear()
  }

  #clear() {
    const key = this.#host.sessionKey
    const session = readSession(key)
    // The steps of an execution task are in the history already.
    const messages = session.runId && !this.isTaskStep ? appendFinishedRun(session) : session.messages
    if (key) store().resetSessionRun(key)
    if (messages !== session.messages) store().updateSessionMessages(key, () => messages)
    this.#answer = ''
    this.#answerStart = 0
    this.#hasCalledTool = false
    this.#thinking = ''
    this.#pendingFlush = null
  }

  /** Another conversation is open: clears what belonged to the previous one. */
  detach() {
    this.expected = []
    this.mayHaveMissedEvents = false
    this.#step = NO_STEP
    this.endTask()
  }

  /** Ends the current execution task: the next run starts with an empty thinking text. */
  endTask() {
    this.#kind = undefined
    this.#taskText = ''
  }

  get isTaskStep(): boolean {
    return this.#kind === 'execution_task'
  }

  /** Writes the buffered texts to the store if they changed. */
  flush() {
    const key = this.#host.sessionKey
    const trigger = this.#pendingFlush
    this.#pendingFlush = null
    if (!trigger || !this.runId) return
    if (this.isTaskStep) {
      store().setSessionStream(key, trigger === 'thinking' ? '' : null)
      store().setSessionThinking(key, joinExecutionThinking(this.#thinking, this.#taskText))
    } else {
      store().setSessionStream(key, this.#answer, this.#answerStart)
      store().setSessionThinking(key, this.#thinking)
    }
  }

  #scheduleFlush(trigger: 'thinking' | 'chunk') {
    if (!this.#pendingFlush) requestAnimationFrame(() => this.flush())
    this.#pendingFlush ??= trigger
  }

  #start({ runId, runKind, payload = {} }: AgentEvent) {
    const key = this.#host.sessionKey
    const previousRunId = this.runId
    const isNextStep = runKind === 'execution_task' && this.isTaskStep
    this.flush()
    if (isNextStep) {
      this.#breakThinkingLine()
      store().setSessionToolStreaming(key, false)
      store().setSessionStream(key, null)
      store().setSessionStreamMedia(key, [])
    } else {
      this.#clear()
      this.#taskText = ''
    }
    this.startedRuns += 1
    this.#kind = runKind
    if (runKind === 'execution_task') {
      this.#step = {
        key: textOr(payload.execution_step_key, this.#step.key),
        title: textOr(payload.execution_step_title, this.#step.title),
      }
    }
    // The events of a run that this one replaces are ignored from now on, its final one too.
    this.mayHaveMissedEvents = previousRunId !== null && previousRunId !== runId
    store().setSessionRunning(key, true)
    store().setSessionRunId(key, runId ?? null)
    if (payload.context_window) this.#host.setContextWindow(payload.context_window)
  }

  #apply({ type }: AgentEvent, payload: AgentEventPayload) {
    const key = this.#host.sessionKey
    switch (type) {
      case 'thinking':
        this.#thinking += payload.content ?? ''
        return this.#scheduleFlush('thinking')
      case 'chunk':
        if (readSession(key).isToolStreaming) store().setSessionToolStreaming(key, false)
        if (this.isTaskStep) this.#taskText += payload.content ?? ''
        else this.#appendText(payload.content ?? '')
        return this.#scheduleFlush('chunk')
      case 'tool.stream':
        return store().setSessionToolStreaming(key, true)
      case 'tool.call':
        return this.#addCall(payload)
      case 'tool.result':
        return this.#addResult(payload)
      case 'tool.media.attached':
        return store().setSessionStreamMedia(key, [
          ...readSession(key).streamMedia,
          ...attachedMediaToItems(payload.media ?? []),
        ])
      case 'block.reply':
        if (!payload.content) return store().touchSessionEvent(key)
        return store().setSessionBlockReplies(key, [
          ...readSession(key).blockReplies,
          {
            ...newMessage(payload.content),
            isBlockReply: true,
            storedBefore: readSession(key).rawMessages.at(-1)?.created_at,
          },
        ])
      case 'activity':
        if (!payload.phase) return store().touchSessionEvent(key)
        return store().setSessionActivity(key, pickActivity(payload, payload.phase))
      case 'run.retrying':
        return store().setSessionActivity(key, this.#retrying(payload))
      case 'run.idle_warning':
        return this.#showIdleWarning()
      case 'run.completed':
        return this.isTaskStep ? this.#completeStep() : this.#complete(payload)
      case 'run.failed':
        return this.#fail(payload.error || 'Unknown error')
      case 'run.cancelled':
        return this.#cancel()
    }
  }

  #appendText(text: string) {
    if (this.#hasCalledTool && this.#answer) {
      this.#answer += '\n\n'
      this.#answerStart = this.#answer.length
    }
    this.#hasCalledTool = false
    this.#answer += text
  }

  /** Makes the next thought start on a new line. */
  #breakThinkingLine() {
    if (this.#thinking && !this.#thinking.endsWith('\n')) this.#thinking += '\n'
  }

  #addCall({ id = '', name, arguments: args }: AgentEventPayload) {
    const key = this.#host.sessionKey
    const now = serverTime()
    this.#hasCalledTool = true
    this.#breakThinkingLine()
    store().setSessionToolStreaming(key, false)
    store().setSessionToolStream(key, [
      ...readSession(key).toolStream,
      {
        toolCallId: id,
        runId: this.runId ?? '',
        name: name || 'tool',
        phase: 'calling',
        startedAt: now,
        updatedAt: now,
        arguments: args,
      },
    ])
  }

  #addResult({ id, is_error, content, result, ui_artifacts }: AgentEventPayload) {
    const key = this.#host.sessionKey
    const isError = is_error === true
    const outcome = {
      phase: isError ? ('error' as const) : ('completed' as const),
      errorContent: isError ? content : undefined,
      result,
      uiArtifacts: ui_artifacts,
      updatedAt: serverTime(),
    }
    store().setSessionToolStream(
      key,
      readSession(key).toolStream.map((tool) => (tool.toolCallId === id ? { ...tool, ...outcome } : tool)),
    )
  }

  #retrying({ attempt, maxAttempts }: AgentEventPayload): ChatActivity {
    const tries = { retryAttempt: Number(attempt) || 0, retryMax: Number(maxAttempts) || 0 }
    const step = { executionStepKey: this.#step.key, executionStepTitle: this.#step.title }
    return { phase: 'retrying', ...tries, ...(this.isTaskStep && step) }
  }

  /** Shown once per run. */
  #showIdleWarning() {
    const key = this.#host.sessionKey
    const { isRunning, timeoutWarningShownAt, messages } = readSession(key)
    if (!isRunning || timeoutWarningShownAt) return
    const notificationType = `run.idle_warning:${this.runId}`
    if (!messages.some((message) => message.notificationType === notificationType)) {
      this.#appendMessage({
        ...newMessage(translator.t('chat:runtime.idleWarning')),
        isNotification: true,
        notificationType,
      })
    }
    store().setSessionTimeoutWarningShown(key, serverTime())
  }

  /** Keeps thinking and tool calls in the store: the next step of the task continues them. */
  #completeStep() {
    const key = this.#host.sessionKey
    this.finishedRuns += 1
    this.#lastFinishedRun = this.runId
    this.#pendingFlush = null
    store().setSessionRunning(key, false)
    store().setSessionRunId(key, null)
    store().setSessionToolStreaming(key, false)
    store().setSessionStream(key, null)
    store().setSessionThinking(key, joinExecutionThinking(this.#thinking, this.#taskText))
    this.#step = NO_STEP
    this.#host.loadHistory()
  }

  #complete({ media }: AgentEventPayload) {
    const key = this.#host.sessionKey
    const isComplete = this.#answer !== '' && readSession(key).toolStream.length === 0
    if (media?.length) store().setSessionStreamMedia(key, attachedMediaToItems(media))
    if (this.#finish() || !isComplete) this.#host.loadHistory()
  }

  #cancel() {
    const hasText = this.#answer !== ''
    if (this.#finish() || !hasText) this.#host.loadHistory()
  }

  #fail(errorDetails: string) {
    const { messages: before } = readSession(this.#host.sessionKey)
    const mayHaveMissedEvents = this.#finish()
    const notice = { ...newMessage(formatAgentError(errorDetails)), errorDetails }
    store().updateSessionMessages(this.#host.sessionKey, (messages) => markFailedRun([...messages, notice], before))
    if (mayHaveMissedEvents) this.#host.loadHistory()
  }

  /** Returns whether events may have been missed. The next run may follow at once, as after a follow-up message. */
  #finish(): boolean {
    const { mayHaveMissedEvents } = this
    this.flush()
    this.#lastFinishedRun = this.runId
    this.mayHaveMissedEvents = false
    this.resetRun()
    this.#host.checkForRun()
    return mayHaveMissedEvents
  }

  #appendMessage(message: ChatMessage) {
    store().updateSessionMessages(this.#host.sessionKey, (messages) => [...messages, message])
  }
}

/**
 * The thinking of an execution task followed by the text of its steps, without the machine-readable step result at the
 * end. The marker of that result arrives in chunks, so a partial marker is cut off too.
 */
export function joinExecutionThinking(thinking: string, taskText: string): string {
  return [thinking.trim(), stripStepResult(taskText).trim()].filter(Boolean).join('\n')
}

function stripStepResult(text: string): string {
  const marker = text.indexOf(EXECUTION_STEP_RESULT)
  if (marker >= 0) return text.slice(0, marker)
  for (let length = Math.min(EXECUTION_STEP_RESULT.length - 1, text.length); length > 0; length--) {
    if (text.endsWith(EXECUTION_STEP_RESULT.slice(0, length))) return text.slice(0, -length)
  }
  return text
}

const MISSING_TEXT = '\n\n…\n\n'
const NO_STEP = { key: '', title: '' }

function store() {
  return useChatStore.getState()
}

export function newMessage(content: string): ChatMessage {
  return { role: 'assistant', content, timestamp: serverTime(), clientMessageId: randomUuid() }
}

function pickActivity({ tool, tools, iteration }: AgentEventPayload, phase: string): ChatActivity {
  return { phase, tool, tools, iteration }
}

function textOr(value: unknown, otherwise: string): string {
  return typeof value === 'string' ? value : otherwise
}
