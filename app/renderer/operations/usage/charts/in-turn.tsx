import { type ReactNode, useEffect, useState } from 'react'
import { flushSync } from 'react-dom'

interface InTurnProps {
  /** Stands there before the first turn, and while there are no children. */
  waiting?: ReactNode
  children: ReactNode
}

/**
 * Parts of the page that take long to draw. Several that change at once are drawn one after the other, and the page
 * answers in between.
 */
export function InTurn({ waiting, children }: InTurnProps) {
  const [drawn, setDrawn] = useState<ReactNode>()
  useEffect(() => {
    const draw = () => flushSync(() => setDrawn(children))
    queue.add(draw)
    if (!isTaken) takeNext()
    return () => void queue.delete(draw)
  }, [children])
  return drawn ?? waiting
}

const queue = new Set<() => void>()
let isTaken = false

/** Once the answer to a press, or the former part, is on screen. */
function takeNext() {
  isTaken = true
  requestAnimationFrame(() =>
    setTimeout(() => {
      const [draw] = queue
      isTaken = false
      if (!draw) return
      queue.delete(draw)
      if (queue.size > 0) takeNext()
      draw()
    }),
  )
}
