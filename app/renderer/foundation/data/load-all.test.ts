import { expect, test } from 'vitest'
import { loadAll } from './load-all'
import type { PageRequest } from './use-pages'

/** A server that gives at most 100 rows, and remembers how much it was asked at a time. */
function serverOf(length: number, { tellsTotal = true } = {}) {
  const rows = Array.from({ length }, (_, place) => `row ${place}`)
  const asked: PageRequest[] = []
  let [running, most] = [0, 0]
  return {
    rows,
    asked,
    mostAtOnce: () => most,
    async load(request: PageRequest) {
      asked.push(request)
      most = Math.max(most, ++running)
      await new Promise((done) => setTimeout(done))
      running--
      const items = rows.slice(request.offset, request.offset + Math.min(request.limit, 100))
      return { items, total: tellsTotal ? rows.length : undefined }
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
])('reads all of %i rows, in %i requests', async (length, requests) => {
  const server = serverOf(length)
  expect(await loadAll(server.load, itself)).toEqual(server.rows)
  expect(server.asked).toHaveLength(requests)
  expect(server.mostAtOnce()).toBeLessThanOrEqual(4)
})

test('ends without a total, and where the total promises more than there is', async () => {
  const silent = serverOf(250, { tellsTotal: false })
  expect(await loadAll(silent.load, itself, 100)).toEqual(silent.rows)
  const boasting = serverOf(250)
  const load = async (request: PageRequest) => ({ ...(await boasting.load(request)), total: 100_000 })
  expect(await loadAll(load, itself)).toEqual(boasting.rows)
  expect(boasting.asked.length).toBeLessThan(10)
})

test('ends where the server knows no parts, and gives all of them each time', async () => {
  const rows = Array.from({ length: 300 }, (_, place) => String(place))
  expect(await loadAll(async () => ({ items: rows }), itself)).toEqual(rows)
})

test.each<[string, (rows: string[]) => void]>([
  ['goes', (rows) => rows.shift()],
  ['comes to the top', (rows) => rows.unshift(...rows.splice(250, 1))],
])('misses none when another one %s meanwhile', async (_, change) => {
  const server = serverOf(300)
  const load = async (request: PageRequest) => {
    const part = await server.load(request)
    if (server.asked.length === 1) change(server.rows)
    return part
  }
  expect(await loadAll(load, itself)).toEqual(server.rows)
})
