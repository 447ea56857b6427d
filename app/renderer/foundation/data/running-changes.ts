import { partialMatchKey, type QueryKey } from '@tanstack/react-query'
import { create } from 'zustand'
import { LostAnswer } from '@/foundation/connection/api-error'
import { blinkOver } from '@/foundation/connection/blink-over'
import { serverTime } from '@/foundation/connection/server-clock'
import { holdDuring } from '@/foundation/leaving/holds'
import { useAuthStore } from '@/foundation/session/auth-store'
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

/** A change of a record, from its press until the screen shows what is stored. */
interface Turn {
  record: QueryKey
  /** Whether the record may be another one since. */
  over: Promise<boolean>
  /** While it waits: shows it on screen again. */
  show?: () => Promise<void>
}

/** In the order of the presses. */
let turns: Turn[] = []
onSessionChange(() => {
  turns = []
})

/** For a request that never ends, as on a line that is dead but not cut. */
const LONGEST_TURN = 60_000

/** `['product']` is every product, and so also `['product', id]`. */
const isAbout = (record: QueryKey) => (turn: Turn) =>
  partialMatchKey(turn.record, record) || partialMatchKey(record, turn.record)

/**
 * Sends changes of one record one after another. Many read it and send it back with something laid over it, and would
 * undo what is still on its way. `change` waits for its turn by `comes`, which tells whether an earlier one has changed
 * the record since the press.
 */
export function inTurn<Result>(
  record: QueryKey | undefined,
  onlyUses: boolean,
  change: (comes: (show: () => Promise<void>) => Promise<boolean>) => Promise<Result>,
): Promise<Result> {
  if (!record) return change(async () => false)
  const former = turns.filter(isAbout(record))

  async function comes(show: () => Promise<void>) {
    const since = serverTime()
    const { connected, isAway, boundTenant } = useAuthStore.getState()
    // With a connection that returns, all is read anew, which would cover what is shown ahead.
    if (former.length === 0 && (connected || isAway)) return false
    turn.show = show
    // Only this tab knows of it.
    const haveChanged = await holdDuring(inTime(Promise.all(former.map(({ over }) => over))))
    // While one connection stands, an earlier change may take its time.
    if (!connected || useAuthStore.getState().boundTenant !== boundTenant)
      await blinkOver(useAuthStore, { changes: true, since })
    // What was read meanwhile lacks all that still waits.
    await Promise.allSettled(turns.filter(isAbout(record ?? [])).map((waiting) => waiting.show?.()))
    turn.show = undefined
    return haveChanged.includes(true)
  }

  const answer = change(comes)
  const turn: Turn = {
    record,
    over: answer.then(
      () => true,
      (failure) => failure instanceof LostAnswer,
    ),
  }
  if (!onlyUses) turns.push(turn)
  void turn.over.then(() => {
    turns = turns.filter((one) => one !== turn)
  })
  return answer
}

async function inTime(over: Promise<boolean[]>): Promise<boolean[]> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<boolean[]>((resolve) => {
    timer = setTimeout(() => resolve([true]), LONGEST_TURN)
  })
  return Promise.race([over, late]).finally(() => clearTimeout(timer))
}
