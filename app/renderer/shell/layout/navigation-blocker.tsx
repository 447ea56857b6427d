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
  const isOpen = useRef(false)
  const move = useBlocker(({ currentLocation, nextLocation }) => {
    isOpen.current =
      nextLocation.pathname !== currentLocation.pathname && pageLeaveReason(nextLocation.pathname) !== undefined
    setNavigating(isOpen.current)
    return isOpen.current
  })
  const isAsked = move.state === 'blocked'
  // Keeps its last value while the dialog fades out.
  const [about, setAbout] = useState<'page' | 'saving' | 'uncopied' | 'job'>('page')

  function response(given: 'proceed' | 'reset') {
    if (!isOpen.current) return
    isOpen.current = false
    move[given]?.()
  }
  // The reason may disappear while the dialog is open. After a save the navigation continues. When a job ends, the user
  // stays to see its result.
  const follow = useEffectEvent(() => {
    const now = pageLeaveReason()
    if (now) setAbout(now)
    else response(about === 'job' ? 'reset' : 'proceed')
  })
  // Runs before the dialog is painted, because a job may end while it opens.
  useLayoutEffect(() => {
    if (move.state === 'unblocked') setNavigating(false)
    if (move.state !== 'blocked') return
    follow()
    const timer = setInterval(() => follow(), 100)
    return () => clearInterval(timer)
  }, [move])

  return (
    <LeaveConfirmation
      about={about}
      isAsked={isAsked}
      onStay={() => response('reset')}
      onLeave={() => response('proceed')}
    />
  )
}
