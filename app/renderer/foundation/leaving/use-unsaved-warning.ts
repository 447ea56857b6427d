import { use, useId, useInsertionEffect } from 'react'
import { holdUnsaved, releaseUnsaved } from './holds'
import { loadLeaveQuestion } from './leave-question'
import { WindowHoldsContext } from './use-hold-window'

interface UnsavedOptions {
  keptUnder?: string
  /** Whoever leaves meanwhile is told so, and goes on by themselves once it is done. */
  isSaving?: boolean
  /** It is saved, but shown here for the last time. */
  isUncopied?: boolean
  /** A window that is opened again shows what was typed. */
  outlivesWindow?: boolean
}

/**
 * Has people asked before they leave the page, reload it or close the tab while something they typed isn't saved.
 * Within a `Dialog` they are also asked before they dismiss it; its own buttons close it without a question.
 * Each part of a screen speaks for itself: `useUnsavedWarning(text !== stored)`. A screen of several addresses that keeps
 * the edits from one to the next says under which address, and nobody is asked on the way between them.
 */
export function useUnsavedWarning(
  isUnsaved: boolean,
  { keptUnder, isSaving, isUncopied, outlivesWindow }: UnsavedOptions = {},
) {
  const id = useId()
  const holds = use(WindowHoldsContext)
  const inWindow = outlivesWindow ? undefined : holds?.unsaved
  // Other effects stop while a lost connection hides the screen, which still holds what was typed.
  useInsertionEffect(() => {
    if (!isUnsaved) return
    holdUnsaved(id, { keptUnder, isSaving, isUncopied })
    inWindow?.add(id)
    loadLeaveQuestion()
    return () => {
      releaseUnsaved(id)
      inWindow?.delete(id)
    }
  }, [id, inWindow, isUnsaved, keptUnder, isSaving, isUncopied])

  /** For a save that leads to another page at once: what was just saved is no reason to ask. */
  return () => {
    releaseUnsaved(id)
    inWindow?.delete(id)
  }
}
