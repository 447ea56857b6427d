import type { ChatMessage } from '../chat-message'
import type { ChatSessionState } from './chat-store'
import { normalizeForDedupe } from './merge-history'

type Telling = Pick<ChatSessionState, 'toolStream' | 'blockReplies'>

/**
 * The history may be loaded while a run is on and then holds a part of what the run shows. Each thing is told once: by
 * the run as long as it is shown, except that what is done of an execution task is told by the history.
 */
export function tellOnce<Run extends Telling>(
  messages: ChatMessage[],
  run: Run,
): { messages: ChatMessage[]; run: Run } {
  if (run.toolStream.length + run.blockReplies.length === 0) return { messages, run }
  const live = new Set(run.toolStream.map(({ toolCallId }) => toolCallId))
  const replies = new Set(run.blockReplies.map(({ content }) => content))

  const told = new Set<string>()
  const others = messages.filter(({ role, content, toolDetails = [], activityVisibility }) => {
    if (role !== 'assistant') return true
    const isStep = activityVisibility === 'execution_activity'
    if (isStep && toolDetails.every(({ phase }) => phase !== 'calling')) {
      for (const { toolCallId } of toolDetails) told.add(toolCallId)
      return true
    }
    if (toolDetails.length > 0) return !toolDetails.every(({ toolCallId }) => live.has(toolCallId))
    return !replies.has(content)
  })
  const toolStream = run.toolStream.filter(({ toolCallId }) => !told.has(toolCallId))
  return {
    messages: others.length < messages.length ? others : messages,
    run: toolStream.length < run.toolStream.length ? { ...run, toolStream } : run,
  }
}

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
