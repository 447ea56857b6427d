import type { PageRequest } from './use-pages'

/** One part of a list, as the server answers. */
interface Part<Item> {
  items: Item[]
  /** Of the whole list. Some servers leave it out, which also counts as 0. */
  total?: number
}

/** The others wait, so that a long list leaves the browser room for what else the screen asks. */
const MOST_AT_ONCE = 4

/**
 * A list as a whole, where the server gives only a part at a time: it is read on until the total. As one answer of the
 * cache it also becomes whole again after each event and change.
 */
export async function loadAll<Item>(
  load: (request: PageRequest) => Promise<Part<Item>>,
  keyOf: (item: Item) => string,
  limit = 200,
): Promise<Item[]> {
  const all = await readOn(load, keyOf, limit)
  // What came or went meanwhile has moved others from a part that was still to be read into one that was read.
  return all.hasMoved ? (await readOn(load, keyOf, limit)).items : all.items
}

async function readOn<Item>(
  load: (request: PageRequest) => Promise<Part<Item>>,
  keyOf: (item: Item) => string,
  limit: number,
) {
  const rows = new Map<string, Item>()
  const parts: Part<Item>[] = []
  /** Tells whether there was anything new. */
  function take(next: Part<Item>[]): boolean {
    const before = rows.size
    parts.push(...next)
    for (const item of next.flatMap(({ items }) => items)) rows.set(keyOf(item), item)
    return rows.size > before
  }

  const first = await load({ limit, offset: 0 })
  // The server may give fewer than it is asked for.
  const step = first.items.length
  // Without a total only a short part tells that it was the last.
  const total = first.total || (step < limit ? step : Number.POSITIVE_INFINITY)
  const [atOnce, least] = first.total ? [MOST_AT_ONCE, 1] : [1, step]
  let goesOn = take([first])
  for (let offset = step; goesOn && offset < total; offset += atOnce * step) {
    const offsets = Array.from({ length: atOnce }, (_, place) => offset + place * step).filter((one) => one < total)
    const next = await Promise.all(offsets.map((start) => load({ limit: step, offset: start })))
    goesOn = take(next) && (next.at(-1)?.items.length ?? 0) >= least
  }
  const count = parts.reduce((sum, { items }) => sum + items.length, 0)
  return {
    items: [...rows.values()],
    hasMoved: rows.size < count || parts.some((part) => part.total !== first.total),
  }
}
