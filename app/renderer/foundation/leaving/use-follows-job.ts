import { useId, useInsertionEffect } from 'react'
import { holdFollowing } from './holds'
import { loadLeaveQuestion } from './leave-question'

/** Tells people who are about to leave the page that what they started there goes on, and that they won't see its end. */
export function useFollowsJob(isRunning: boolean) {
  const id = useId()
  useInsertionEffect(() => {
    if (!isRunning) return
    loadLeaveQuestion()
    return holdFollowing(id)
  }, [id, isRunning])
}
