import { useEffect } from 'react'
import { create } from 'zustand'
import type { ChatMessage, MediaItem, ToolDetail } from '../chat-message'
import { type ChatActivity, type ChatSessionState, useChatStore, useSessionField } from '../run/chat-store'
import { normalizeForDedupe } from '../run/merge-history'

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

/**
 * The runs to show after the messages: the one in progress, and before it one that has ended while the history that
 * holds it is on its way. Over a slow connection the answer would otherwise vanish for a moment.
 */
export function useLiveRuns(sessionKey: string): LiveRun[] {
  useEffect(() => keepEndedRun(sessionKey), [sessionKey])
  const { count, ended } = useEndedRun()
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
  return ended?.sessionKey === sessionKey ? [ended, current] : [current]
}

export function useRunText({ sessionKey, texts }: LiveRun, field: RunText): string | null {
  const current = useSessionField(sessionKey, field)
  return texts ? texts[field] : current
}

/** Whether there is anything of a run to see. */
export function hasContent({ toolStream, streamMedia, blockReplies, isToolStreaming, hasText }: LiveRun): boolean {
  return hasText || isToolStreaming || toolStream.length + streamMedia.length + blockReplies.length > 0
}

/** `count` tells runs apart, so that one keeps its place on screen when it ends. */
const useEndedRun = create<{ count: number; ended: LiveRun | null }>()(() => ({ count: 0, ended: null }))

function keepEndedRun(sessionKey: string): () => void {
  const forget = () => useEndedRun.getState().ended && useEndedRun.setState({ ended: null })
  const unsubscribe = useChatStore.subscribe(({ sessions }, { sessions: former }) => {
    const now = sessions.get(sessionKey)
    const before = former.get(sessionKey)
    if (now === before) return
    if (!now || now.messages !== before?.messages) return forget()
    if (!before || !isShown(before) || isShown(now) || isLastMessage(before)) return
    useEndedRun.setState(({ count }) => ({ count: count + 1, ended: endedRun(`run-${count}`, sessionKey, before) }))
  })
  return () => {
    unsubscribe()
    forget()
  }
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
  return !!streamText && normalizeForDedupe(messages.at(-1)?.content ?? '') === normalizeForDedupe(streamText)
}
