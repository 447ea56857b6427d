import { useEffect, useEffectEvent, useRef } from 'react'

/**
 * A function that runs the latest `callback` once, `delay` after it was last called; not after unmounting. What is due
 * when a lost connection hides the screen is done after its return.
 */
export function useDebouncedCallback<Values extends unknown[]>(
  callback: (...values: Values) => void,
  delay = 2000,
): (...values: Values) => void {
  const latest = useRef(callback)
  const due = useRef<{ values: Values; timer: ReturnType<typeof setTimeout> }>(undefined)

  const start = (...values: Values) => {
    clearTimeout(due.current?.timer)
    const run = () => {
      due.current = undefined
      latest.current(...values)
    }
    due.current = { values, timer: setTimeout(run, delay) }
  }

  const goOn = useEffectEvent(() => due.current && start(...due.current.values))
  useEffect(() => {
    latest.current = callback
  })
  useEffect(() => {
    goOn()
    return () => clearTimeout(due.current?.timer)
  }, [])

  return start
}
