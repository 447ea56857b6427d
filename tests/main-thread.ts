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
 * Returns the duration of the longest task on the page's main thread during `act`, in milliseconds of CPU time. Time
 * in which a busy machine runs other programs doesn't count.
 */
export async function longestTask(page: Page, act: () => Promise<unknown>): Promise<number> {
  const { tasks } = await recordTrace(page, act)
  return longest(tasks)
}

/**
 * Returns how long the page takes to respond to a click within `act`, in milliseconds of CPU time: until the next
 * frame, or the duration of a longer task after it, which renders content that had to be loaded. The loading itself
 * doesn't count.
 */
export async function longestResponse(page: Page, act: () => Promise<unknown>): Promise<number> {
  const { tasks, events } = await recordTrace(page, act)
  const includes = (task: TraceEvent, event: TraceEvent | undefined) =>
    !!event && task.ts <= event.ts && event.ts < task.ts + (task.dur ?? 0)
  const presses = events.filter(
    ({ name, args }) => name === 'EventDispatch' && /^(pointer(down|up)|click)$/.test(args?.data?.type ?? ''),
  )
  const release = presses.at(-1)?.ts ?? Number.POSITIVE_INFINITY
  const frame = events.find(({ name, ts }) => name === 'Commit' && ts > release)
  if (!frame) throw new Error('No press was answered')
  const first = tasks.findIndex((task) => includes(task, presses[0]))
  const last = tasks.findIndex((task) => includes(task, frame))
  const response = tasks.slice(first, last + 1).reduce((sum, { tdur = 0 }) => sum + tdur / 1000, 0)
  return Math.max(response, longest(tasks.slice(last + 1)))
}

function longest(tasks: TraceEvent[]): number {
  return Math.max(0, ...tasks.map(({ tdur = 0 }) => tdur / 1000))
}

/** Records the trace events of the main thread during `act`, sorted by time. */
async function recordTrace(page: Page, act: () => Promise<unknown>) {
  const browser = await page.context().newCDPSession(page)
  const events: TraceEvent[] = []
  browser.on('Tracing.dataCollected', ({ value }) => events.push(...(value as unknown as TraceEvent[])))
  const categories = 'disabled-by-default-devtools.timeline,devtools.timeline,blink.user_timing'
  await browser.send('Tracing.start', { transferMode: 'ReportEvents', categories })
  // Starting the trace causes a long task itself.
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
