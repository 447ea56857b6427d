import type { ChatMessage } from '../chat-message'
import { normalizeForDedupe } from './merge-history'

/**
 * Keeps what the user has just sent on screen while the server doesn't list it yet. It counts as listed once the
 * history has a new message with its text; of equal texts as many stay as the history is short of.
 *
 * A new message of the history takes over the id of the one it replaces, so that on screen it stays the same message.
 * `next` is fresh from the adapter, which is why its messages may still be written to.
 */
export function reattachOptimisticMessages(next: ChatMessage[], previous: readonly ChatMessage[]): ChatMessage[] {
  const listed = new Map(previous.filter((message) => !isLocal(message)).map((one) => [identityOf(one), one]))
  const arrived: ChatMessage[] = []
  for (const message of next) {
    const former = listed.get(identityOf(message))
    if (!former) arrived.push(message)
    // Stored anew, as with freshly signed addresses of its files.
    else if (former.clientMessageId) message.clientMessageId = former.clientMessageId
  }
  const kept = previous.filter(isLocal).filter((message) => {
    const texts = textsOf(message)
    const at = arrived.findIndex(
      ({ role, content }) => role === message.role && texts.includes(normalizeForDedupe(content)),
    )
    const [replacement] = at < 0 ? [] : arrived.splice(at, 1)
    if (replacement) replacement.clientMessageId = message.clientMessageId
    return !replacement && message.isOptimistic
  })
  return kept.length ? [...next, ...kept] : next
}

/** Only this screen knows it so far. */
export function isLocal({ clientMessageId, created_at }: ChatMessage): boolean {
  return clientMessageId !== undefined && created_at === undefined
}

/** What the message may read in the history. Files sent without a text are stored without one, but named here. */
function textsOf({ clientContent = '', content }: ChatMessage): string[] {
  const typed = normalizeForDedupe(clientContent)
  if (typed) return [typed]
  const shown = normalizeForDedupe(content)
  return clientContent === '' && /^\[.*\]$/.test(shown) ? [shown, ''] : [shown]
}

/**
 * Not every server writes a failed run into the history. Its notice stays until something follows; without it the
 * question would just stand there. It is told in the history when that has a last word for each of the `endedRuns`
 * since the list before.
 */
export function keepFailure(next: ChatMessage[], previous: readonly ChatMessage[], endedRuns: number): ChatMessage[] {
  const failure = previous.at(-1)
  if (!failure?.errorDetails) return next
  const known = new Set(previous.map(identityOf))
  const answers = next.filter((message) => isLastWord(message) && !known.has(identityOf(message))).length
  return answers > 0 && answers >= endedRuns ? next : [...next, failure]
}

/** Whether the last question has its answer. */
export function isAnswered(messages: readonly ChatMessage[]): boolean {
  const last = messages.findLast((message) => !message.isNotification && !isStepOfTask(message))
  return last !== undefined && isLastWord(last)
}

/** What an agent says together with tool calls announces that it goes on, and the steps of a task answer nobody. */
export function isLastWord(message: ChatMessage): boolean {
  const { role, content, toolDetails, mediaItems } = message
  return (
    role === 'assistant' && !toolDetails?.length && !isStepOfTask(message) && (content !== '' || !!mediaItems?.length)
  )
}

function isStepOfTask({ activityVisibility }: ChatMessage): boolean {
  return activityVisibility === 'execution_activity'
}

function identityOf({ timestamp, role, toolDetails }: ChatMessage): string {
  return `${timestamp}#${role}#${toolDetails?.[0]?.toolCallId ?? ''}`
}
