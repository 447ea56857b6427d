import type { Page } from '@playwright/test'

interface Answer {
  /** An address, or a method of the gateway. */
  name: string
  askedAt: number
  at: number
}

interface Course {
  /** When the content could be seen, in milliseconds since the address was opened. */
  contentAt: number
  answers: Answer[]
}

declare global {
  interface Window {
    course: Course
  }
}

/** Opens an address and waits for its content: texts that stand on the screen. Tells what it was asked for by then. */
export async function openWatched(page: Page, path: string, content: string[]): Promise<Course> {
  // Stands in the compiled function, and does nothing that is needed here.
  await page.addInitScript('globalThis.__name = (value) => value')
  await page.addInitScript(watch, content)
  await page.goto(path, { waitUntil: 'commit' })
  await page.waitForFunction(() => window.course?.contentAt)
  const { contentAt, answers } = await page.evaluate(() => window.course)
  return { contentAt, answers: answers.filter(({ at }) => at < contentAt).sort((one, other) => one.at - other.at) }
}

/** The longest row of answers of which each was asked for when the one before had come. */
export function answersInRow(answers: Answer[]): Answer[] {
  const row: Answer[] = []
  for (const answer of answers) if (answer.askedAt >= (row.at(-1)?.at ?? 0)) row.push(answer)
  return row
}

export function describeAnswers(answers: Answer[]): string[] {
  return answers.map(
    ({ name, askedAt, at }) =>
      `${askedAt.toFixed(0).padStart(6)} to ${at.toFixed(0).padStart(5)} ms  ${name.replace(/^https?:\/\/[^/]+/, '')}`,
  )
}

/** Notes within the page when what is asked for and arrives, and when the content can be seen. */
function watch(content: string[]) {
  window.course = { contentAt: 0, answers: [] }
  const { course } = window
  const note = (list: PerformanceObserverEntryList) => {
    for (const { name, startTime, responseEnd } of list.getEntries() as PerformanceResourceTiming[])
      if (responseEnd) course.answers.push({ name, askedAt: startTime, at: responseEnd })
  }
  new PerformanceObserver(note).observe({ type: 'navigation', buffered: true })
  new PerformanceObserver(note).observe({ type: 'resource', buffered: true })

  const Socket = window.WebSocket
  window.WebSocket = class extends Socket {
    #asked = new Map<string, { name: string; askedAt: number }>()
    constructor(address: string | URL) {
      super(address)
      const askedAt = performance.now()
      this.addEventListener('open', () => course.answers.push({ name: 'socket', askedAt, at: performance.now() }))
      this.addEventListener('message', ({ data }) => {
        const asked = this.#asked.get(JSON.parse(data).id)
        if (asked) course.answers.push({ ...asked, at: performance.now() })
      })
    }
    override send(data: string) {
      const { id, method } = JSON.parse(data)
      this.#asked.set(id, { name: method, askedAt: performance.now() })
      super.send(data)
    }
  }

  const isShown = () => {
    if (document.querySelector('#splash:not([data-leaving])')) return false
    const main = document.querySelector('main')
    const has = (text: string | undefined) => content.every((one) => text?.includes(one))
    // biome-ignore lint/performance/useDomNodeTextContent: what is hidden has a text too, but isn't seen
    return has(main?.textContent ?? '') && has(main?.innerText)
  }
  const look = () => {
    if (!isShown()) return requestAnimationFrame(look)
    course.contentAt = performance.now()
  }
  look()
}
