import { useState } from 'react'

/**
 * Counts how often a window was opened. As the `key` of what it holds, it lets each opening start afresh, even while
 * the one before still fades out.
 */
export function useOpenings(open: boolean): number {
  const [state, setState] = useState({ open: false, count: 0 })
  if (open !== state.open) setState({ open, count: state.count + (open ? 1 : 0) })
  return state.count
}
