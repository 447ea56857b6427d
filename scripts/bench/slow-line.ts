import { signIn } from '../../tests/sign-in'
import type { Bench, Measurement } from '../bench'
import { describeRequests, longestRequestChain, openWithWaterfall } from '../request-waterfall'
import { SlowNetworkProxy } from '../slow-network-proxy'

const ROUNDS = 3
const LIMIT = 2000

/** Screens with the requests that their content needs, and texts of this content. */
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

/** The requests that every screen needs. */
const START = /^(socket|connect)$|\.(js|css)$/

/** Measures the first visit of each screen over a slow connection to a distant server. */
export async function measure({ browser, backend }: Bench): Promise<Measurement[]> {
  const network = await SlowNetworkProxy.open({ roundTrip: 300, bitsPerSecond: 10_000_000 })
  const measurements: Measurement[] = []
  for (const [path, needs, ...content] of SCREENS) {
    const rounds = []
    for (let round = 0; round < ROUNDS; round += 1) {
      const page = await browser.newPage({
        baseURL: backend.url,
        locale: 'en-US',
        viewport: { width: 1360, height: 860 },
        proxy: { server: network.url },
      })
      await signIn(page, backend, 'owner')
      rounds.push(await openWithWaterfall(page, path, content))
      await page.close()
    }
    const [quickest] = rounds.sort((one, other) => one.contentAt - other.contentAt)
    if (!quickest) continue
    const files = quickest.requests.filter(({ name }) => /\.\w+$/.test(name))
    const chain = longestRequestChain(
      quickest.requests.filter(({ name }) => name.endsWith(path) || START.test(name) || needs.test(name)),
    )
    measurements.push({
      name: `First visit of ${path.replace(/(?<=.)\/.*/, '/…')} over a slow connection`,
      value: quickest.contentAt,
      unit: 'ms',
      limit: LIMIT,
      details: [`${files.length} files, ${chain.length} requests in sequence:`, ...describeRequests(chain)],
    })
  }
  network.close()
  return measurements
}
