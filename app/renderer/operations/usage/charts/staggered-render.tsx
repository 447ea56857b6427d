import { type ReactNode, useEffect, useState } from 'react'
import { flushSync } from 'react-dom'

interface StaggeredRenderProps {
  /** Shown before the first render, and while there are no children. */
  waiting?: ReactNode
  children: ReactNode
}

/**
 * Renders slow components, such as charts, one after the other, so that the page stays responsive when several change
 * at once.
 */
export function StaggeredRender({ waiting, children }: StaggeredRenderProps) {
  const [rendered, setRendered] = useState<ReactNode>()
  useEffect(() => {
    const render = () => flushSync(() => setRendered(children))
    queue.add(render)
    if (!isScheduled) scheduleNext()
    return () => void queue.delete(render)
  }, [children])
  return rendered ?? waiting
}

const queue = new Set<() => void>()
let isScheduled = false

/** Waits until the browser has painted the previous change, such as a button's new state or the previous chart. */
function scheduleNext() {
  isScheduled = true
  requestAnimationFrame(() =>
    setTimeout(() => {
      const [render] = queue
      isScheduled = false
      if (!render) return
      queue.delete(render)
      if (queue.size > 0) scheduleNext()
      render()
    }),
  )
}
