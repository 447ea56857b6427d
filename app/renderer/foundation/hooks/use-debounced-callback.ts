import { useEffect, useRef } from 'react'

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

  return (...values) => {
    clearTimeout(timer.current)
    timer.current = setTimeout(() => latest.current(...values), delay)
  }
}
