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
  const local = previous.filter(isLocal)
  if (!local.length) return next
  const alreadyListed = new Set(previous.filter((message) => !isLocal(message)).map(identityOf))
  const arrived = next.filter((message) => !alreadyListed.has(identityOf(message)))
  const kept = local.filter((message) => {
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
 * A failed run is the last thing that happened, and not every server writes it into the history. Its notice stays until
 * something follows; without it the question would just stand there.
 */
export function keepFailure(next: ChatMessage[], previous: readonly ChatMessage[]): ChatMessage[] {
  const failure = previous.at(-1)
  return failure?.errorDetails && !isAnswered(next) ? [...next, failure] : next
}

/** A last word of the agent has no tool calls with it: those announce that it goes on. */
export function isAnswered(messages: readonly ChatMessage[]): boolean {
  const last = messages.findLast((message) => !message.isNotification)
  return last?.role === 'assistant' && last.content !== '' && !last.toolDetails?.length
}

function identityOf({ timestamp, role, toolDetails }: ChatMessage): string {
  return `${timestamp}#${role}#${toolDetails?.[0]?.toolCallId ?? ''}`
}
