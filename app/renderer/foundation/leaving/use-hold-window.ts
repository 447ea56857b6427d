import { createContext, use, useId, useInsertionEffect } from 'react'

/** What holds a window open: something unsaved, which it asks about, and a save under way, which it waits for. */
export interface WindowHolds {
  unsaved: Set<string>
  saving: Set<string>
}

export const WindowHoldsContext = createContext<WindowHolds | undefined>(undefined)

/** While something is being saved, nothing but the saving part itself closes the window around it. */
export function useHoldWindow(isSaving: boolean) {
  const id = useId()
  const saving = use(WindowHoldsContext)?.saving
  useInsertionEffect(() => {
    if (!isSaving) return
    saving?.add(id)
    return () => void saving?.delete(id)
  }, [id, saving, isSaving])
}
