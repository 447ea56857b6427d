import { randomUUID } from 'node:crypto'
import { setTimeout as wait } from 'node:timers/promises'
import type { ChatHistoryMessage, HistoryToolCall, MediaRef, UiArtifact } from '@/chat/chat-message'
import type { AgentEventPayload } from '@/chat/run/agent-event'
import type { ChatActivity } from '@/chat/run/chat-store'

export interface Conversation {
  key: string
  agentKey: string
  agentName?: string
  teamName?: string
  channel: string
  /** A name given by a user. */
  label?: string
  metadata: {
    chat_title?: string
    display_name?: string
    username?: string
    peer_kind?: string
    last_compaction_at?: string
  }
  messages: ChatHistoryMessage[]
  /** A summary of older messages, which are no longer stored. */
  summary?: string
  updated: string
  contextWindow: number
  /** Tokens in the context apart from the messages: instructions, tools and summaries of older messages. */
  otherTokens: number
  compactionCount: number
  run: Run | null
  /** Settles when no run is active or queued. */
  idle: Promise<unknown>
}

/** Creates a conversation without messages. */
export function createConversation(
  fields: Pick<Conversation, 'key' | 'agentKey' | 'channel' | 'metadata'> & Partial<Conversation>,
): Conversation {
  return {
    messages: [],
    updated: new Date().toISOString(),
    contextWindow: 128_000,
    otherTokens: 6_200,
    compactionCount: 0,
    run: null,
    idle: Promise.resolve(),
    ...fields,
  }
}

/** A scripted failure of an agent. Unlike faults of the backend, it isn't logged. */
export class RunError extends Error {}

interface RunOptions {
  conversation: Conversation
  send: (event: string, payload: unknown) => void
  /** A factor for all waiting times: 1 is as slow as a real agent, 0 skips them. */
  pace: number
  kind?: 'announce' | 'execution_task'
  step?: { key: string; title: string }
}

/** A simulated run of an agent. Sends the same events as a real run, and stores the messages. */
export class Run {
  readonly id = randomUUID()
  activity: ChatActivity = { phase: 'thinking', iteration: 1 }

  #options: RunOptions
  #stopped = new AbortController()
  #text = ''
  #thinking = ''
  #media: MediaRef[] = []
  #details: Partial<ChatHistoryMessage> = {}

  constructor(options: RunOptions) {
    this.#options = options
  }

  stop() {
    this.#stopped.abort()
  }

  /** Makes the run fail immediately. Text since the last tool call is lost. */
  fail(reason: string) {
    this.#stopped.abort(new RunError(reason))
  }

