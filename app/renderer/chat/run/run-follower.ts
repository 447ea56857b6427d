import { formatAgentError } from '@/foundation/errors/format-agent-error'
import { translator } from '@/foundation/texts/translator'
import { EXECUTION_STEP_RESULT } from '../adapt-history-messages'
import type { ChatMessage } from '../chat-message'
import { type AgentEvent, type AgentEventPayload, attachedMediaToItems } from './agent-event'
import { type ChatActivity, readSession, useChatStore } from './chat-store'
import { createClientId } from './client-id'
import { isLastWord } from './local-messages'
import { normalizeForDedupe } from './merge-history'
import { withEndedRun } from './one-telling'

/** What the follower asks of the conversation it belongs to. */
export interface RunHost {
  /** The open conversation; empty when none is. */
  readonly sessionKey: string
  /** The key of the agent that the screen talks to. */
  readonly agentKey: string
  loadHistory: () => void
  /** Asks the server whether a run is in progress, now and a moment later, and takes it up. */
  lookForRun: () => void
  setContextWindow: (tokens: number) => void
}

/**
 * Follows one run of the open conversation through its events. What it shows lies in the chat store; only the texts
 * grow here and reach the store at most once a display frame, so that a long answer costs no more at its end than at
 * its start.
 */
export class RunFollower {
  /** The user has just sent something: the next run that starts is the answer. */
  isExpected = false
  /**
   * Not all of the run may have been heard, so its end loads the history. True of every run that the server's status
   * has told of, which is the usual case; only the shortest runs end before the first status.
   */
  isAdopted = false
  /** How many runs began and ended here, by which an answer that was overtaken by events is known. */
  starts = 0
  ends = 0

