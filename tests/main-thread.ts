import type { Page } from '@playwright/test'

interface TraceEvent {
  name: string
  ts: number
  tid: number
  dur?: number
  tdur?: number
  args?: { data?: { type?: string } }
}

/**
 * How long the longest task of the page's main thread took while `act` went on, in milliseconds of processor time:
 * what a task waits for other programs of a busy machine doesn't count.
 */
export async function longestTask(page: Page, act: () => Promise<unknown>): Promise<number> {
  const { tasks } = await watch(page, act)
  return longest(tasks)
}

/**
 * How long a press within `act` stays unanswered, in the same time: until the picture that follows it is drawn, or for
 * as long as a later task takes, which draws what had to be loaded. The loading itself doesn't count.
 */
export async function longestWait(page: Page, act: () => Promise<unknown>): Promise<number> {
  const { tasks, events } = await watch(page, act)
  const holds = (task: TraceEvent, event: TraceEvent | undefined) =>
    !!event && task.ts <= event.ts && event.ts < task.ts + (task.dur ?? 0)
  const handled = events.filter(
    ({ name, args }) => name === 'EventDispatch' && /^(pointer(down|up)|click)$/.test(args?.data?.type ?? ''),
  )
  const release = handled.at(-1)?.ts ?? Number.POSITIVE_INFINITY
  const picture = events.find(({ name, ts }) => name === 'Commit' && ts > release)
  if (!picture) throw new Error('No press was answered')
  const first = tasks.findIndex((task) => holds(task, handled[0]))
  const last = tasks.findIndex((task) => holds(task, picture))
  const answer = tasks.slice(first, last + 1).reduce((sum, { tdur = 0 }) => sum + tdur / 1000, 0)
  return Math.max(answer, longest(tasks.slice(last + 1)))
}

function longest(tasks: TraceEvent[]): number {
  return Math.max(0, ...tasks.map(({ tdur = 0 }) => tdur / 1000))
}

/** What the main thread did while `act` went on, in its order. */
async function watch(page: Page, act: () => Promise<unknown>) {
  const browser = await page.context().newCDPSession(page)
  const events: TraceEvent[] = []
  browser.on('Tracing.dataCollected', ({ value }) => events.push(...(value as unknown as TraceEvent[])))
  const categories = 'disabled-by-default-devtools.timeline,devtools.timeline,blink.user_timing'
  await browser.send('Tracing.start', { transferMode: 'ReportEvents', categories })
  // Tracing itself begins with a long task.
  await page.waitForTimeout(500)
  await page.evaluate(() => performance.mark('watch-begins'))
  try {
    await act()
  } finally {
    const complete = new Promise((done) => browser.once('Tracing.tracingComplete', done))
    await browser.send('Tracing.end')
    await complete
    await browser.detach()
  }

  const begin = events.find(({ name }) => name === 'watch-begins')
  if (!begin) throw new Error('The trace is incomplete')
  const since = events.filter(({ tid, ts }) => tid === begin.tid && ts > begin.ts).sort((a, b) => a.ts - b.ts)
  return { events: since, tasks: since.filter(({ name }) => name === 'RunTask') }
}
