import { useEffect, useState } from 'react'
import { knownTimezoneOptions, prepareTimezoneOptions } from '../format/timezone-options'

/** The options for a time zone field. The list is empty for a moment after the first use. */
export function useTimezoneOptions() {
  const [options, setOptions] = useState(knownTimezoneOptions)
  useEffect(() => {
    if (options.length === 0) void prepareTimezoneOptions().then(setOptions)
  }, [options])
  return options
}
