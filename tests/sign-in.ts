import type { Page } from '@playwright/test'
import type { LocalBackend } from '../backend/server'

export type Account = 'owner' | 'admin' | 'operator' | 'viewer'

/** Stores a session in the page's storage. It does so only once, so that tests can sign out. */
export async function signIn(page: Page, backend: LocalBackend, account: Account) {
  await page.addInitScript(
    (stored) => {
      if (sessionStorage.getItem('test:signed-in')) return
      sessionStorage.setItem('test:signed-in', 'yes')
      Object.assign(localStorage, stored)
    },
    storedSession(backend, account),
  )
}

/** What the browser stores for a user who has signed in and selected the first workspace. */
export function storedSession(backend: LocalBackend, account: Account): Record<string, string> {
  const session = backend.accounts.login(`${account}@example.com`, 'demo')
  const state = {
    token: session.access_token,
    refreshToken: session.refresh_token,
    userId: session.user.id,
    senderID: '',
    isPlatformAdmin: session.user.is_platform_admin,
  }
  const { slug } = backend.accounts.first
  return {
    'tavelmir:auth': JSON.stringify({ state, version: 0 }),
    'tavelmir:tenant_id': slug,
    'tavelmir:tenant_hint': slug,
  }
}
