import { create } from 'zustand'
import { onSessionChange } from '@/foundation/session/on-session-change'
import { isEqual } from './is-equal'

interface RunningChange {
  of: string
  input: unknown
  answer: Promise<unknown>
  isJoinable: boolean
}

/** What is on its way to the server. Global, since a change outlives the place that started it. */
const useRunningChanges = create<{ all: RunningChange[] }>(() => ({ all: [] }))
onSessionChange(() => useRunningChanges.setState({ all: [] }))

export function useIsRunning(of: string): boolean {
  return useRunningChanges(({ all }) => all.some((one) => one.of === of))
}

/**
 * Starts it, or joins the one that is under way with the same input. Not once another was started after that: who presses
 * on, off and on again wants it on.
 */
export function runOnce<Result>(of: string, input: unknown, start: () => Promise<Result>): Promise<Result> {
  const ofSameName = useRunningChanges.getState().all.filter((one) => one.of === of)
  const same = ofSameName.find((one) => one.isJoinable && isEqual(one.input, input))
  if (same) return same.answer as Promise<Result>

  for (const former of ofSameName) former.isJoinable = false
  const answer = Promise.resolve()
    .then(start)
    .finally(() => {
      running.isJoinable = false
      // Whoever waits for it goes on first, or a screen would show its former state for a moment before it closes.
      setTimeout(() => useRunningChanges.setState(({ all }) => ({ all: all.filter((one) => one !== running) })))
    })
  const running: RunningChange = { of, input, answer, isJoinable: true }
  useRunningChanges.setState(({ all }) => ({ all: [...all, running] }))
  return answer
}
