import type { ChatMessage, MediaItem, ToolDetail } from '../chat-message'
import { type ChatActivity, useChatStore, useSessionField } from '../run/chat-store'

/** What the timeline shows of the run in progress. Its texts grow with every frame: `useWrittenTexts` reads them. */
export interface LiveRun {
  /** The row it is shown in, which is that of its answer afterwards: what stands there isn't drawn anew. */
  id: string
  sessionKey: string
  toolStream: ToolDetail[]
  streamMedia: MediaItem[]
  blockReplies: ChatMessage[]
  activity: ChatActivity | null
  isRunning: boolean
  isToolStreaming: boolean
  hasText: boolean
}

export function useLiveRun(sessionKey: string): LiveRun {
  return {
    id: useSessionField(sessionKey, 'answerId'),
    sessionKey,
    toolStream: useSessionField(sessionKey, 'toolStream'),
    streamMedia: useSessionField(sessionKey, 'streamMedia'),
    blockReplies: useSessionField(sessionKey, 'blockReplies'),
    activity: useSessionField(sessionKey, 'activity'),
    isRunning: useSessionField(sessionKey, 'isRunning'),
    isToolStreaming: useSessionField(sessionKey, 'isToolStreaming'),
    hasText: useChatStore(({ sessions }) => {
      const session = sessions.get(sessionKey)
      return !!session && (session.streamText !== null || session.thinkingText !== null)
    }),
  }
}

/** What the run has written: the message it is at, and before it what it said on the way there. */
export function useWrittenTexts(run: LiveRun | undefined) {
  const text = useSessionField(run?.sessionKey, 'streamText')
  const start = useSessionField(run?.sessionKey, 'answerStart')
  return {
    former: text?.slice(0, start).trim(),
    answer: text?.slice(start),
    thinking: useSessionField(run?.sessionKey, 'thinkingText'),
  }
}

/** Whether there is anything of a run to see. */
export function hasContent({ toolStream, streamMedia, blockReplies, isToolStreaming, hasText }: LiveRun): boolean {
  return hasText || isToolStreaming || toolStream.length + streamMedia.length + blockReplies.length > 0
}
