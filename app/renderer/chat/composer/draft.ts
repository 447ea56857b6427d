import type { JSONContent } from '@tiptap/core'
import { create } from 'zustand'
import { addDraftCheck } from '@/foundation/leaving/leave-guards'
import { onSessionChange } from '@/foundation/session/on-session-change'
import type { PendingAttachment } from '../attachment-picker'
import { createComposerEditor } from './composer-editor'

/** A message that could not be sent and returns to the composer. */
interface UnsentMessage {
  text: JSONContent
  files: PendingAttachment[]
  /** The conversations whose composer gets it back. An empty key stands for a new conversation. */
  sessionKeys: string[]
  /** When the user sent it, from `performance.now()`. */
  time: number
}

/** The message that is being written. It is stored globally, so that it survives visits to other screens. */
export const useDraft = create(newDraft)
// The next user gets a new editor: undo in the old one would restore the previous user's text.
onSessionChange(() => useDraft.setState(newDraft(), true))

function newDraft() {
  return { composer: createComposerEditor(), files: [] as PendingAttachment[], unsent: [] as UnsentMessage[] }
}

export function setDraftFiles(files: PendingAttachment[]) {
  useDraft.setState({ files })
}

export function addDraftFiles(files: File[]) {
  useDraft.setState((draft) => ({ files: [...draft.files, ...files.map((file) => ({ file }))] }))
}

/** Keeps a message that could not be sent until one of its conversations is open. */
export function keepUnsent(message: UnsentMessage) {
  useDraft.setState(({ unsent }) => ({ unsent: [...unsent, message].sort((a, b) => a.time - b.time) }))
}

addDraftCheck(() => {
  const { composer, files, unsent } = useDraft.getState()
  return composer.editor.getText().trim() !== '' || files.length > 0 || unsent.length > 0
})
