import { setTimeout as wait } from 'node:timers/promises'
import type { Bench, Measurement } from '../bench'
import { measureLongTask } from '../long-task'

const MEGABYTE = 1024 * 1024
/** The length of a round. The five rounds take a minute. */
const SECONDS = 12

/** Measures the log screen while the backend writes 500 lines per second for a minute. */
export async function measure({ backend, openPage }: Bench): Promise<Measurement[]> {
  const page = await openPage('/logs')
  await page.getByRole('log').waitFor()
  const session = await page.context().newCDPSession(page)
  const usedMemory = async () => {
    await session.send('HeapProfiler.collectGarbage')
    return (await session.send('Runtime.getHeapUsage')).usedSize / MEGABYTE
  }

  let line = 0
  async function write(seconds: number) {
    const start = Date.now()
    for (let step = 1; step <= seconds * 10; step += 1) {
      for (const end = line + 50; line < end; line += 1) {
        const attrs = { agent: 'lotus-care', channel: 'lotus-zalo-oa', line }
        backend.send('log', { timestamp: Date.now(), level: 'info', source: 'gateway', message: 'run started', attrs })
      }
      await wait(Math.max(0, start + step * 100 - Date.now()))
    }
    await page.getByText(`line=${line - 1}`).waitFor()
  }

  await write(2)
  const before = await usedMemory()
  const task = await measureLongTask(page, '500 lines of log a second', () => write(SECONDS))
  const growth = (await usedMemory()) - before
  return [task, { name: 'Memory that a minute of log leaves', value: growth, unit: 'MB', limit: 5 }]
}
