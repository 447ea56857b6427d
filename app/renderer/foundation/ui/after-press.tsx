import { type ReactNode, useDeferredValue } from 'react'

interface AfterPressProps {
  /** The height that the contents take, so that the window around them keeps its own. */
  room?: string
  children: ReactNode
}

/** What is long to draw, or out of sight at first: the press that leads to it is answered before that. */
export function AfterPress({ room, children }: AfterPressProps) {
  return useDeferredValue(true, false) ? children : room && <div className={room} />
}
