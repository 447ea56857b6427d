import { expect, test } from 'vitest'
import { fetchAllPages } from './fetch-all-pages'
import type { PageRequest } from './use-paginated-query'

/** A server that returns at most 100 rows per request, and records the requests. */
function serverOf(length: number, { sendsTotal = true } = {}) {
  const rows = Array.from({ length }, (_, index) => `row ${index}`)
  const requests: PageRequest[] = []
  let [running, max] = [0, 0]
  return {
    rows,
    requests,
    maxParallel: () => max,
    async load(request: PageRequest) {
      requests.push(request)
      max = Math.max(max, ++running)
      await new Promise((done) => setTimeout(done))
      running--
      const items = rows.slice(request.offset, request.offset + Math.min(request.limit, 100))
      return { items, total: sendsTotal ? rows.length : undefined }
    },
  }
}

const itself = (row: string) => row

test.each([
  [0, 1],
  [99, 1],
  [100, 1],
  [101, 2],
  [1234, 13],
])('fetches all of %i rows in %i requests', async (length, requests) => {
  const server = serverOf(length)
  expect(await fetchAllPages(server.load, itself)).toEqual(server.rows)
  expect(server.requests).toHaveLength(requests)
  expect(server.maxParallel()).toBeLessThanOrEqual(4)
})

test('stops at the last row if the total is missing or too high', async () => {
  const silent = serverOf(250, { sendsTotal: false })
  expect(await fetchAllPages(silent.load, itself, 100)).toEqual(silent.rows)
  const exaggerating = serverOf(250)
  const load = async (request: PageRequest) => ({ ...(await exaggerating.load(request)), total: 100_000 })
  expect(await fetchAllPages(load, itself)).toEqual(exaggerating.rows)
  expect(exaggerating.requests.length).toBeLessThan(10)
})

test('stops if the server ignores the pagination and returns all rows each time', async () => {
  const rows = Array.from({ length: 300 }, (_, index) => String(index))
  expect(await fetchAllPages(async () => ({ items: rows }), itself)).toEqual(rows)
})

test.each<[string, (rows: string[]) => void]>([
  ['is removed', (rows) => rows.shift()],
  ['moves to the top', (rows) => rows.unshift(...rows.splice(250, 1))],
])('returns all rows even if one %s between two requests', async (_, change) => {
  const server = serverOf(300)
  const load = async (request: PageRequest) => {
    const part = await server.load(request)
    if (server.requests.length === 1) change(server.rows)
    return part
  }
  expect(await fetchAllPages(load, itself)).toEqual(server.rows)
})
