import type { ChatMessage } from '../chat-message'
import { normalizeForDedupe } from './merge-history'

/**
 * Appends the optimistic messages that the fresh history (`next`) doesn't list yet. One counts as listed when the
 * history has a new message with its text; each new message confirms one optimistic message at most.
 *
 * A stored message takes over the `clientMessageId` of the local one it replaces, so that React keeps its element.
 * This writes to the messages in `next`: they must come straight from the adapter.
 */
export function reattachOptimisticMessages(next: ChatMessage[], previous: readonly ChatMessage[]): ChatMessage[] {
  const stored = new Map(previous.filter((message) => !isLocal(message)).map((one) => [messageKey(one), one]))
  const added: ChatMessage[] = []
  for (const message of next) {
    const former = stored.get(messageKey(message))
    if (!former) added.push(message)
    // Adapted again, for example because its media addresses were signed anew.
    else if (former.clientMessageId) message.clientMessageId = former.clientMessageId
  }
  const kept = previous.filter(isLocal).filter((message) => {
    const texts = textsOf(message)
    const at = added.findIndex(
      ({ role, content }) => role === message.role && texts.includes(normalizeForDedupe(content)),
    )
    const [replacement] = at < 0 ? [] : added.splice(at, 1)
    if (replacement) replacement.clientMessageId = message.clientMessageId
    return !replacement && message.isOptimistic
  })
  return kept.length ? [...next, ...kept] : next
}

/** Made by this screen and not loaded from the server. */
export function isLocal({ clientMessageId, created_at }: ChatMessage): boolean {
  return clientMessageId !== undefined && created_at === undefined
}

/** The texts that the server may have stored for a local message. Files sent without a text are stored without one. */
function textsOf({ clientContent = '', content }: ChatMessage): string[] {
  const typed = normalizeForDedupe(clientContent)
  if (typed) return [typed]
  const shown = normalizeForDedupe(content)
  return clientContent === '' && /^\[.*\]$/.test(shown) ? [shown, ''] : [shown]
}

/**
 * Keeps the error of a failed run as the last message, since not every server stores failed runs. It is dropped once
 * the history has a new final answer for each run that finished since the last load (`finishedRuns`).
 */
export function keepFailureNotice(
  next: ChatMessage[],
  previous: readonly ChatMessage[],
  finishedRuns: number,
): ChatMessage[] {
  const failure = previous.at(-1)
  if (!failure?.errorDetails) return next
  const known = new Set(previous.map(messageKey))
  const answers = next.filter((message) => isFinalAnswer(message) && !known.has(messageKey(message))).length
  return answers > 0 && answers >= finishedRuns ? next : [...next, failure]
}

/** Whether the last message that counts is a final answer. */
export function isAnswered(messages: readonly ChatMessage[]): boolean {
  const last = messages.findLast((message) => !message.isNotification && !isTaskStepMessage(message))
  return last !== undefined && isFinalAnswer(last)
}

/** A text with tool calls announces more to come, and the steps of an execution task answer no question. */
export function isFinalAnswer(message: ChatMessage): boolean {
  const { role, content, toolDetails, mediaItems } = message
  return (
    role === 'assistant' &&
    !toolDetails?.length &&
    !isTaskStepMessage(message) &&
    (content !== '' || !!mediaItems?.length)
  )
}

function isTaskStepMessage({ activityVisibility }: ChatMessage): boolean {
  return activityVisibility === 'execution_activity'
}

function messageKey({ timestamp, role, toolDetails }: ChatMessage): string {
  return `${timestamp}#${role}#${toolDetails?.[0]?.toolCallId ?? ''}`
}