  readonly #host: RunHost
  #kind: string | undefined
  #answer = ''
  /** Where the message begins that is being written, after those that went with a tool call. */
  #answerStart = 0
  #hasCalled = false
  #thinking = ''
  /** Everything written in the steps of an execution task. */
  #execution = ''
  #step = NO_STEP
  #lastEnded: string | null = null
  /** What asked for the texts to be written with the next frame. */
  #pending: 'thinking' | 'chunk' | null = null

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
      const isAsked = this.isExpected || event.runKind === 'announce' || event.runKind === 'execution_task'
      // Somebody else asked, perhaps the same user in another tab. The server's status tells whether to follow it.
      return isAsked ? this.#start(event) : this.#host.lookForRun()
    }
    if (!this.runId || event.runId !== this.runId) return
    // A run that was taken up in its middle tells its kind only now.
    if (event.runKind) this.#kind = event.runKind
    this.#progress(event, event.payload ?? {})
  }

  /** Takes up a run that the server says is in progress. What it said before comes with the history at its end. */
  adopt(runId: string, isSpeaking: boolean) {
    const key = this.#host.sessionKey
    if (runId !== this.runId) {
      this.resetRun()
      this.endTask()
      this.starts += 1
      if (isSpeaking) this.#answer = GAP
    }
    this.isAdopted = true
    store().setSessionRunning(key, true)
    store().setSessionRunId(key, runId)
  }

  /** The server may go on reporting a run for a moment after it has told of its end. */
  hasEnded(runId: string | undefined): boolean {
    return runId !== undefined && runId === this.#lastEnded
  }

  /** Goes on from what the store holds of a run that was out of hearing, and shows where pieces are missing. */
  resume() {
    const { streamText, answerStart, thinkingText } = readSession(this.#host.sessionKey)
    this.isAdopted = true
    this.#answer = streamText ? streamText + GAP : ''
    this.#answerStart = answerStart
    this.#thinking = thinkingText ?? ''
    this.#execution = ''
  }

  /** What was heard of a message before a gap goes when the history has the whole of it, with the calls that followed. */
  leaveToHistory(messages: readonly ChatMessage[]) {
    const key = this.#host.sessionKey
    const pieces = this.#answer.slice(this.#answerStart).split(GAP)
    const latest = pieces.pop() ?? ''
    if (pieces.length === 0) return
    const { toolStream, activity } = readSession(key)
    const live = new Set(toolStream.map(({ toolCallId }) => toolCallId))
    const told = messages
      .slice(messages.findLastIndex(isLastWord) + 1)
      .filter(({ toolDetails = [] }) => toolDetails.some(({ toolCallId }) => !live.has(toolCallId)))
      .map(({ content }) => normalizeForDedupe(content))
    const kept = pieces.filter((piece) => !told.some((text) => text.includes(normalizeForDedupe(piece))))
    if (kept.length === pieces.length) return
    const isSpeaking = latest !== '' || activity?.phase === 'streaming'
    const rest = kept.length > 0 || isSpeaking ? [kept.join(GAP), latest].join(GAP) : ''
    this.#answer = this.#answer.slice(0, this.#answerStart) + rest
    store().setSessionStream(key, this.#answer || null, this.#answerStart)
  }

  /** Nothing runs any more. What was shown of the run stays as messages; the next run is expected as before. */
  resetRun() {
    if (this.runId) this.ends += 1
    this.#clear()
  }

  #clear() {
    const key = this.#host.sessionKey
    const session = readSession(key)
    // What the steps of a task did is in the history already.
    const messages = session.runId && !this.isTaskStep ? withEndedRun(session) : session.messages
    if (key) store().resetSessionRun(key)
    if (messages !== session.messages) store().updateSessionMessages(key, () => messages)
    this.#answer = ''
    this.#answerStart = 0
    this.#hasCalled = false
    this.#thinking = ''
    this.#pending = null
  }

  /** Another conversation is open: nothing of the former one may leak into it. */
  forget() {
    this.isExpected = false
    this.isAdopted = false
    this.#step = NO_STEP
    this.endTask()
  }

  /** An execution task is over; the next run starts with a clean thinking area. */
  endTask() {
    this.#kind = undefined
    this.#execution = ''
  }

  get isTaskStep(): boolean {
    return this.#kind === 'execution_task'
  }

  /** Writes the texts as they are now, if any of them has grown. */
  flush() {
    const key = this.#host.sessionKey
    const asked = this.#pending
    this.#pending = null
    if (!asked || !this.runId) return
    if (this.isTaskStep) {
      store().setSessionStream(key, asked === 'thinking' ? '' : null)
      store().setSessionThinking(key, joinExecutionThinking(this.#thinking, this.#execution))
    } else {
      store().setSessionStream(key, this.#answer, this.#answerStart)
      store().setSessionThinking(key, this.#thinking)
    }
  }

  #flushWithNextFrame(asked: 'thinking' | 'chunk') {
    if (!this.#pending) requestAnimationFrame(() => this.flush())
    this.#pending ??= asked
  }

  #start({ runId, runKind, payload = {} }: AgentEvent) {
    const key = this.#host.sessionKey
    const former = this.runId
    const isNextStep = runKind === 'execution_task' && this.isTaskStep
    this.flush()
    if (isNextStep) {
      this.#endThought()
      store().setSessionToolStreaming(key, false)
      store().setSessionStream(key, null)
      store().setSessionStreamMedia(key, [])
    } else {
      this.#clear()
      this.#execution = ''
    }
    this.starts += 1
    this.#kind = runKind
    if (runKind === 'execution_task') {
      this.#step = {
        key: textOr(payload.execution_step_key, this.#step.key),
        title: textOr(payload.execution_step_title, this.#step.title),
      }
    }
    this.isExpected = false
    // Nobody hears the end of a run that this one pushes aside.
    this.isAdopted = former !== null && former !== runId
    store().setSessionRunning(key, true)
    store().setSessionRunId(key, runId ?? null)
    if (payload.context_window) this.#host.setContextWindow(payload.context_window)
  }

  #progress({ type }: AgentEvent, payload: AgentEventPayload) {
    const key = this.#host.sessionKey
    switch (type) {
      case 'thinking':
        this.#thinking += payload.content ?? ''
        return this.#flushWithNextFrame('thinking')
      case 'chunk':
        if (readSession(key).isToolStreaming) store().setSessionToolStreaming(key, false)
        if (this.isTaskStep) this.#execution += payload.content ?? ''
        else this.#say(payload.content ?? '')
        return this.#flushWithNextFrame('chunk')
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
          { ...newMessage(payload.content), isBlockReply: true },
        ])
      case 'activity':
        if (!payload.phase) return store().touchSessionEvent(key)
        return store().setSessionActivity(key, pickActivity(payload, payload.phase))
      case 'run.retrying':
        return store().setSessionActivity(key, this.#retrying(payload))
      case 'run.idle_warning':
        return this.#warnOfSilence()
      case 'run.completed':
        return this.isTaskStep ? this.#completeStep() : this.#complete(payload)
      case 'run.failed':
        return this.#fail(payload.error || 'Unknown error')
      case 'run.cancelled':
        return this.#cancelled()
    }
  }

  #say(text: string) {
    if (this.#hasCalled && this.#answer) {
      this.#answer += '\n\n'
      this.#answerStart = this.#answer.length
    }
    this.#hasCalled = false
    this.#answer += text
  }

  /** The next one begins on a line of its own. */
  #endThought() {
    if (this.#thinking && !this.#thinking.endsWith('\n')) this.#thinking += '\n'
  }

  #addCall({ id = '', name, arguments: args }: AgentEventPayload) {
    const key = this.#host.sessionKey
    const now = Date.now()
    this.#hasCalled = true
    this.#endThought()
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
      updatedAt: Date.now(),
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

  /** Tells once a run that the answer takes long. */
  #warnOfSilence() {
    const key = this.#host.sessionKey
    const { isRunning, timeoutWarningShownAt, messages } = readSession(key)
    if (!isRunning || timeoutWarningShownAt) return
    const notificationType = `run.idle_warning:${this.runId}`
    if (!messages.some((message) => message.notificationType === notificationType)) {
      this.#append({ ...newMessage(translator.t('chat:runtime.idleWarning')), isNotification: true, notificationType })
    }
    store().setSessionTimeoutWarningShown(key, Date.now())
  }

  /** Thinking and tool calls stay on screen, since the next step of the same task goes on with them. */
  #completeStep() {
    const key = this.#host.sessionKey
    this.ends += 1
    this.#lastEnded = this.runId
    this.#pending = null
    store().setSessionRunning(key, false)
    store().setSessionRunId(key, null)
    store().setSessionToolStreaming(key, false)
    store().setSessionStream(key, null)
    store().setSessionThinking(key, joinExecutionThinking(this.#thinking, this.#execution))
    this.#step = NO_STEP
    this.#host.loadHistory()
  }

  #complete({ media = [] }: AgentEventPayload) {
    const key = this.#host.sessionKey
    const isWholeAnswer = this.#answer !== '' && readSession(key).toolStream.length === 0
    if (media.length > 0) store().setSessionStreamMedia(key, attachedMediaToItems(media))
    if (this.#end() || !isWholeAnswer) this.#host.loadHistory()
  }

  #cancelled() {
    const hasSpoken = this.#answer !== ''
    if (this.#end() || !hasSpoken) this.#host.loadHistory()
  }

  #fail(errorDetails: string) {
    const isAdopted = this.#end()
    this.#append({ ...newMessage(formatAgentError(errorDetails)), errorDetails })
    if (isAdopted) this.#host.loadHistory()
  }

  /** Returns whether the run was adopted. Another one may follow at once, such as the answer to a second message. */
  #end(): boolean {
    const { isAdopted } = this
    this.flush()
    this.#lastEnded = this.runId
    this.isAdopted = false
    this.resetRun()
    this.#host.lookForRun()
    return isAdopted
  }

  #append(message: ChatMessage) {
    store().updateSessionMessages(this.#host.sessionKey, (messages) => [...messages, message])
  }
}

