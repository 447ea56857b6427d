import type { ChatMessage } from '@/chat/chat-message'

export type MessageTone =
  | { side: 'left'; tone: 'inbound' | 'internal' }
  /** The customer has read it, or will. */
  | { side: 'right'; tone: 'outbound' }

export function getMessageTone(message: ChatMessage): MessageTone {
  if (message.role === 'user') return { side: 'left', tone: 'inbound' }
  return isInternal(message) ? { side: 'left', tone: 'internal' } : { side: 'right', tone: 'outbound' }
}

function isInternal({ role, thinking, toolDetails, activityVisibility }: ChatMessage): boolean {
  if (role !== 'assistant') return false
  // The steps of an agent's task are told to nobody outside.
  return Boolean(thinking?.trim() || toolDetails?.length || activityVisibility === 'execution_activity')
}

/** A turn of the agent without anything in it, such as one that only called what failed to start. */
export function isEmptyMessage({ role, content, thinking, toolDetails, mediaItems }: ChatMessage): boolean {
  return role !== 'user' && !content.trim() && !thinking?.trim() && !toolDetails?.length && !mediaItems?.length
}
