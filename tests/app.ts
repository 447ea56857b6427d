import { test as base, expect } from '@playwright/test'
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
    if (signedInAs) await signIn(page, backend, signedInAs)
    await use(page)
  },
})

export { expect }
