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
/** The number of positions in an answer that are measured, and of updates at each. */
const POSITIONS = 16
const UPDATES = 8
/** The length of an update, in characters. */
const UPDATE_LENGTH = 24

/**
 * Measures how long the main thread works on one more update of a streamed answer, from parsing to painting. The same
 * answers are rendered by our renderer and by two other libraries, and measured at positions that are spread evenly
 * over the text.
 */
export async function measure({ browser }: Bench): Promise<Measurement[]> {
  execFileSync('npx', ['vite', 'build', '--logLevel', 'error', '--config', 'scripts/bench-page/vite.config.ts'], {
    stdio: 'inherit',
  })
  const folder = join(process.env.BUILD_DIR ?? 'build', 'bench-page')
  const page = await browser.newPage({ baseURL: 'http://bench.localhost' })
  await page.route('**/*', (route, request) => route.fulfill({ path: join(folder, new URL(request.url()).pathname) }))
  const session = await page.context().newCDPSession(page)
  // CPU time, so that other programs on the computer don't count.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  await page.goto('/index.html')

  async function costOfUpdate(renderer: string, length: number): Promise<number> {
    const grow = (lengths: number[]) => page.evaluate((steps) => window.streaming.grow(steps), lengths)
    await page.evaluate(([name, size]) => window.streaming.open(name, size), [renderer, length] as const)
    let cost = 0
    for (let position = 1; position <= POSITIONS; position += 1) {
      const start = Math.floor((length / POSITIONS) * position) - UPDATES * UPDATE_LENGTH
      await grow([start - UPDATE_LENGTH, start])
      // Waits until the jump to this position is finished, because it isn't part of an update.
      await page.waitForTimeout(150)
      const before = await busyTime(session)
      await grow(Array.from({ length: UPDATES }, (_, index) => start + (index + 1) * UPDATE_LENGTH))
      cost += (await busyTime(session)) - before
    }
    return cost / POSITIONS / UPDATES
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
      name: `One more update of a ${size} KiB answer`,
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

/** The CPU time of the main thread so far, in milliseconds. */
async function busyTime(session: CDPSession): Promise<number> {
  const { metrics } = await session.send('Performance.getMetrics')
  return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000
}
