import { test as base, expect, type Page } from '@playwright/test'
import { dashboardFolder } from '../backend/dashboard-files'
import { LocalBackend } from '../backend/server'
import { type Account, signIn } from './sign-in'

/** Every test has a backend of its own, on a free port, which it may steer: `backend.steering.fail('agents.list')`. */
export const test = base.extend<{ backend: LocalBackend; signedInAs: Account | null }>({
  signedInAs: ['owner', { option: true }],
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads the needed fixtures from this pattern
  backend: async ({}, use) => {
    const backend = await LocalBackend.start({ dashboard: dashboardFolder })
    await use(backend)
    await backend.stop()
  },
  baseURL: async ({ backend }, use) => use(backend.url),
  page: async ({ page, backend, signedInAs }, use) => {
    const faults = watchFaults(page)
    if (signedInAs) await signIn(page, backend, signedInAs)
    await use(page)
    expect(faults, 'uncaught errors and breaches of the content security policy').toEqual([])
  },
})

/**
 * Waits until the page has taken in and drawn all that the backend has sent it, so that a test can tell what must not
 * change: `await release()`, `await settled(page)`, and look.
 */
export async function settled(page: Page) {
  await page.evaluate(async () => {
    // What was sent before this answer has come before it.
    await (await fetch('/', { cache: 'no-store' })).text()
    for (const _ of ['taken in', 'drawn'])
      await new Promise((done) => requestAnimationFrame(() => setTimeout(() => requestAnimationFrame(done))))
  })
}

/** What no screen may cause, whatever else a test looks at. */
function watchFaults(page: Page): string[] {
  const faults: string[] = []
  page.on('pageerror', (error) => faults.push(String(error.stack ?? error)))
  page.on('console', (message) => {
    if (/Content Security Policy/.test(message.text())) faults.push(message.text())
  })
  return faults
}

export { expect }
