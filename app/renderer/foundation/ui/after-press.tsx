import { type ReactNode, useDeferredValue } from 'react'
import { cn } from './cn'
import { FormSkeleton } from './skeleton'

interface AfterPressProps {
  /** The height that the contents take, so that the window around them keeps its own. */
  room?: string
  children: ReactNode
}

/**
 * What is long to draw, or out of sight at first: the press that leads to it is answered before that. A skeleton stands
 * in its place when it takes longer than a moment.
 */
export function AfterPress({ room, children }: AfterPressProps) {
  if (useDeferredValue(true, false)) return children
  return (
    <div className={cn('appear-late overflow-hidden', room)}>
      <FormSkeleton />
    </div>
  )
}
