import type { Page } from '@playwright/test'

interface TraceEvent {
  name: string
  ts: number
  tid: number
  dur?: number
  tdur?: number
}

/**
 * How long the longest task of the page's main thread took while `act` went on, in milliseconds of processor time:
 * what a task waits for other programs of a busy machine doesn't count.
 */
export async function longestTask(page: Page, act: () => Promise<unknown>): Promise<number> {
  const browser = await page.context().newCDPSession(page)
  const events: TraceEvent[] = []
  browser.on('Tracing.dataCollected', ({ value }) => events.push(...(value as unknown as TraceEvent[])))
  const categories = 'disabled-by-default-devtools.timeline,blink.user_timing'
  await browser.send('Tracing.start', { transferMode: 'ReportEvents', categories })
  // Tracing itself begins with a long task.
  await page.waitForTimeout(500)
  await page.evaluate(() => performance.mark('watch-begins'))
  await act()
  const complete = new Promise((done) => browser.once('Tracing.tracingComplete', done))
  await browser.send('Tracing.end')
  await complete
  await browser.detach()

  const begin = events.find(({ name }) => name === 'watch-begins')
  if (!begin) throw new Error('The trace is incomplete')
  const tasks = events.filter(({ name, tid, ts }) => name === 'RunTask' && tid === begin.tid && ts > begin.ts)
  return Math.max(0, ...tasks.map(({ tdur = 0 }) => tdur / 1000))
}
