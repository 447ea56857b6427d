import { useEffect, useState } from 'react'

/** Returns the value once it has been the same for `delay` milliseconds, such as the text of a search. */
export function useDebounce<Value>(value: Value, delay: number): Value {
  const [settled, setSettled] = useState(value)

  useEffect(() => {
    const timer = setTimeout(() => setSettled(() => value), delay)
    return () => clearTimeout(timer)
  }, [value, delay])

  return settled
}
