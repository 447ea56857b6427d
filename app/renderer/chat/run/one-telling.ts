import type { ChatMessage, ToolDetail } from '../chat-message'
import type { ChatSessionState } from './chat-store'
import { normalizeForDedupe } from './merge-history'

type Telling = Pick<ChatSessionState, 'toolStream' | 'blockReplies'>

/**
 * The history may be loaded while a run is on and then holds a part of what the run shows. Each thing is told once: by
 * the run as long as it is shown, except that what is done of an execution task is told by the history. That also knows
 * the results that came while the run was out of hearing.
 */
export function tellOnce<Run extends Telling>(
  messages: ChatMessage[],
  run: Run,
): { messages: ChatMessage[]; run: Run } {
  if (run.toolStream.length + run.blockReplies.length === 0) return { messages, run }
  const live = new Set(run.toolStream.map(({ toolCallId }) => toolCallId))
  const steps: ChatMessage[] = []
  const results = new Map<string, ToolDetail>()
  const others = messages.filter((message) => {
    const { role, toolDetails = [], activityVisibility } = message
    if (role !== 'assistant') return true
    for (const tool of toolDetails) if (tool.phase !== 'calling') results.set(tool.toolCallId, tool)
    const isStep = activityVisibility === 'execution_activity'
    if (isStep && toolDetails.every(({ phase }) => phase !== 'calling')) {
      steps.push(message)
      return true
    }
    if (toolDetails.length > 0) return !toolDetails.every(({ toolCallId }) => live.has(toolCallId))
    return !run.blockReplies.some((reply) => isSameReply(reply, message))
  })
  const told = new Set(steps.flatMap(({ toolDetails = [] }) => toolDetails.map(({ toolCallId }) => toolCallId)))
  const toolStream = run.toolStream
    .filter(({ toolCallId }) => !told.has(toolCallId))
    .map((tool) => (tool.phase === 'calling' && results.get(tool.toolCallId)) || tool)
  const blockReplies = run.blockReplies.filter((reply) => !steps.some((step) => isSameReply(reply, step)))
  return { messages: others.length < messages.length ? others : messages, run: { ...run, toolStream, blockReplies } }
}

/** Agents often say the same in between. Only what was stored about when it was heard is the same reply. */
function isSameReply(heard: ChatMessage, stored: ChatMessage): boolean {
  if (Math.abs(heard.timestamp - stored.timestamp) > CLOCK_SKEW) return false
  return normalizeForDedupe(heard.content) === normalizeForDedupe(stored.content)
}

const CLOCK_SKEW = 5 * 60_000

/**
 * The messages with what a run has said and done, which is over now. It stands there until the history brings its own:
 * over a slow connection, or one that is lost just then, the answer would vanish meanwhile.
 */
export function withEndedRun(session: ChatSessionState): ChatMessage[] {
  const { messages, run } = tellOnce(session.messages, session)
  const { answerId, answerStart, thinkingText, toolStream, streamMedia, blockReplies } = run
  const text = run.streamText ?? ''
  const ended: ChatMessage[] = [...blockReplies]
  const message = { role: 'assistant', timestamp: Date.now() }

  const former = text.slice(0, answerStart).trim()
  if (toolStream.length > 0 || former) {
    ended.push({ ...message, content: former, toolDetails: toolStream, clientMessageId: `${answerId}-work` })
  }
  const answer = text.slice(answerStart)
  if (answer.trim() ? !isLastWord(answer, messages) : streamMedia.length > 0) {
    ended.push({
      ...message,
      content: answer,
      ...(thinkingText && { thinking: thinkingText }),
      ...(streamMedia.length > 0 && { mediaItems: streamMedia }),
      clientMessageId: answerId,
    })
  }
  return ended.length > 0 ? [...messages, ...ended] : messages
}

/** The history was loaded between the moment the answer was stored and the end of its run. */
function isLastWord(text: string, messages: readonly ChatMessage[]): boolean {
  const last = messages.at(-1)
  return last?.role === 'assistant' && normalizeForDedupe(last.content) === normalizeForDedupe(text)
}
