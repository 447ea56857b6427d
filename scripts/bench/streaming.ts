import { execFileSync } from 'node:child_process'
import { join } from 'node:path'
import type { CDPSession } from '@playwright/test'
import type { Bench, Measurement } from '../bench'
import type { StreamingPage } from '../bench-page/page'

declare global {
  interface Window {
    streaming: StreamingPage
  }
}

const KIB = 1024
const SIZES = [16, 128]
const RENDERERS = ['dashboard', 'streamdown', 'react-markdown']
/** How many places of an answer are measured, and how many updates at each. */
const PLACES = 16
const UPDATES = 8
/** What arrives at once, in characters. */
const PIECE = 24

/**
 * What one more piece of a streamed answer costs the page: all the work of its main thread, from parsing to painting.
 * The same answers go through our renderer and two others, measured at places spread evenly over the whole text.
 */
export async function measure({ browser }: Bench): Promise<Measurement[]> {
  execFileSync('npx', ['vite', 'build', '--logLevel', 'error', '--config', 'scripts/bench-page/vite.config.ts'], {
    stdio: 'inherit',
  })
  const folder = join(process.env.BUILD_DIR ?? 'build', 'bench-page')
  const page = await browser.newPage({ baseURL: 'http://bench.localhost' })
  await page.route('**/*', (route, request) => route.fulfill({ path: join(folder, new URL(request.url()).pathname) }))
  const session = await page.context().newCDPSession(page)
  // The processor's time, so that other programs on the computer don't count.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  await page.goto('/index.html')

  async function costOfUpdate(renderer: string, length: number): Promise<number> {
    const grow = (lengths: number[]) => page.evaluate((steps) => window.streaming.grow(steps), lengths)
    await page.evaluate(([name, size]) => window.streaming.open(name, size), [renderer, length] as const)
    let cost = 0
    for (let place = 1; place <= PLACES; place += 1) {
      const start = Math.floor((length / PLACES) * place) - UPDATES * PIECE
      await grow([start - PIECE, start])
      // What came with the leap to this place isn't part of an update.
      await page.waitForTimeout(150)
      const before = await busyTime(session)
      await grow(Array.from({ length: UPDATES }, (_, index) => start + (index + 1) * PIECE))
      cost += (await busyTime(session)) - before
    }
    return cost / PLACES / UPDATES
  }

  for (const renderer of RENDERERS) await costOfUpdate(renderer, 4 * KIB)
  const costs: Record<string, number[]> = {}
  for (const renderer of RENDERERS) {
    costs[renderer] = []
    for (const size of SIZES) costs[renderer]?.push(await costOfUpdate(renderer, size * KIB))
  }
  await page.close()

  const [small = 0, large = 0] = costs.dashboard ?? []
  const measurements: Measurement[] = SIZES.map((size, index) => {
    const others = RENDERERS.slice(1).map((name) => ({ name, cost: costs[name]?.[index] ?? 0 }))
    return {
      name: `One more piece of a ${size} KiB answer`,
      value: costs.dashboard?.[index] ?? 0,
      unit: 'ms',
      limit: Math.min(...others.map(({ cost }) => cost)),
      details: others.map(({ name, cost }) => `${cost.toFixed(2).padStart(8)} ms  ${name}`),
    }
  })
  return [
    ...measurements,
    { name: 'The same at 128 KiB against 16 KiB', value: large / small, unit: 'times', limit: 1.5 },
  ]
}

/** Milliseconds that the page's main thread has worked so far. */
async function busyTime(session: CDPSession): Promise<number> {
  const { metrics } = await session.send('Performance.getMetrics')
  return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000
}
