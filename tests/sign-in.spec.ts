import { RequestError } from '../backend/area'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

test.use({ signedInAs: null })

const WELCOME = 'Dashboard'

test('signs in, selects a workspace and signs out', async ({ page, backend }) => {
  await page.goto('/hooks')
  await expect(page).toHaveTitle('Sign in · Tavelmir')
  await expectAccessible(page)

  await page.getByLabel('E-mail address').fill('owner@example.com')
  await page.getByLabel('Password', { exact: true }).fill('wrong')
  await page.getByRole('button', { name: 'Sign in' }).click()
  await expect(page.getByRole('alert')).toContainText('E-mail address or password is wrong')
  await expect(page.getByLabel('E-mail address')).toHaveValue('owner@example.com')

  // The wrong password is selected, so that the right one replaces it.
  await page.keyboard.type('demo')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('heading', { name: 'Choose a workspace' })).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Lotus Coffee' }).click()
  await expect(page.getByRole('heading', { level: 1, name: 'Hooks' })).toBeVisible()
  await expect(page).toHaveTitle('Hooks · Tavelmir')

  await page.getByRole('button', { name: /^Account menu/ }).click()
  await page.getByRole('menuitem', { name: 'Sign out' }).click()
  await expect(page.getByLabel('E-mail address')).toBeVisible()
  await expect.poll(() => backend.faults.requests('POST /v1/user-auth/logout').length).toBe(1)
  expect(await page.evaluate(() => localStorage.getItem('tavelmir:auth'))).toBeNull()
})

test('distinguishes an unreachable backend from a wrong password', async ({ page, backend }) => {
  await page.goto('/')
  await page.getByLabel('E-mail address').fill('viewer@example.com')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await backend.stop()
  await page.getByRole('button', { name: 'Sign in' }).click()
  await expect(page.getByRole('alert')).not.toContainText('wrong')
  await backend.listen()
  await page.getByRole('button', { name: 'Sign in' }).click()
  // A member of a single workspace doesn't have to select one.
  await expect(page.getByRole('heading', { name: WELCOME })).toBeVisible()
})

test('works in a browser that blocks its storage', async ({ page, backend }) => {
  await page.addInitScript(() => {
    const deny = () => {
      throw new DOMException('Access is denied for this document.', 'SecurityError')
    }
    for (const name of ['localStorage', 'sessionStorage']) Object.defineProperty(window, name, { get: deny })
    const rejected = { value: async () => deny() }
    Object.defineProperties(LockManager.prototype, { request: rejected, query: rejected })
  })
  await page.goto('/chat')
  await page.getByLabel('E-mail address').fill('viewer@example.com')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('heading', { level: 1 }).first()).toBeVisible()
  backend.accounts.expireTokens()
  await page.getByRole('navigation').getByRole('link', { name: 'Orders' }).click()
  await expect(page.getByRole('row').nth(1)).toBeVisible()
  await page.getByRole('button', { name: /^Account menu/ }).click()
  await page.getByRole('menuitemradio', { name: 'Tiếng Việt' }).click()
  await expect(page.getByRole('link', { name: 'Đơn hàng', exact: true })).toBeVisible()
})

test('accepts an invitation after signing in, and opens its workspace', async ({ page }) => {
  await page.goto('/accept-invite?token=join-river-books')
  await expect(page.getByText('You have an invitation.')).toBeVisible()
  await page.getByLabel('E-mail address').fill('operator@example.com')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Accept invitation' }).click()
  await expect(page.getByRole('button', { name: /^Account menu/ })).toContainText('River Books')

  await page.goto('/accept-invite?token=join-river-books')
  await page.getByRole('button', { name: 'Accept invitation' }).click()
  await expect(page.getByRole('alert')).toContainText('The invitation could not be accepted')
  await expectAccessible(page)
})

test.describe('in Vietnamese', () => {
  test.use({ locale: 'vi-VN' })

  test('uses the language of the browser until another one is selected', async ({ page }) => {
    await page.goto('/')
    await expect(page.getByRole('button', { name: 'Đăng nhập' })).toBeVisible()
    await expect(page.locator('html')).toHaveAttribute('lang', 'vi')
    await page.getByRole('button', { name: 'English' }).click()
    await expect(page.getByRole('button', { name: 'Sign in' })).toBeVisible()
    await page.reload()
    await expect(page.getByRole('button', { name: 'Sign in' })).toBeVisible()
  })
})

test.describe('with a session', () => {
  test.use({ signedInAs: 'admin' })

  test('shows each step between sign-in and dashboard until it is completed', async ({ page, backend }) => {
    const { faults, accounts } = backend
    await page.addInitScript(() => localStorage.removeItem('tavelmir:tenant_id'))
    const memberships = accounts.members.splice(0)
    const pairing = { status: 'pending_pairing', pairing_code: 'K7M2QX', sender_id: 'device-1' }
    faults.respond('connect', pairing, { times: 1 })
    faults.respond('account.status', { complete: false })

    await page.goto('/overview')
    await expect(page.getByText('K7M2QX')).toBeVisible()
    await expectAccessible(page)

    await expect(page.getByRole('heading', { name: 'No workspace yet' })).toBeVisible({ timeout: 10_000 })
    await expectAccessible(page)
    accounts.members.push(...memberships)
    await page.getByRole('button', { name: 'Check again' }).click()

    await expect(page.getByRole('heading', { name: 'Your account is not complete' })).toBeVisible()
    await expectAccessible(page)
    faults.clear()
    await page.getByRole('button', { name: 'Check again' }).click()
    await expect(page.getByRole('heading', { name: WELCOME })).toBeVisible()
  })
})

test.describe('when the server rejects the connection', () => {
  test.use({ signedInAs: 'owner' })

  test('shows the reason, and offers another workspace or signing out', async ({ page, backend }) => {
    const handleConnect = (params: { tenant_id?: string }, handle: () => unknown) => {
      if (params.tenant_id !== 'lotus-coffee') return handle()
      throw new RequestError('FAILED_PRECONDITION', 'This workspace is suspended until its bill is paid')
    }
    backend.faults.respond('connect', handleConnect)
    await page.goto('/orders')
    const notice = page.getByRole('alert')
    await expect(notice).toContainText('This workspace is suspended until its bill is paid')
    await expectAccessible(page)
    await notice.getByRole('button', { name: 'Choose another workspace' }).click()
    await page.getByRole('button', { name: 'River Books' }).click()
    await expect(page.getByRole('heading', { name: WELCOME })).toBeVisible()

    // The server can also reject the connection during a session.
    backend.faults.fail('connect', { code: 'FORBIDDEN', message: 'Your address is blocked' })
    backend.dropSockets()
    await expect(notice).toContainText('Your address is blocked')
    await notice.getByRole('button', { name: 'Sign out' }).click()
    await expect(page.getByLabel('E-mail address')).toBeVisible()
  })
})
