import type { Page } from '@playwright/test'

interface RequestTiming {
  /** A URL, or a method of the gateway. */
  name: string
  startedAt: number
  endedAt: number
}

interface Waterfall {
  /** When the content became visible, in milliseconds since the start of the navigation. */
  contentAt: number
  requests: RequestTiming[]
}

declare global {
  interface Window {
    waterfall: Waterfall
  }
}

/** Opens a path and waits until all texts of `content` are visible. Returns the requests that were finished by then. */
export async function openWithWaterfall(page: Page, path: string, content: string[]): Promise<Waterfall> {
  // The compiled function calls this helper of the compiler, which doesn't exist in the page.
  await page.addInitScript('globalThis.__name = (value) => value')
  await page.addInitScript(watch, content)
  await page.goto(path, { waitUntil: 'commit' })
  await page.waitForFunction(() => window.waterfall?.contentAt)
  const { contentAt, requests } = await page.evaluate(() => window.waterfall)
  return {
    contentAt,
    requests: requests.filter(({ endedAt }) => endedAt < contentAt).sort((one, other) => one.endedAt - other.endedAt),
  }
}

/** The longest chain of requests in which each one started after the response to the previous one. */
export function longestRequestChain(requests: RequestTiming[]): RequestTiming[] {
  const chain: RequestTiming[] = []
  for (const request of requests) if (request.startedAt >= (chain.at(-1)?.endedAt ?? 0)) chain.push(request)
  return chain
}

export function describeRequests(requests: RequestTiming[]): string[] {
  return requests.map(
    ({ name, startedAt, endedAt }) =>
      `${startedAt.toFixed(0).padStart(6)} to ${endedAt.toFixed(0).padStart(5)} ms  ${name.replace(/^https?:\/\/[^/]+/, '')}`,
  )
}

/** Runs in the page. Records when requests start and end, and when the content becomes visible. */
function watch(content: string[]) {
  window.waterfall = { contentAt: 0, requests: [] }
  const { waterfall } = window
  const record = (list: PerformanceObserverEntryList) => {
    for (const { name, startTime, responseEnd } of list.getEntries() as PerformanceResourceTiming[])
      if (responseEnd) waterfall.requests.push({ name, startedAt: startTime, endedAt: responseEnd })
  }
  new PerformanceObserver(record).observe({ type: 'navigation', buffered: true })
  new PerformanceObserver(record).observe({ type: 'resource', buffered: true })

  const Socket = window.WebSocket
  window.WebSocket = class extends Socket {
    #sent = new Map<string, { name: string; startedAt: number }>()
    constructor(url: string | URL) {
      super(url)
      const startedAt = performance.now()
      this.addEventListener('open', () =>
        waterfall.requests.push({ name: 'socket', startedAt, endedAt: performance.now() }),
      )
      this.addEventListener('message', ({ data }) => {
        const request = this.#sent.get(JSON.parse(data).id)
        if (request) waterfall.requests.push({ ...request, endedAt: performance.now() })
      })
    }
    override send(data: string) {
      const { id, method } = JSON.parse(data)
      this.#sent.set(id, { name: method, startedAt: performance.now() })
      super.send(data)
    }
  }

  const isShown = () => {
    if (document.querySelector('#splash:not([data-leaving])')) return false
    const main = document.querySelector('main')
    const has = (text: string | undefined) => content.every((one) => text?.includes(one))
    // biome-ignore lint/performance/useDomNodeTextContent: `textContent` also contains hidden text
    return has(main?.textContent ?? '') && has(main?.innerText)
  }
  const check = () => {
    if (!isShown()) return requestAnimationFrame(check)
    waterfall.contentAt = performance.now()
  }
  check()
}
