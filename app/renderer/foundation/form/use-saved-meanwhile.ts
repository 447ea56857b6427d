import { type Query, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'

interface Saved<Fields> {
  fields: Partial<Fields>
  /** What was on screen of the record when they were saved. */
  former: Fields
  /** What couldn't be read again after the save. */
  unread: Query[]
}

/**
 * A record as it is known to be stored: what was just saved lies over it while reading it again fails, until a later
 * reading brings it. Else the screen would show the former values, and the next save would store them.
 */
export function useSavedMeanwhile<Fields extends object>(stored: Fields) {
  const cache = useQueryClient().getQueryCache()
  const [saved, setSaved] = useState<Saved<Fields>>()

  useEffect(() => {
    if (!saved) return
    return cache.subscribe(() => {
      if (!saved.unread.some(isUnread)) setSaved(undefined)
    })
  }, [cache, saved])

  return {
    known: { ...stored, ...unseen(saved, stored) },
    /** Told after each save, and what was stored before it. */
    keep(fields: Partial<Fields>, former: Fields) {
      const unread = cache.findAll({ type: 'active', predicate: isUnread })
      setSaved((before) =>
        unread.length === 0 ? undefined : { fields: { ...unseen(before, former), ...fields }, former, unread },
      )
    },
  }
}

/** Of what was saved, the fields that have been as before since: a reading that brought another value is newer. */
function unseen<Fields extends object>(saved: Saved<Fields> | undefined, stored: Fields): Partial<Fields> {
  const entries = Object.entries(saved?.fields ?? {}).filter(([name]) => {
    const field = name as keyof Fields
    return JSON.stringify(stored[field]) === JSON.stringify(saved?.former[field])
  })
  return Object.fromEntries(entries) as Partial<Fields>
}

/** The cache marks what became old until it is read, and a failed reading by its error. */
function isUnread({ state }: Query): boolean {
  return state.isInvalidated && state.status === 'error'
}
