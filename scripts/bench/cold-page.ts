import { signIn } from '../../tests/sign-in'
import type { Bench, Measurement } from '../bench'

const ROUNDS = 3

/** Screens with some words of their content, and what they ask for to show it. */
const SCREENS = [
  { path: '/hooks', content: 'Mask e-mail addresses', needs: /hooks\.list|hooks-page/ },
  { path: '/agents', content: 'Order Desk', needs: /v1\/agents|agents-page/ },
]

declare global {
  interface Window {
    course: { contentAt: number; arrivals: { name: string; at: number }[] }
  }
}

/**
 * How long a page that was never opened before takes from the last answer it needs, code or data, to its content: what
 * the dashboard itself adds to the wait for the server.
 */
export async function measure(bench: Bench): Promise<Measurement[]> {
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
  // Stands in the compiled function, and does nothing that is needed here.
  await page.addInitScript('globalThis.__name = (value) => value')
  await page.addInitScript(watch, content)
  await page.goto(path)
  await page.waitForFunction(() => window.course.contentAt)
  const { contentAt, arrivals } = await page.evaluate(() => window.course)
  await page.close()
  const needed = arrivals.filter(({ name, at }) => needs.test(name) && at < contentAt).sort((a, b) => a.at - b.at)
  const last = needed.at(-1)
  if (!last) throw new Error(`${path} asked for nothing that it is known to need`)
  return {
    delay: contentAt - last.at,
    course: [...needed, { name: 'content', at: contentAt }].map(
      ({ name, at }) => `${at.toFixed(0).padStart(6)} ms  ${name.replace(/^https?:\/\/[^/]+/, '')}`,
    ),
  }
}

/** Notes within the page when what arrives, and when the content can be seen. */
function watch(content: string) {
  window.course = { contentAt: 0, arrivals: [] }
  const { course } = window
  new PerformanceObserver((list) => {
    for (const { name, responseEnd } of list.getEntries() as PerformanceResourceTiming[])
      course.arrivals.push({ name, at: responseEnd })
  }).observe({ type: 'resource', buffered: true })

  const Socket = window.WebSocket
  window.WebSocket = class extends Socket {
    #asked = new Map<string, string>()
    constructor(address: string | URL) {
      super(address)
      this.addEventListener('message', ({ data }) => {
        const name = this.#asked.get(JSON.parse(data).id)
        if (name) course.arrivals.push({ name, at: performance.now() })
      })
    }
    override send(data: string) {
      const { id, method } = JSON.parse(data)
      this.#asked.set(id, method)
      super.send(data)
    }
  }

  const look = () => {
    const isCovered = document.querySelector('#splash:not([data-leaving])')
    if (isCovered || !document.querySelector('main')?.textContent?.includes(content)) return requestAnimationFrame(look)
    course.contentAt = performance.now()
  }
  look()
}
