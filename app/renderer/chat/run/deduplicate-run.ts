import { serverTime } from '@/foundation/connection/server-clock'
import type { ChatMessage, ToolDetail } from '../chat-message'
import type { ChatSessionState } from './chat-store'
import { normalizeForDedupe } from './merge-history'

type RunOutput = Pick<ChatSessionState, 'toolStream' | 'blockReplies'>

/**
 * Removes duplicates between the history and a run in progress: the server may already have stored a part of the streamed
 * output. The streamed copy wins, except for completed steps of an execution task, where the stored one does. Results
 * that were missed while disconnected are filled in from the history.
 */
export function deduplicateRun<Run extends RunOutput>(
  messages: ChatMessage[],
  run: Run,
): { messages: ChatMessage[]; run: Run } {
  if (run.toolStream.length + run.blockReplies.length === 0) return { messages, run }
  const streamedCalls = new Set(run.toolStream.map(({ toolCallId }) => toolCallId))
  const completedSteps: ChatMessage[] = []
  const storedResults = new Map<string, ToolDetail>()
  const remaining = messages.filter((message) => {
    const { role, toolDetails = [], activityVisibility } = message
    if (role !== 'assistant') return true
    for (const tool of toolDetails) if (tool.phase !== 'calling') storedResults.set(tool.toolCallId, tool)
    const isStep = activityVisibility === 'execution_activity'
    if (isStep && toolDetails.every(({ phase }) => phase !== 'calling')) {
      completedSteps.push(message)
      return true
    }
    if (toolDetails.length > 0) return !toolDetails.every(({ toolCallId }) => streamedCalls.has(toolCallId))
    return !run.blockReplies.some((reply) => isSameReply(reply, message))
  })
  const storedCalls = new Set(
    completedSteps.flatMap(({ toolDetails = [] }) => toolDetails.map(({ toolCallId }) => toolCallId)),
  )
  const toolStream = run.toolStream
    .filter(({ toolCallId }) => !storedCalls.has(toolCallId))
    .map((tool) => (tool.phase === 'calling' && storedResults.get(tool.toolCallId)) || tool)
  const blockReplies = run.blockReplies.filter((reply) => !completedSteps.some((step) => isSameReply(reply, step)))
  return {
    // The same array when nothing was removed, so that nothing renders again.
    messages: remaining.length < messages.length ? remaining : messages,
    run: { ...run, toolStream, blockReplies },
  }
}

/** Agents often repeat a phrase such as "One moment", so the text alone doesn't make a duplicate. */
function isSameReply({ content, storedBefore = '' }: ChatMessage, stored: ChatMessage): boolean {
  if (stored.created_at && stored.created_at < storedBefore) return false
  return normalizeForDedupe(content) === normalizeForDedupe(stored.content)
}

/**
 * The messages followed by the output of a finished run as local messages. They bridge the time until the history is
 * loaded again: over a slow or lost connection the answer would disappear meanwhile.
 */
export function appendFinishedRun(session: ChatSessionState): ChatMessage[] {
  const { messages, run } = deduplicateRun(session.messages, session)
  const { answerId, answerStart, thinkingText, toolStream, streamMedia, blockReplies } = run
  const text = run.streamText ?? ''
  const output: ChatMessage[] = [...blockReplies]
  const message = { role: 'assistant', timestamp: serverTime() }

  const textBeforeTools = text.slice(0, answerStart).trim()
  if (toolStream.length > 0 || textBeforeTools) {
    output.push({ ...message, content: textBeforeTools, toolDetails: toolStream, clientMessageId: `${answerId}-work` })
  }
  const answer = text.slice(answerStart)
  if (answer.trim() ? !endsWithAnswer(messages, answer) : streamMedia.length > 0) {
    output.push({
      ...message,
      content: answer,
      ...(thinkingText && { thinking: thinkingText }),
      ...(streamMedia.length > 0 && { mediaItems: streamMedia }),
      clientMessageId: answerId,
    })
  }
  return output.length > 0 ? [...messages, ...output] : messages
}

/** True when the history was loaded after the answer was stored but before the run ended. */
function endsWithAnswer(messages: readonly ChatMessage[], answer: string): boolean {
  const last = messages.at(-1)
  return last?.role === 'assistant' && normalizeForDedupe(last.content) === normalizeForDedupe(answer)
}
