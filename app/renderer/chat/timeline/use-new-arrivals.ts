import { useState } from 'react'

interface Row {
  id: string
}

/**
 * Tells which rows have just come to the end of the list. What was there at first, came from an older page, or took the
 * place of another row (the stored form of what was sent, the answer of a run that ended) is nothing new to the reader.
 */
export function useNewArrivals(rows: readonly Row[]) {
  const [seen, setSeen] = useState({ rows, arrived: NONE })
  if (seen.rows !== rows) setSeen({ rows, arrived: arrivalsBetween(seen.rows, rows) })
  return {
    isNew: (id: string) => seen.arrived.has(id),
    forgetNew: () => setSeen({ rows, arrived: NONE }),
  }
}

const NONE: ReadonlySet<string> = new Set()

export function arrivalsBetween(before: readonly Row[], now: readonly Row[]): ReadonlySet<string> {
  const known = new Set(before.map(({ id }) => id))
  const lastKnown = now.findLastIndex(({ id }) => known.has(id))
  if (lastKnown < 0) return NONE
  const present = new Set(now.map(({ id }) => id))
  const replaced = before.filter(({ id }) => !present.has(id)).length
  return new Set(now.slice(lastKnown + 1 + replaced).map(({ id }) => id))
}
