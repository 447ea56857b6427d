import { createContext, use, useId, useInsertionEffect } from 'react'

/** What keeps a dialog open: unsaved edits need a confirmation, a running save blocks closing. */
export interface DialogGuards {
  unsaved: Set<string>
  saving: Set<string>
}

export const DialogGuardsContext = createContext<DialogGuards | undefined>(undefined)

/** Keeps the surrounding dialog open while `isSaving` is true. Only the component that saves can still close it. */
export function useKeepDialogOpen(isSaving: boolean) {
  const id = useId()
  const saving = use(DialogGuardsContext)?.saving
  useInsertionEffect(() => {
    if (!isSaving) return
    saving?.add(id)
    return () => void saving?.delete(id)
  }, [id, saving, isSaving])
}
