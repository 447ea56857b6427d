import { useState } from 'react'
import { guardUntilSettled } from '@/foundation/leaving/leave-guards'

/**
 * Runs an action for many items, one after another, and then `finish`. It continues after a failure, which the action
 * has to report itself.
 */
export function useBatch(finish: () => Promise<unknown>) {
  const [done, setDone] = useState<{ count: number; total: number }>()

  async function actOnAll<Item>(items: readonly Item[], act: (item: Item) => Promise<unknown>): Promise<number> {
    let failures = 0
    for (const [count, item] of items.entries()) {
      setDone({ count, total: items.length })
      await act(item).catch(() => {
        failures += 1
      })
    }
    await finish()
    setDone(undefined)
    return failures
  }

  return {
    /** Resolves with the number of failures. It continues when the user leaves the screen. */
    run: <Item>(items: readonly Item[], act: (item: Item) => Promise<unknown>) =>
      guardUntilSettled(actOnAll(items, act)),
    isRunning: done !== undefined,
    progress: done && `${done.count}/${done.total}`,
  }
}
