import { useId, useInsertionEffect } from 'react'
import { preloadLeaveDialog } from './leave-confirmation'
import { addWatchedJob } from './leave-guards'

/** While a job is running, warns users who leave the page: the job continues, but they won't see its result. */
export function useRunningJobWarning(isRunning: boolean) {
  const id = useId()
  useInsertionEffect(() => {
    if (!isRunning) return
    preloadLeaveDialog()
    return addWatchedJob(id)
  }, [id, isRunning])
}
