import { type ReactNode, useEffect, useState } from 'react'
import { flushSync } from 'react-dom'

interface InTurnProps {
  /** Shown before the first render, and while there are no children. */
  waiting?: ReactNode
  children: ReactNode
}

/**
 * Renders slow components, such as charts, one after the other, so that the page stays responsive when several change
 * at once.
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

/** Waits until the browser has painted the previous change, such as a button's new state or the previous chart. */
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
