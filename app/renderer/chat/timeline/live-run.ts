import type { ChatMessage, MediaItem, ToolDetail } from '../chat-message'
import { type ChatActivity, useChatStore, useSessionField } from '../run/chat-store'

/** The state of the run in progress. `useWrittenTexts` reads its texts, because they change with every frame. */
export interface LiveRun {
  /** The id of the run's row. The answer's row has the same one, so that React keeps its elements when the run ends. */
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

/** The texts of a run: the message being written, the text before that message, and the thinking. */
export function useWrittenTexts(run: LiveRun | undefined) {
  const text = useSessionField(run?.sessionKey, 'streamText')
  const start = useSessionField(run?.sessionKey, 'answerStart')
  return {
    previous: text?.slice(0, start).trim(),
    answer: text?.slice(start),
    thinking: useSessionField(run?.sessionKey, 'thinkingText'),
  }
}

/** Whether there is any output of the run to show. */
export function hasContent({ toolStream, streamMedia, blockReplies, isToolStreaming, hasText }: LiveRun): boolean {
  return hasText || isToolStreaming || toolStream.length + streamMedia.length + blockReplies.length > 0
}
