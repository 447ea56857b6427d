import { useId, useInsertionEffect } from 'react'
import { holdFollowing } from './holds'
import { loadLeaveQuestion } from './leave-question'

/** While a job is running, warns users who leave the page: the job continues, but they won't see its result. */
export function useFollowsJob(isRunning: boolean) {
  const id = useId()
  useInsertionEffect(() => {
    if (!isRunning) return
    loadLeaveQuestion()
    return holdFollowing(id)
  }, [id, isRunning])
}
