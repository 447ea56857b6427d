import { useEffect, useState } from 'react'
import { knownTimezoneOptions, prepareTimezoneOptions } from '../format/timezone-options'

/** The time zones to choose from. For a moment after the first use there are none yet. */
export function useTimezoneOptions() {
  const [options, setOptions] = useState(knownTimezoneOptions)
  useEffect(() => {
    if (options.length === 0) void prepareTimezoneOptions().then(setOptions)
  }, [options])
  return options
}
