import { createContext, use, useId, useInsertionEffect } from 'react'

/** What keeps a dialog open: unsaved edits need a confirmation, a running save blocks closing. */
export interface WindowHolds {
  unsaved: Set<string>
  saving: Set<string>
}

export const WindowHoldsContext = createContext<WindowHolds | undefined>(undefined)

/** Keeps the surrounding dialog open while `isSaving` is true. Only the component that saves can still close it. */
export function useHoldWindow(isSaving: boolean) {
  const id = useId()
  const saving = use(WindowHoldsContext)?.saving
  useInsertionEffect(() => {
    if (!isSaving) return
    saving?.add(id)
    return () => void saving?.delete(id)
  }, [id, saving, isSaving])
}
