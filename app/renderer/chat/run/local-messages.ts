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
    const previousMessage = stored.get(messageKey(message))
    if (!previousMessage) added.push(message)
    // Adapted again, for example because its media URLs were signed again.
    else if (previousMessage.clientMessageId) message.clientMessageId = previousMessage.clientMessageId
  }
  const kept = previous
    .filter((one) => isLocal(one) && !one.failedRun?.after)
    .filter((message) => {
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

/** Whether the message was created on this screen instead of being loaded from the server. */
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
 * Restores the output of failed runs (a partial answer and the error notice) that the history doesn't contain. The
 * notice is dropped if the history has an answer for each run that finished since the last load (`finishedRuns`).
 */
export function keepFailedRuns(
  next: ChatMessage[],
  previous: readonly ChatMessage[],
  finishedRuns: number,
): ChatMessage[] {
  if (!previous.some(({ failedRun }) => failedRun)) return next
  const known = new Set(previous.map(messageKey))
  const added = next.filter((message) => message.role === 'assistant' && !known.has(messageKey(message)))
  const partialAnswers = previous.filter(({ failedRun, errorDetails }) => failedRun && !errorDetails)
  const answers = added.filter(
    (message) => isFinalAnswer(message) && !partialAnswers.some((partial) => isStoredIn(message, partial)),
  )
  const hasAllAnswers = answers.length > 0 && answers.length >= finishedRuns

  const shown = [...next]
  for (const [index, message] of [...previous.entries()].reverse()) {
    if (!message.failedRun) continue
    const { after } = message.failedRun
    if (after) {
      const position = shown.findLastIndex(({ created_at }) => created_at && created_at <= after) + 1
      // If that message is gone, the conversation was cleared.
      if (position > 0) shown.splice(position, 0, message)
    } else if (!(hasAllAnswers && message.errorDetails) && !added.some((one) => isStoredIn(one, message))) {
      const later = new Set(previous.slice(index + 1).map(idOf))
      const at = shown.findIndex((one) => later.has(idOf(one)) || (hasAllAnswers && one === answers.at(-1)))
      const position = at < 0 ? shown.length : at
      const previousMessage = shown.slice(0, position).findLast(({ created_at }) => created_at)
      shown.splice(position, 0, { ...message, failedRun: { after: previousMessage?.created_at } })
    }
  }
  return shown
}

/** Whether a stored message contains parts of a streamed one, which may have gaps. */
export function isStoredIn(stored: ChatMessage, { toolDetails = [], content }: ChatMessage): boolean {
  if (toolDetails.length > 0)
    return toolDetails.some(({ toolCallId }) => stored.toolDetails?.some((tool) => tool.toolCallId === toolCallId))
  const text = normalizeForDedupe(stored.content)
  const parts = content.split('…').map(normalizeForDedupe).filter(Boolean)
  return text !== '' && parts.some((part) => text.includes(part) || part.startsWith(text))
}

/** Marks the messages that were added since `before` as output of a failed run. */
export function markFailedRun(messages: ChatMessage[], before: readonly ChatMessage[]): ChatMessage[] {
  const known = new Set(before)
  return messages.map((message) => (known.has(message) ? message : { ...message, failedRun: {} }))
}

/** Whether the last message, apart from notices and task steps, is a final answer. */
export function isAnswered(messages: readonly ChatMessage[]): boolean {
  const last = messages.findLast((message) => !message.isNotification && !isTaskStepMessage(message))
  return last !== undefined && isFinalAnswer(last)
}

/** A text with tool calls announces further messages, and the steps of an execution task don't answer the user. */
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

/** Identifies a message on screen, before and after its stored version replaces it. */
function idOf(message: ChatMessage): string {
  return message.clientMessageId ?? messageKey(message)
}

function messageKey({ timestamp, role, toolDetails }: ChatMessage): string {
  return `${timestamp}#${role}#${toolDetails?.[0]?.toolCallId ?? ''}`
}
