import { useEffect, useEffectEvent, useRef } from 'react'

/**
 * Returns a function that calls the latest `callback` once, `delay` milliseconds after its own last call. Unmounting
 * cancels a pending call. If a lost connection hides the screen, a pending call is made after the screen is shown
 * again.
 */
export function useDebouncedCallback<Values extends unknown[]>(
  callback: (...values: Values) => void,
  delay = 2000,
): (...values: Values) => void {
  const latest = useRef(callback)
  const pending = useRef<{ values: Values; timer: ReturnType<typeof setTimeout> }>(undefined)

  const start = (...values: Values) => {
    clearTimeout(pending.current?.timer)
    const run = () => {
      pending.current = undefined
      latest.current(...values)
    }
    pending.current = { values, timer: setTimeout(run, delay) }
  }

  const resume = useEffectEvent(() => pending.current && start(...pending.current.values))
  useEffect(() => {
    latest.current = callback
  })
  useEffect(() => {
    resume()
    return () => clearTimeout(pending.current?.timer)
  }, [])

  return start
}
