import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useBlocker } from 'react-router'
import { heldByPage } from '@/foundation/session/holds'
import { LeaveQuestion } from '@/foundation/ui/leave-question'

/** Asks before a page is left. It stands once, around all screens, since a router holds a move for one asker only. */
export function PageGuard() {
  const move = useBlocker(
    ({ currentLocation, nextLocation }) =>
      nextLocation.pathname !== currentLocation.pathname && heldByPage(nextLocation.pathname) !== undefined,
  )
  // Stays as it was asked while the question fades away.
  const [about, setAbout] = useState<'page' | 'job'>('page')
  const held = heldByPage()
  if (move.state === 'blocked' && held && about !== held) setAbout(held)
  // The router takes one answer to a question, which stays in view a moment longer.
  const answered = useRef<typeof move>(undefined)
  function answer(given: 'proceed' | 'reset') {
    if (answered.current === move) return
    answered.current = move
    move[given]?.()
  }
  // A save that was under way answers the question by itself. The end of a job is worth staying for.
  const answerWhenDone = useEffectEvent(() => heldByPage() || answer(about === 'job' ? 'reset' : 'proceed'))
  useEffect(() => {
    if (move.state !== 'blocked') return
    const timer = setInterval(() => answerWhenDone(), 100)
    return () => clearInterval(timer)
  }, [move])

  return (
    <LeaveQuestion
      about={about}
      isAsked={move.state === 'blocked'}
      onStay={() => answer('reset')}
      onLeave={() => answer('proceed')}
    />
  )
}
