import type { ChatMessage } from '@/chat/chat-message'
import type { Session } from '@/chat/session'
import { parseSessionKey } from '@/foundation/format/session-key'
import { createTextFilter } from '@/foundation/format/text-search'

/** The name of the chat or person takes precedence over the label that a user gave the session. */
export function sessionTitle({ key, label, metadata }: Session): string {
  return metadata?.chat_title || metadata?.display_name || label || parseSessionKey(key).scope
}

export function sessionAgent({ key, agentName }: Session): string {
  return agentName || parseSessionKey(key).agentId
}

/** Creates a filter for sessions by key, label, and the name of the chat or person. */
export function searchSessions(text: string): (session: Session) => boolean {
  const matches = createTextFilter(text)
  return ({ key, label, metadata }) =>
    matches(key, label, metadata?.display_name, metadata?.username, metadata?.chat_title)
}

/**
 * How full the agent's context is, in percent. It is compacted at 100 %, which is three quarters of the context window.
 */
export function contextPercent(estimatedTokens: number, contextWindow: number): number {
  return Math.min(100, Math.round((estimatedTokens / (contextWindow * 0.75)) * 100))
}

/** Hides tool results and empty messages. */
export function isVisibleSessionMessage(message: ChatMessage): boolean {
  const { role, content, toolDetails, tool_calls, thinking } = message
  if (role === 'tool') return false
  if (content.trim()) return true
  return role === 'assistant' && Boolean(toolDetails?.length || tool_calls?.length || thinking?.trim())
}

/** Whether a message comes from the platform, not from a person or an agent. */
export function isSystemMessage({ content }: ChatMessage): boolean {
  return /^\s*\[System(?: Message)?\]/.test(content)
}

/** Splits a system message into its first line, without the "[System Message]" prefix, and the rest. */
export function splitSystemMessage(content: string): { headline: string; body: string } {
  const [first = '', ...rest] = content.trimStart().split(/\r?\n/)
  return { headline: first.replace(/^\[System Message\]\s*/, '').trim(), body: rest.join('\n').trim() }
}
