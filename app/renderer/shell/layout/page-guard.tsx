import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { useBlocker } from 'react-router'
import { heldByPage, setLeaving } from '@/foundation/leaving/holds'
import { LeaveQuestion } from '@/foundation/leaving/leave-question'

/** Asks before a page is left. It stands once, around all screens, since a router holds a move for one asker only. */
export function PageGuard() {
  // The router takes one answer to a question, and none once another move has gone through.
  const isOpen = useRef(false)
  const move = useBlocker(({ currentLocation, nextLocation }) => {
    isOpen.current =
      nextLocation.pathname !== currentLocation.pathname && heldByPage(nextLocation.pathname) !== undefined
    setLeaving(isOpen.current)
    return isOpen.current
  })
  const isAsked = move.state === 'blocked'
  // Stays as it was asked while the question fades away.
  const [about, setAbout] = useState<'page' | 'saving' | 'uncopied' | 'job'>('page')

  function answer(given: 'proceed' | 'reset') {
    if (!isOpen.current) return
    isOpen.current = false
    move[given]?.()
  }
  // A save that was under way answers the question by itself, or fails. The end of a job is worth staying for.
  const follow = useEffectEvent(() => {
    const now = heldByPage()
    if (now) setAbout(now)
    else answer(about === 'job' ? 'reset' : 'proceed')
  })
  // Before the question is seen: a job may end while it opens.
  useLayoutEffect(() => {
    if (move.state === 'unblocked') setLeaving(false)
    if (move.state !== 'blocked') return
    follow()
    const timer = setInterval(() => follow(), 100)
    return () => clearInterval(timer)
  }, [move])

  return (
    <LeaveQuestion about={about} isAsked={isAsked} onStay={() => answer('reset')} onLeave={() => answer('proceed')} />
  )
}
