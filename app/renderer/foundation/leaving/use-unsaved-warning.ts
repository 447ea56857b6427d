import { use, useId, useInsertionEffect } from 'react'
import { preloadLeaveDialog } from './leave-confirmation'
import { addUnsaved, removeUnsaved } from './leave-guards'
import { DialogGuardsContext } from './use-keep-dialog-open'

interface UnsavedOptions {
  keptUnder?: string
  /** The edits are being saved. If the user leaves now, the navigation continues once the save has finished. */
  isSaving?: boolean
  /** It is saved, but shown for the last time, such as a secret. */
  isUncopied?: boolean
  /** The dialog keeps the values when it is closed, so dismissing it needs no confirmation. */
  keepsValuesOnClose?: boolean
}

/**
 * Asks for confirmation before the user leaves the page, reloads it or closes the tab with unsaved edits. Within a
 * `Dialog` it also asks when the user dismisses it by Escape, the close button or a click outside. Buttons that close
 * the dialog themselves, such as "Cancel", need no confirmation.
 *
 * Each component registers its own edits: `useUnsavedWarning(text !== stored)`. A screen that keeps its edits across
 * several paths passes their common path as `keptUnder`.
 */
export function useUnsavedWarning(
  isUnsaved: boolean,
  { keptUnder, isSaving, isUncopied, keepsValuesOnClose }: UnsavedOptions = {},
) {
  const id = useId()
  const guards = use(DialogGuardsContext)
  const dialogEdits = keepsValuesOnClose ? undefined : guards?.unsaved
  // Unlike other effects, an insertion effect isn't cleaned up when a lost connection hides the screen.
  useInsertionEffect(() => {
    if (!isUnsaved) return
    addUnsaved(id, { keptUnder, isSaving, isUncopied })
    dialogEdits?.add(id)
    preloadLeaveDialog()
    return () => {
      removeUnsaved(id)
      dialogEdits?.delete(id)
    }
  }, [id, dialogEdits, isUnsaved, keptUnder, isSaving, isUncopied])

  /** For a save that navigates immediately, before the effect above has run again. */
  return () => {
    removeUnsaved(id)
    dialogEdits?.delete(id)
  }
}
