import type { Page } from '@playwright/test'
import type { LocalBackend } from '../backend/server'

export type Account = 'owner' | 'admin' | 'operator' | 'viewer'

/** Puts a session into the page's storage, once: a later sign-out stays. */
export async function signIn(page: Page, backend: LocalBackend, account: Account) {
  const session = backend.accounts.login(`${account}@example.com`, 'demo')
  const stored = {
    token: session.access_token,
    refreshToken: session.refresh_token,
    userId: session.user.id,
    senderID: '',
    isPlatformAdmin: session.user.is_platform_admin,
  }
  await page.addInitScript(
    ([auth, tenant]) => {
      if (sessionStorage.getItem('test:signed-in')) return
      sessionStorage.setItem('test:signed-in', 'yes')
      localStorage.setItem('tavelmir:auth', auth as string)
      localStorage.setItem('tavelmir:tenant_id', tenant as string)
      localStorage.setItem('tavelmir:tenant_hint', tenant as string)
    },
    [JSON.stringify({ state: stored, version: 0 }), backend.accounts.first.slug],
  )
}
