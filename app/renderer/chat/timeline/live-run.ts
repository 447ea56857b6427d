import { useEffect, useState } from 'react'
import { useStore } from 'zustand'
import { createStore, type StoreApi } from 'zustand/vanilla'
import type { ChatMessage, MediaItem, ToolDetail } from '../chat-message'
import { type ChatActivity, type ChatSessionState, useChatStore, useSessionField } from '../run/chat-store'
import { normalizeForDedupe } from '../run/merge-history'
import { identityOf } from './timeline-entries'

/** What the timeline shows of a run that isn't in the history yet. */
export interface LiveRun {
  id: string
  sessionKey: string
  toolStream: ToolDetail[]
  streamMedia: MediaItem[]
  blockReplies: ChatMessage[]
  activity: ChatActivity | null
  isRunning: boolean
  isToolStreaming: boolean
  hasText: boolean
  /** What it wrote, once it is over. Before that the texts grow with every frame, and `useRunText` reads them. */
  texts?: Pick<ChatSessionState, RunText>
}

type RunText = 'streamText' | 'thinkingText'

/** What the timeline remembers of runs that are over. */
interface EndedRuns {
  /** Tells runs apart, so that one keeps its place on screen when it ends. */
  count: number
  /** Over, while the history that holds it is on its way. Over a slow connection the answer would vanish meanwhile. */
  last: LiveRun | null
  /** The rows that answers were written in, by the identity of their messages: there they stay. */
  rows: ReadonlyMap<string, string>
}

/** The runs to show after the messages, and the rows of messages that have been written before the reader's eyes. */
export function useLiveRuns(sessionKey: string): { runs: LiveRun[]; rows: EndedRuns['rows'] } {
  const [ended] = useState(() => createStore<EndedRuns>(() => ({ count: 0, last: null, rows: new Map() })))
  useEffect(() => followEnds(sessionKey, ended), [sessionKey, ended])
  const { count, last, rows } = useStore(ended)
  const current: LiveRun = {
    id: `run-${count}`,
    sessionKey,
    toolStream: useSessionField(sessionKey, 'toolStream'),
    streamMedia: useSessionField(sessionKey, 'streamMedia'),
    blockReplies: useSessionField(sessionKey, 'blockReplies'),
    activity: useSessionField(sessionKey, 'activity'),
    isRunning: useSessionField(sessionKey, 'isRunning'),
    isToolStreaming: useSessionField(sessionKey, 'isToolStreaming'),
    hasText: useChatStore(({ sessions }) => hasTextIn(sessions.get(sessionKey))),
  }
  return { runs: last ? [last, current] : [current], rows }
}

export function useRunText(run: LiveRun | undefined, field: RunText): string | null {
  const current = useSessionField(run?.sessionKey, field)
  return run?.texts ? run.texts[field] : current
}

/** Whether there is anything of a run to see. */
export function hasContent({ toolStream, streamMedia, blockReplies, isToolStreaming, hasText }: LiveRun): boolean {
  return hasText || isToolStreaming || toolStream.length + streamMedia.length + blockReplies.length > 0
}

function followEnds(sessionKey: string, ended: StoreApi<EndedRuns>): () => void {
  return useChatStore.subscribe(({ sessions }, { sessions: former }) => {
    const now = sessions.get(sessionKey)
    const before = former.get(sessionKey)
    if (now === before) return
    const { count, last, rows } = ended.getState()
    if (!now || now.messages !== before?.messages) {
      if (!last) return
      const answer = now && answerOf(last, now.messages)
      ended.setState({ last: null, rows: answer ? new Map(rows).set(identityOf(answer), last.id) : rows })
    } else if (before && isShown(before) && !isShown(now) && !isLastMessage(before)) {
      ended.setState({ count: count + 1, last: endedRun(`run-${count}`, sessionKey, before) })
    }
  })
}

/** The message that holds just what the run wrote. What it said before a tool call is a message of its own. */
function answerOf({ texts }: LiveRun, messages: ChatMessage[]): ChatMessage | undefined {
  const last = messages.findLast(({ role, isNotification }) => role === 'assistant' && !isNotification)
  return last && texts?.streamText && isSameText(last.content, texts.streamText) ? last : undefined
}

function endedRun(id: string, sessionKey: string, session: ChatSessionState): LiveRun {
  const { toolStream, streamMedia, blockReplies, streamText, thinkingText } = session
  return {
    id,
    sessionKey,
    toolStream,
    streamMedia,
    blockReplies,
    activity: null,
    isRunning: false,
    isToolStreaming: false,
    hasText: hasTextIn(session),
    texts: { streamText, thinkingText },
  }
}

function hasTextIn(session: ChatSessionState | null | undefined): boolean {
  return !!session && (session.streamText !== null || session.thinkingText !== null)
}

function isShown(session: ChatSessionState): boolean {
  const { toolStream, streamMedia, blockReplies } = session
  return hasTextIn(session) || toolStream.length + streamMedia.length + blockReplies.length > 0
}

/** The history was loaded between the moment the answer was stored and the end of its run. */
function isLastMessage({ streamText, messages }: ChatSessionState): boolean {
  return !!streamText && isSameText(messages.at(-1)?.content ?? '', streamText)
}

function isSameText(one: string, other: string): boolean {
  return normalizeForDedupe(one) === normalizeForDedupe(other)
}
