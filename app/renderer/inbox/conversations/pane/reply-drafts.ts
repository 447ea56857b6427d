import { create } from 'zustand'
import type { PendingAttachment } from '@/chat/attachment-picker'
import type { ChatHistoryMessage } from '@/chat/chat-message'
import { addDraftCheck } from '@/foundation/leaving/leave-guards'
import { onSessionChange } from '@/foundation/session/on-session-change'

export interface ReplyDraft {
  text: string
  files: PendingAttachment[]
  /** `unsent` means that sending failed. */
  state?: 'sending' | 'unsent'
  /** Set when the response was lost: the reply may have been sent, and the transcript will show it. */
  uncertain?: { text: string; files: PendingAttachment[]; existedBefore: (message: ChatHistoryMessage) => boolean }
}

/** The draft of each conversation, by its id. Drafts are kept while another conversation or screen is open. */
const useReplyDrafts = create<Record<string, ReplyDraft>>()(() => ({}))
onSessionChange(() => useReplyDrafts.setState({}, true))

const EMPTY_DRAFT: ReplyDraft = { text: '', files: [] }

export function draftFor(conversationId: string): ReplyDraft {
  return useReplyDrafts.getState()[conversationId] ?? EMPTY_DRAFT
}

export function useReplyDraft(conversationId: string): ReplyDraft {
  return useReplyDrafts((drafts) => drafts[conversationId] ?? EMPTY_DRAFT)
}

export function hasContent({ text, files }: ReplyDraft): boolean {
  return text.trim() !== '' || files.length > 0
}

export function changeDraft(conversationId: string, changes: Partial<ReplyDraft>) {
  const draft = { ...draftFor(conversationId), ...changes }
  const { [conversationId]: _, ...others } = useReplyDrafts.getState()
  useReplyDrafts.setState(draft.text || draft.files.length > 0 ? { ...others, [conversationId]: draft } : others, true)
}

export function attachToDraft(conversationId: string, files: File[]) {
  changeDraft(conversationId, { files: [...draftFor(conversationId).files, ...files.map((file) => ({ file }))] })
}

/**
 * Waits for a reply that is being sent. Resolves with false if sending failed, and with true at once if there is none.
 */
export function waitUntilSent(conversationId: string): Promise<boolean> {
  return new Promise((resolve) => {
    if (draftFor(conversationId).state !== 'sending') return resolve(true)
    const stop = useReplyDrafts.subscribe(() => {
      const { state } = draftFor(conversationId)
      if (state === 'sending') return
      stop()
      resolve(state !== 'unsent')
    })
  })
}

addDraftCheck(() => Object.values(useReplyDrafts.getState()).some(hasContent))
