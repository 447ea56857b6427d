import { useEffect, useState } from 'react'
import { cachedTimezoneOptions, computeTimezoneOptions } from '../format/timezone-options'

/** The options for a time zone field. The list is empty for a moment after the first use. */
export function useTimezoneOptions() {
  const [options, setOptions] = useState(cachedTimezoneOptions)
  useEffect(() => {
    if (options.length === 0) void computeTimezoneOptions().then(setOptions)
  }, [options])
  return options
}
