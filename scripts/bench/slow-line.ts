import { signIn } from '../../tests/sign-in'
import type { Bench, Measurement } from '../bench'
import { answersInRow, describeAnswers, openWatched } from '../course'
import { SlowLine } from '../slow-line'

const ROUNDS = 3
const LIMIT = 2000

/** Screens with some words of their content, and what they ask the backend for to show it. */
const SCREENS: [path: string, needs: RegExp, ...content: string[]][] = [
  ['/overview', /quota|cron|channels/, 'Authentication failed', ' users'],
  ['/orders', /orders/, 'LC-2650'],
  ['/customer-inbox', /conversations\?limit=30/, 'Emma Carter'],
  ['/chat', /agents|sessions/, 'Running the twelve shops', 'Barista Guide'],
  ['/product-catalog', /products/, 'Tết plum latte'],
  ['/cron', /cron|agents/, 'Answer new reviews'],
  ['/customers', /customers/, 'Nguyễn Thị Mai'],
  ['/agents/agent-orders', /agents/, 'Order Desk', 'Takes orders, changes them'],
]

/** What every screen waits for. */
const START = /^(socket|connect)$|\.(js|css)$/

/** How long somebody far from the server, who has never been here with this browser, waits for a screen. */
export async function measure({ browser, backend }: Bench): Promise<Measurement[]> {
  const line = await SlowLine.open({ roundTrip: 300, bitsPerSecond: 10_000_000 })
  const measurements: Measurement[] = []
  for (const [path, needs, ...content] of SCREENS) {
    const rounds = []
    for (let round = 0; round < ROUNDS; round += 1) {
      const page = await browser.newPage({
        baseURL: backend.url,
        locale: 'en-US',
        viewport: { width: 1360, height: 860 },
        proxy: { server: line.address },
      })
      await signIn(page, backend, 'owner')
      rounds.push(await openWatched(page, path, content))
      await page.close()
    }
    const [quickest] = rounds.sort((one, other) => one.contentAt - other.contentAt)
    if (!quickest) continue
    const files = quickest.answers.filter(({ name }) => /\.\w+$/.test(name))
    const row = answersInRow(
      quickest.answers.filter(({ name }) => name.endsWith(path) || START.test(name) || needs.test(name)),
    )
    measurements.push({
      name: `First visit of ${path.replace(/(?<=.)\/.*/, '/…')} over a slow line`,
      value: quickest.contentAt,
      unit: 'ms',
      limit: LIMIT,
      details: [`${files.length} files, ${row.length} answers in a row:`, ...describeAnswers(row)],
    })
  }
  line.close()
  return measurements
}
