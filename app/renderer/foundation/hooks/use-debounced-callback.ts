import { useCallback, useEffect, useRef } from 'react'

/** A function that runs the latest `callback` once, `delay` after it was last called; not after unmounting. */
export function useDebouncedCallback<Values extends unknown[]>(
  callback: (...values: Values) => void,
  delay = 2000,
): (...values: Values) => void {
  const latest = useRef(callback)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)

  useEffect(() => {
    latest.current = callback
  })
  useEffect(() => () => clearTimeout(timer.current), [])

  // Callers subscribe it to events in effects, which must not run again with each render.
  return useCallback(
    (...values: Values) => {
      clearTimeout(timer.current)
      timer.current = setTimeout(() => latest.current(...values), delay)
    },
    [delay],
  )
}
