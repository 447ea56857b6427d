import { signIn } from '../../tests/sign-in'
import type { Bench, Measurement } from '../bench'
import { describeRequests, openWithWaterfall } from '../request-waterfall'

const ROUNDS = 3

/** Screens with a text of their content, and the requests that the content needs. */
const SCREENS = [
  { path: '/hooks', content: 'Mask e-mail addresses', needs: /hooks\.list|hooks-page/ },
  { path: '/agents', content: 'Order Desk', needs: /v1\/agents|agents-page/ },
]

/**
 * Measures the time from the last response that a page needs, code or data, to its content. This is what the dashboard
 * itself adds to the loading time of a first visit.
 */
export async function measure(bench: Bench): Promise<Measurement[]> {
  // Simulates a distant server. What is rendered while the data is loading doesn't delay the content.
  bench.backend.faults.delay('*', 200)
  const measurements: Measurement[] = []
  for (const screen of SCREENS) {
    const rounds = []
    for (let round = 0; round < ROUNDS; round += 1) rounds.push(await open(bench, screen))
    const [quickest] = rounds.sort((a, b) => a.delay - b.delay)
    measurements.push({
      name: `${screen.path}, from its last response to its content`,
      value: quickest?.delay ?? Number.POSITIVE_INFINITY,
      unit: 'ms',
      limit: 100,
      details: quickest?.waterfall,
    })
  }
  return measurements
}

async function open({ browser, backend }: Bench, { path, content, needs }: (typeof SCREENS)[number]) {
  const page = await browser.newPage({ baseURL: backend.url, locale: 'en-US' })
  await signIn(page, backend, 'owner')
  const { contentAt, requests } = await openWithWaterfall(page, path, [content])
  await page.close()
  const needed = requests.filter(({ name }) => needs.test(name))
  const last = needed.at(-1)
  if (!last) throw new Error(`${path} sent none of the requests that it needs`)
  return {
    delay: contentAt - last.endedAt,
    waterfall: [...describeRequests(needed), `${contentAt.toFixed(0).padStart(6)} ms  content`],
  }
}
