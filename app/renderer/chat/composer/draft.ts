import type { JSONContent } from '@tiptap/core'
import { create } from 'zustand'
import { holdDrafts } from '@/foundation/leaving/holds'
import { onSessionChange } from '@/foundation/session/on-session-change'
import type { PendingAttachment } from '../attachment-picker'
import { createComposerEditor } from './composer-editor'

/** A message that could not be sent. */
interface UnsentMessage {
  text: JSONContent
  files: PendingAttachment[]
  /** The conversations that may give it back. */
  places: string[]
  /** When it was to be sent. */
  time: number
}

/** What is being written. It outlives the screen, so that one can look something up on another one. */
export const useDraft = create(newDraft)
// With an editor of its own, since the former one could undo the way back to what somebody else wrote.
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

/** Keeps a message until one of its places is open. */
export function keepUnsent(message: UnsentMessage) {
  useDraft.setState(({ unsent }) => ({ unsent: [...unsent, message].sort((a, b) => a.time - b.time) }))
}

holdDrafts(() => {
  const { composer, files, unsent } = useDraft.getState()
  return composer.editor.getText().trim() !== '' || files.length > 0 || unsent.length > 0
})
