import type { ChatMessage } from '@/chat/chat-message'
import type { Session } from '@/chat/session'
import { searchTexts } from '@/foundation/format/same-text'
import { parseSessionKey } from '@/foundation/format/session-key'

/** Who or what a conversation is with comes before the name that a user gave it. */
export function sessionTitle({ key, label, metadata }: Session): string {
  return metadata?.chat_title || metadata?.display_name || label || parseSessionKey(key).scope
}

export function sessionAgent({ key, agentName }: Session): string {
  return agentName || parseSessionKey(key).agentId
}

/** Tells of each conversation whether a search for the text finds it. */
export function searchSessions(text: string): (session: Session) => boolean {
  const isMeant = searchTexts(text)
  return ({ key, label, metadata }) =>
    isMeant(key, label, metadata?.display_name, metadata?.username, metadata?.chat_title)
}

/** How full the assistant's memory is, in percent: it is compacted when three quarters of the window are in use. */
export function contextPercent(estimatedTokens: number, contextWindow: number): number {
  return Math.min(100, Math.round((estimatedTokens / (contextWindow * 0.75)) * 100))
}

/** Tool results and empty turns say nothing to a reader. */
export function isVisibleSessionMessage(message: ChatMessage): boolean {
  const { role, content, toolDetails, tool_calls, thinking } = message
  if (role === 'tool') return false
  if (content.trim()) return true
  return role === 'assistant' && Boolean(toolDetails?.length || tool_calls?.length || thinking?.trim())
}

/** A note of the platform in the transcript, not something that anybody said. */
export function isSystemMessage({ content }: ChatMessage): boolean {
  return /^\s*\[System(?: Message)?\]/.test(content)
}

/** Its first line without the mark, and the rest. */
export function splitSystemMessage(content: string): { headline: string; body: string } {
  const [first = '', ...rest] = content.trimStart().split(/\r?\n/)
  return { headline: first.replace(/^\[System Message\]\s*/, '').trim(), body: rest.join('\n').trim() }
}