  /** Plays a script to its end. Resolves with the outcome, after the final event was sent. */
  async play(script: (run: Run) => Promise<void>): Promise<'completed' | 'failed' | 'cancelled'> {
    const { conversation, step } = this.#options
    conversation.run = this
    this.#emit('run.started', {
      context_window: conversation.contextWindow,
      ...(step && { execution_step_key: step.key, execution_step_title: step.title }),
    })
    try {
      await script(this)
      this.#storeTurn()
      return this.#end('completed', { media: this.#media })
    } catch (error) {
      const { aborted, reason } = this.#stopped.signal
      const failure = reason instanceof RunError ? reason : error
      if (aborted && failure !== reason) {
        this.#storeTurn()
        return this.#end('cancelled')
      }
      if (!(failure instanceof RunError)) console.error(failure)
      return this.#end('failed', { error: failure instanceof Error ? failure.message : String(failure) })
    }
  }

  async think(text: string) {
    this.setActivity({ phase: 'thinking' })
    await this.#stream(text, (content) => {
      this.#thinking += content
      this.#emit('thinking', { content })
    })
  }

  async say(text: string) {
    this.setActivity({ phase: 'streaming' })
    await this.#stream(this.#text ? `\n\n${text}` : text, (content) => {
      this.#text += content
      this.#emit('chunk', { content })
    })
  }

  /** Simulates a tool call and its result. Text since the previous message is stored together with the call. */
  async call(name: string, args: Record<string, unknown>, result: string, outcome: ToolOutcome = {}) {
    const call: HistoryToolCall = { id: `call-${randomUUID()}`, name, arguments: args }
    this.#emit('tool.stream', {})
    await this.wait(500)
    this.setActivity({ phase: 'tool_exec', tool: name, tools: [name] })
    this.#emit('tool.call', { id: call.id, name, arguments: args })
    this.#storeTurn({ tool_calls: [call] })
    await this.wait(outcome.durationMs ?? 1400)
    const { isError = false, artifacts } = outcome
    this.#store({
      role: 'tool',
      name,
      tool_call_id: call.id,
      content: result,
      is_error: isError || undefined,
      ui_artifacts: artifacts,
    })
    this.#emit('tool.result', {
      id: call.id,
      is_error: isError,
      ...(isError ? { content: result } : { result }),
      ui_artifacts: artifacts,
    })
    this.setActivity({ phase: 'thinking', iteration: (this.activity.iteration ?? 1) + 1 })
    await this.wait(500)
  }

  attach(media: MediaRef) {
    this.#media.push(media)
    this.#emit('tool.media.attached', { media: [media] })
  }

  /** Sends an interim reply, which is stored as a separate message. */
  block(content: string) {
    this.#store({ role: 'assistant', content })
    this.#emit('block.reply', { content })
  }

  setActivity(activity: ChatActivity) {
    this.activity = { iteration: this.activity.iteration, ...activity }
    this.#emit('activity', { ...this.activity })
  }

  /** Sets additional fields of the run's last message. */
  setDetails(details: Partial<ChatHistoryMessage>) {
    this.#details = details
  }

  retry(attempt: number, maxAttempts: number) {
    this.activity = { phase: 'retrying', retryAttempt: attempt, retryMax: maxAttempts }
    this.#emit('run.retrying', { attempt, maxAttempts })
  }

  sendIdleWarning() {
    this.#emit('run.idle_warning', {})
  }

  /** Waits for a time that `pace` scales. Rejects immediately when the run is stopped. */
  async wait(milliseconds: number) {
    const options = { signal: this.#stopped.signal, ref: false }
    await wait(milliseconds * this.#options.pace, undefined, options)
  }

  async #stream(text: string, write: (piece: string) => void) {
    for (const piece of text.match(/\s*\S{1,12}/g) ?? []) {
      await this.wait(28)
      write(piece)
    }
  }

  /** Stores the text and the thinking since the previous message as a new message. */
  #storeTurn(details: Partial<ChatHistoryMessage> = {}) {
    const isLast = !details.tool_calls
    const media = isLast && this.#media.length ? { media_refs: this.#media } : {}
    if (this.#text || details.tool_calls || (isLast && this.#media.length)) {
      const thinking = this.#thinking || undefined
      this.#store({
        role: 'assistant',
        content: this.#text,
        thinking,
        ...media,
        ...details,
        ...(isLast && this.#details),
      })
    }
    this.#text = ''
    this.#thinking = ''
  }

  #store(message: ChatHistoryMessage) {
    const { conversation, kind, step } = this.#options
    storeMessage(conversation, {
      ...message,
      ...(kind === 'execution_task' && {
        visibility: 'execution_activity',
        execution_step_key: step?.key,
        execution_step_title: step?.title,
      }),
    })
  }

  #end<How extends 'completed' | 'failed' | 'cancelled'>(how: How, payload: AgentEventPayload = {}): How {
    if (this.#options.conversation.run === this) this.#options.conversation.run = null
    this.#emit(`run.${how}`, payload)
    return how
  }

  #emit(type: string, payload: AgentEventPayload) {
    const { conversation, kind } = this.#options
    this.#options.send('agent', {
      type,
      runId: this.id,
      ...(kind && { runKind: kind }),
      agentId: conversation.agentKey,
      sessionKey: conversation.key,
      channel: conversation.channel,
      payload,
    })
  }
}

interface ToolOutcome {
  isError?: boolean
  artifacts?: UiArtifact[]
  durationMs?: number
}

/** Stores a message with a unique time, because the history is paginated by these times. */
export function storeMessage(
  conversation: Pick<Conversation, 'messages'> & { updated?: string },
  message: ChatHistoryMessage,
): ChatHistoryMessage {
  const last = Date.parse(conversation.messages.at(-1)?.created_at ?? '') || 0
  const created_at = new Date(Math.max(Date.now(), last + 1)).toISOString()
  const stored = { ...message, created_at }
  conversation.messages.push(stored)
  conversation.updated = created_at
  return stored
}
