import { test as base, expect, type Page } from '@playwright/test'
import { dashboardFolder } from '../backend/dashboard-files'
import { LocalBackend } from '../backend/server'
import { type Account, signIn } from './sign-in'

/** Each test has its own backend on a free port, and can make it fail: `backend.faults.fail('agents.list')`. */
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
    const errors = collectErrors(page)
    if (signedInAs) await signIn(page, backend, signedInAs)
    await use(page)
    expect(errors, 'uncaught errors and breaches of the content security policy').toEqual([])
  },
})

/**
 * Waits until the page has processed and rendered everything that the backend has sent. Call it before asserting that
 * something has not changed: `await release()`, `await settled(page)`.
 */
export async function settled(page: Page) {
  await page.evaluate(async () => {
    // Whatever the backend sent before this response has arrived before it.
    await (await fetch('/', { cache: 'no-store' })).text()
    for (const _ of ['processed', 'rendered'])
      await new Promise((done) => requestAnimationFrame(() => setTimeout(() => requestAnimationFrame(done))))
  })
}

/** Collects errors that no test may cause: uncaught exceptions and violations of the content security policy. */
function collectErrors(page: Page): string[] {
  const errors: string[] = []
  page.on('pageerror', (error) => errors.push(String(error.stack ?? error)))
  page.on('console', (message) => {
    if (/Content Security Policy/.test(message.text())) errors.push(message.text())
  })
  return errors
}

export { expect }