/**
 * The thinking of an execution task with what its steps wrote, up to the machine-readable result of a step. The marker
 * of that result arrives in pieces, so a beginning of it is held back too.
 */
export function joinExecutionThinking(thinking: string, execution: string): string {
  return [thinking.trim(), withoutResult(execution).trim()].filter(Boolean).join('\n')
}

function withoutResult(text: string): string {
  const marker = text.indexOf(EXECUTION_STEP_RESULT)
  if (marker >= 0) return text.slice(0, marker)
  for (let length = Math.min(EXECUTION_STEP_RESULT.length - 1, text.length); length > 0; length--) {
    if (text.endsWith(EXECUTION_STEP_RESULT.slice(0, length))) return text.slice(0, -length)
  }
  return text
}

const GAP = '\n\n…\n\n'
const NO_STEP = { key: '', title: '' }

function store() {
  return useChatStore.getState()
}

function newMessage(content: string): ChatMessage {
  return { role: 'assistant', content, timestamp: Date.now(), clientMessageId: createClientId() }
}

function pickActivity({ tool, tools, iteration }: AgentEventPayload, phase: string): ChatActivity {
  return { phase, tool, tools, iteration }
}

function textOr(value: unknown, otherwise: string): string {
  return typeof value === 'string' ? value : otherwise
}
