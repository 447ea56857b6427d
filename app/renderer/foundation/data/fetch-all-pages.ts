import type { PageRequest } from './use-paginated-query'

/** One page of a list, as the server returns it. */
interface Page<Item> {
  items: Item[]
  /** The length of the whole list. Some endpoints omit it or send 0. */
  total?: number
}

/** A long list must leave connections free for the other requests of the screen. */
const MAX_PARALLEL_REQUESTS = 4

/**
 * Fetches all pages of a list. Use it as a `queryFn` if a screen needs the whole list but the endpoint is paginated.
 * The cache then has a single entry, which is refetched as a whole after events and mutations.
 */
export async function fetchAllPages<Item>(
  queryFn: (request: PageRequest) => Promise<Page<Item>>,
  getItemKey: (item: Item) => string,
  limit = 200,
): Promise<Item[]> {
  const all = await fetchPages(queryFn, getItemKey, limit)
  // A row that was added or removed in between has shifted others to another page, so some may be missing.
  return all.hasShifted ? (await fetchPages(queryFn, getItemKey, limit)).items : all.items
}

async function fetchPages<Item>(
  queryFn: (request: PageRequest) => Promise<Page<Item>>,
  getItemKey: (item: Item) => string,
  limit: number,
) {
  const rows = new Map<string, Item>()
  const pages: Page<Item>[] = []
  /** Returns whether there were any new rows. */
  function add(next: Page<Item>[]): boolean {
    const before = rows.size
    pages.push(...next)
    for (const item of next.flatMap(({ items }) => items)) rows.set(getItemKey(item), item)
    return rows.size > before
  }

  const first = await queryFn({ limit, offset: 0 })
  // The server may return fewer rows than requested.
  const step = first.items.length
  // Without a total, only a page that isn't full marks the end.
  const total = first.total || (step < limit ? step : Number.POSITIVE_INFINITY)
  const [parallel, minLength] = first.total ? [MAX_PARALLEL_REQUESTS, 1] : [1, step]
  let hasMore = add([first])
  for (let offset = step; hasMore && offset < total; offset += parallel * step) {
    const offsets = Array.from({ length: parallel }, (_, index) => offset + index * step).filter((one) => one < total)
    const next = await Promise.all(offsets.map((start) => queryFn({ limit: step, offset: start })))
    hasMore = add(next) && (next.at(-1)?.items.length ?? 0) >= minLength
  }
  const count = pages.reduce((sum, { items }) => sum + items.length, 0)
  return {
    items: [...rows.values()],
    hasShifted: rows.size < count || pages.some((page) => page.total !== first.total),
  }
}
