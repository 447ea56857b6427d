import { useEffect } from 'react'
import { create } from 'zustand'
import type { ChatMessage, MediaItem, ToolDetail } from '../chat-message'
import { type ChatActivity, type ChatSessionState, useChatStore, useSessionField } from '../run/chat-store'
import { normalizeForDedupe } from '../run/merge-history'

/** What the timeline shows of the run in progress. */
export interface LiveRun {
  sessionKey: string
  toolStream: ToolDetail[]
  streamMedia: MediaItem[]
  blockReplies: ChatMessage[]
  activity: ChatActivity | null
  isRunning: boolean
  isToolStreaming: boolean
  /** Its two texts grow with every frame; `useRunText` reads them where they are shown. */
  hasText: boolean
}

/**
 * The run of a conversation. When it ends, what it showed stays until the history that holds it has arrived: over a
 * slow connection the answer would otherwise vanish for a moment.
 */
export function useLiveRun(sessionKey: string): LiveRun {
  useEffect(() => keepRemains(sessionKey), [sessionKey])
  return {
    sessionKey,
    toolStream: useRunField(sessionKey, 'toolStream'),
    streamMedia: useRunField(sessionKey, 'streamMedia'),
    blockReplies: useRunField(sessionKey, 'blockReplies'),
    activity: useSessionField(sessionKey, 'activity'),
    isRunning: useSessionField(sessionKey, 'isRunning'),
    isToolStreaming: useSessionField(sessionKey, 'isToolStreaming'),
    hasText: useHasText(sessionKey),
  }
}

export function useRunText(sessionKey: string, field: 'streamText' | 'thinkingText'): string | null {
  return useRunField(sessionKey, field)
}

/** Whether there is anything of a run to see. */
export function hasContent(run: LiveRun): boolean {
  const { toolStream, streamMedia, blockReplies, isToolStreaming, hasText } = run
  return hasText || isToolStreaming || toolStream.length + streamMedia.length + blockReplies.length > 0
}

const NOTHING = { sessionKey: '', session: null }

/** The conversation as it was when its run ended; none while that is in the history, or a run is on. */
const useRemains = create<{ sessionKey: string; session: ChatSessionState | null }>()(() => NOTHING)

function keepRemains(sessionKey: string): () => void {
  const unsubscribe = useChatStore.subscribe(({ sessions }, { sessions: former }) => {
    const now = sessions.get(sessionKey)
    const before = former.get(sessionKey)
    if (now === before) return
    if (!now || now.isRunning || now.messages !== before?.messages) {
      if (useRemains.getState().session) useRemains.setState(NOTHING)
    } else if (before && isShown(before) && !isShown(now) && !isLastMessage(before)) {
      useRemains.setState({ sessionKey, session: before })
    }
  })
  return () => {
    unsubscribe()
    useRemains.setState(NOTHING)
  }
}

function useRunField<Field extends RunField>(sessionKey: string, field: Field): ChatSessionState[Field] {
  const current = useSessionField(sessionKey, field)
  const left = useRemains((remains) => (remains.sessionKey === sessionKey ? remains.session?.[field] : undefined))
  return left ?? current
}

type RunField = 'toolStream' | 'streamMedia' | 'blockReplies' | 'streamText' | 'thinkingText'

function useHasText(sessionKey: string): boolean {
  const isLive = useChatStore(({ sessions }) => hasTextIn(sessions.get(sessionKey)))
  const isLeft = useRemains((remains) => remains.sessionKey === sessionKey && hasTextIn(remains.session))
  return isLive || isLeft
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
