import { useInsertionEffect } from 'react'
import { create } from 'zustand'

/** The name of the record on screen, for the breadcrumb in the top bar and the title of the browser tab. */
export const useRecordName = create<{ name: string }>()(() => ({ name: '' }))

/** Publishes the name of the record on screen until the component unmounts. `RecordHeader` does this by itself. */
export function usePublishRecordName(name: string) {
  // Unlike other effects, an insertion effect isn't cleaned up when a lost connection hides the screen.
  useInsertionEffect(() => {
    useRecordName.setState({ name })
    return () => {
      if (useRecordName.getState().name === name) useRecordName.setState({ name: '' })
    }
  }, [name])
}
