import { signIn } from '../../tests/sign-in'
import type { Bench, Measurement } from '../bench'
import { describeAnswers, openWatched } from '../course'

const ROUNDS = 3

/** Screens with some words of their content, and what they ask for to show it. */
const SCREENS = [
  { path: '/hooks', content: 'Mask e-mail addresses', needs: /hooks\.list|hooks-page/ },
  { path: '/agents', content: 'Order Desk', needs: /v1\/agents|agents-page/ },
]

/**
 * How long a page that was never opened before takes from the last answer it needs, code or data, to its content: what
 * the dashboard itself adds to the wait for the server.
 */
export async function measure(bench: Bench): Promise<Measurement[]> {
  // As from a server that isn't beside the browser: what is drawn while the data is on its way costs nobody's time.
  bench.backend.steering.delay('*', 200)
  const measurements: Measurement[] = []
  for (const screen of SCREENS) {
    const rounds = []
    for (let round = 0; round < ROUNDS; round += 1) rounds.push(await open(bench, screen))
    const [quickest] = rounds.sort((a, b) => a.delay - b.delay)
    measurements.push({
      name: `${screen.path}, from its last answer to its content`,
      value: quickest?.delay ?? Number.POSITIVE_INFINITY,
      unit: 'ms',
      limit: 100,
      details: quickest?.course,
    })
  }
  return measurements
}

async function open({ browser, backend }: Bench, { path, content, needs }: (typeof SCREENS)[number]) {
  const page = await browser.newPage({ baseURL: backend.url, locale: 'en-US' })
  await signIn(page, backend, 'owner')
  const { contentAt, answers } = await openWatched(page, path, [content])
  await page.close()
  const needed = answers.filter(({ name }) => needs.test(name))
  const last = needed.at(-1)
  if (!last) throw new Error(`${path} asked for nothing that it is known to need`)
  return {
    delay: contentAt - last.at,
    course: [...describeAnswers(needed), `${contentAt.toFixed(0).padStart(6)} ms  content`],
  }
}
