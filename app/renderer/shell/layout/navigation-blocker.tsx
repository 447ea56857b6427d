import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { useBlocker } from 'react-router'
import { LeaveConfirmation } from '@/foundation/leaving/leave-confirmation'
import { pageLeaveReason, setNavigating } from '@/foundation/leaving/leave-guards'

/**
 * Asks before the user leaves a page with unsaved edits or a running job. It is rendered once, around all screens,
 * because React Router supports only one blocker at a time.
 */
export function NavigationBlocker() {
  // A blocked navigation can be continued or cancelled only once, and not after another navigation has completed.
  const isUnsettled = useRef(false)
  const blocker = useBlocker(({ currentLocation, nextLocation }) => {
    isUnsettled.current =
      nextLocation.pathname !== currentLocation.pathname && pageLeaveReason(nextLocation.pathname) !== undefined
    setNavigating(isUnsettled.current)
    return isUnsettled.current
  })
  const isBlocked = blocker.state === 'blocked'
  // Keeps its last value while the dialog fades out.
  const [about, setAbout] = useState<'page' | 'saving' | 'uncopied' | 'job'>('page')

  function settle(action: 'proceed' | 'reset') {
    if (!isUnsettled.current) return
    isUnsettled.current = false
    blocker[action]?.()
  }
  // The reason may disappear while the dialog is open. After a save the navigation continues. When a job ends, the user
  // stays to see its result.
  const updateReason = useEffectEvent(() => {
    const now = pageLeaveReason()
    if (now) setAbout(now)
    else settle(about === 'job' ? 'reset' : 'proceed')
  })
  // Runs before the dialog is painted, because a job may end while it opens.
  useLayoutEffect(() => {
    if (blocker.state === 'unblocked') setNavigating(false)
    if (blocker.state !== 'blocked') return
    updateReason()
    const timer = setInterval(() => updateReason(), 100)
    return () => clearInterval(timer)
  }, [blocker])

  return (
    <LeaveConfirmation
      about={about}
      open={isBlocked}
      onStay={() => settle('reset')}
      onLeave={() => settle('proceed')}
    />
  )
}
