import { useInsertionEffect } from 'react'
import { create } from 'zustand'

/** The name of the record that the screen shows, for the trail in the top bar and the browser's tab. */
export const useRecordName = create<{ name: string }>()(() => ({ name: '' }))

/** Tells which record the screen shows, for as long as it does. `RecordHeader` does it by itself. */
export function useNamesRecord(name: string) {
  // Kept while a lost connection hides the screen, as what the screen holds is.
  useInsertionEffect(() => {
    useRecordName.setState({ name })
    return () => {
      if (useRecordName.getState().name === name) useRecordName.setState({ name: '' })
    }
  }, [name])
}
