import { useState } from 'react'

interface Row {
  id: string
}

/**
 * Tracks the rows that were appended to the list, for their entrance animation. Rows that were there at first, come
 * from an older page or replace another row, such as the answer of a run, don't count.
 */
export function useNewArrivals(rows: readonly Row[]) {
  const [seen, setSeen] = useState({ rows, arrived: NONE })
  if (seen.rows !== rows) {
    const arrived = arrivalsBetween(seen.rows, rows)
    setSeen({ rows, arrived: arrived.size > 0 ? new Set([...seen.arrived, ...arrived]) : seen.arrived })
  }
  return {
    isNew: (id: string) => seen.arrived.has(id),
    forgetNew: () => setSeen({ rows, arrived: NONE }),
  }
}

const NONE: ReadonlySet<string> = new Set()

export function arrivalsBetween(before: readonly Row[], now: readonly Row[]): ReadonlySet<string> {
  const known = new Set(before.map(({ id }) => id))
  const lastKnown = now.findLastIndex(({ id }) => known.has(id))
  const present = new Set(now.map(({ id }) => id))
  if (lastKnown < 0 || before.some(({ id }) => !present.has(id))) return NONE
  return new Set(now.slice(lastKnown + 1).map(({ id }) => id))
}
