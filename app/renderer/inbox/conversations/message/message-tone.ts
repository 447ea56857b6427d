import type { ChatMessage } from '@/chat/chat-message'

export type MessageTone =
  | { side: 'left'; tone: 'inbound' | 'internal' }
  /** Sent to the customer. */
  | { side: 'right'; tone: 'outbound' }

export function getMessageTone(message: ChatMessage): MessageTone {
  if (message.role === 'user') return { side: 'left', tone: 'inbound' }
  return isInternal(message) ? { side: 'left', tone: 'internal' } : { side: 'right', tone: 'outbound' }
}

function isInternal({ role, thinking, toolDetails, activityVisibility }: ChatMessage): boolean {
  if (role !== 'assistant') return false
  // The customer never sees the steps of an agent's task.
  return Boolean(thinking?.trim() || toolDetails?.length || activityVisibility === 'execution_activity')
}

/** An agent message without any content, for example after a tool call that failed to start. */
export function isEmptyMessage({ role, content, thinking, toolDetails, mediaItems }: ChatMessage): boolean {
  return role !== 'user' && !content.trim() && !thinking?.trim() && !toolDetails?.length && !mediaItems?.length
}
