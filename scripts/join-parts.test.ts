import { expect, test } from 'vitest'
import { joinForAll, type Part } from './join-parts'

interface Named extends Part {
  name: string
}

const SCREENS = new Set(['orders', 'customers', 'products'])

function part(name: string, size: number, neededBy: string, ...imports: Part[]): Named {
  return { name, size, neededBy: new Set(neededBy.split(' ')), imports: new Set(imports) }
}

const joined = (parts: Part[], apart: string[] = []) =>
  joinForAll(parts as Named[], SCREENS, new Set(apart)).map((file) => file.map(({ name }) => name).join(' '))

test('what screens need together is one file, unless others would load much for nothing', () => {
  const table = part('table', 4000, 'orders customers products')
  const filter = part('filter', 3000, 'orders customers')
  const charts = part('charts', 400_000, 'products orders')
  expect(joined([table, filter, charts])).toEqual(['', 'table filter', 'charts'])
})

test('what those need who must load little stays apart', () => {
  const heading = part('heading', 1000, 'sign-in orders customers')
  const input = part('input', 1000, 'sign-in orders customers')
  const table = part('table', 1000, 'orders customers')
  expect(joined([heading, input, table], ['sign-in'])).toEqual(['heading input', 'table'])
})

test('no two files wait for each other', () => {
  const colours = part('colours', 1000, 'orders customers')
  const charts = part('charts', 900_000, 'orders products', colours)
  const report = part('report', 1000, 'orders customers', charts)
  expect(joined([colours, charts, report])).toEqual(['', 'colours', 'charts', 'report'])
})
