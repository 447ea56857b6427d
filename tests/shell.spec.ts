import type { Page } from '@playwright/test'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

const heading = (page: Page, name: string | RegExp) => page.getByRole('heading', { level: 1, name })
const accountMenu = (page: Page) => page.getByRole('button', { name: /^Account menu/ })

test('a disconnection hides the screen and keeps the input, also in a dialog', async ({ page, backend }) => {
  await page.goto('/hooks')
  await page.getByRole('searchbox').fill('e-mail')
  await page.getByRole('button', { name: 'Create hook' }).first().click()
  const name = page.getByRole('dialog').getByLabel('Name', { exact: true })
  await name.fill('Night watch')

  await backend.stop()
  await expect(name).toBeHidden()
  await expect(page.getByText('Server Unreachable')).toBeVisible()
  await expectAccessible(page)
  await backend.listen()
  await page.getByRole('button', { name: 'Retry' }).click()

  await expect(name).toHaveValue('Night watch')
  await expect(name).toBeFocused()
  await page.keyboard.type(' 2')
  await expect(name).toHaveValue('Night watch 2')
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(page.getByRole('searchbox')).toHaveValue('e-mail')
})

test('a disconnection keeps the input on a screen whose data belongs to the workspace', async ({ page, backend }) => {
  await page.goto('/wallet')
  await page.getByRole('button', { name: 'Set budget' }).click()
  const amount = page.getByRole('dialog').getByRole('spinbutton')
  await amount.fill('750001')
  await backend.stop()
  await expect(amount).toBeHidden()
  await backend.listen()
  await expect(amount).toHaveValue('750001')
  await expect(amount).toBeFocused()
})

test('a menu that is opened for the first time while offline appears after the reconnect', async ({
  page,
  backend,
}) => {
  await page.goto('/hooks')
  await page.getByRole('searchbox').fill('e-mail')
  await backend.stop()
  await expect(page.getByRole('searchbox')).toBeHidden()
  await accountMenu(page).click()
  await expect(page.getByText('Server Unreachable')).toBeVisible()
  await backend.listen()
  await expect(page.getByRole('menuitem', { name: 'Sign out' })).toBeVisible({ timeout: 20_000 })
  await page.keyboard.press('Escape')
  await expect(page.getByRole('searchbox')).toHaveValue('e-mail', { timeout: 20_000 })
})

test('another workspace shows no data of the previous one', async ({ page, backend }) => {
  await page.goto('/agents')
  await expect(page.getByRole('main')).toContainText('Lotus Club')
  const release = backend.faults.hold('GET /v1/agents')

  await accountMenu(page).click()
  await page.getByRole('menuitemradio', { name: 'River Books' }).click()
  await expect(heading(page, 'Dashboard')).toBeVisible()
  await page.getByRole('navigation').getByRole('link', { name: 'AI Assistants' }).click()
  await expect(heading(page, /./)).toBeVisible()
  await expect(page.getByRole('main')).not.toContainText('Lotus')
  await release()
  await settled(page)
  await expect(page.getByRole('main')).not.toContainText('Lotus')

  await page.reload()
  await expect(accountMenu(page)).toContainText('River Books')
})

test('two tabs can use two workspaces, also after a reload', async ({ page, context }) => {
  await page.goto('/overview')
  await expect(accountMenu(page)).toContainText('Lotus Coffee')
  const other = await context.newPage()
  await other.goto('/overview')
  await accountMenu(other).click()
  await other.getByRole('menuitemradio', { name: 'River Books' }).click()
  await expect(accountMenu(other)).toContainText('River Books')
  await page.reload()
  await expect(accountMenu(page)).toContainText('Lotus Coffee')
  // A new tab opens the workspace that was used last.
  await page.evaluate(() => window.dispatchEvent(new Event('focus')))
  const further = await context.newPage()
  await further.goto('/overview')
  await expect(accountMenu(further)).toContainText('Lotus Coffee')
})

test('changes theme, language and workspace name in the account menu', async ({ page }) => {
  await page.goto('/overview')
  await accountMenu(page).click()
  await expect(page.getByRole('menu')).toContainText('Business · Owner')
  await expectAccessible(page)
  await page.getByRole('menuitemradio', { name: 'Dark' }).click()
  await expect(page.locator('html')).toHaveClass(/dark/)
  await page.getByRole('menuitemradio', { name: 'Tiếng Việt' }).click()
  await expect(page.getByRole('menuitem', { name: 'Đăng xuất' })).toBeVisible()
  await page.getByRole('menuitemradio', { name: 'English' }).click()
  await page.emulateMedia({ forcedColors: 'active' })
  await page.getByRole('menu').press('End')
  await expect(page.getByRole('menuitemradio', { name: 'Dark' })).toHaveCSS('outline-style', 'solid')
  await expect(page.getByRole('menuitemradio', { name: 'Light' })).toHaveCSS('outline-style', 'none')

  await page.getByRole('menuitem', { name: 'Workspace information' }).click()
  await page.getByLabel('Workspace name').fill('Lotus Coffee & Tea')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Workspace information updated')).toBeVisible()
  await expect(accountMenu(page)).toContainText('Lotus Coffee & Tea')
  await page.reload()
  await expect(accountMenu(page)).toContainText('Lotus Coffee & Tea')
  await expect(page.locator('html')).toHaveClass(/dark/)
})

test("keeps the language if the texts of the new one can't be loaded, until another attempt succeeds", async ({
  page,
}) => {
  await page.goto('/overview')
  await accountMenu(page).click()
  await page.route('**/assets/all-texts.vi*', (route) => route.fulfill({ status: 404 }))
  await page.getByRole('menuitemradio', { name: 'Tiếng Việt' }).click()
  await expect(page.getByText("This couldn't be loaded")).toBeVisible()
  await expect(page.getByRole('menuitemradio', { name: 'English' })).toBeChecked()
  await page.unroute('**/assets/all-texts.vi*')
  await page.getByRole('menuitemradio', { name: 'Tiếng Việt' }).click()
  await expect(page.getByRole('menuitem', { name: 'Đăng xuất' })).toBeVisible()
})

test('collapses the sidebar to icons with tooltips, and redirects unknown paths to the overview', async ({ page }) => {
  await page.goto('/packages/left')
  await expect(page).toHaveURL(/\/overview$/)
  await page.getByRole('button', { name: 'Collapse sidebar' }).click()
  const link = page.getByRole('navigation').getByRole('link', { name: 'AI Assistants' })
  await link.hover()
  await expect(page.getByText('AI Assistants', { exact: true }).last()).toBeVisible()
  await expectAccessible(page)
  await page.reload()
  await expect(page.getByRole('button', { name: 'Expand sidebar' })).toBeVisible()
})

test('scrolls the sidebar to the current entry', async ({ page }) => {
  await page.setViewportSize({ width: 1024, height: 500 })
  await page.goto('/overview')
  const entry = page.getByRole('navigation').getByRole('link', { name: 'Usage & Costs' })
  await expect(entry).not.toBeInViewport()
  await page.getByRole('main').getByRole('link', { name: 'Open Usage' }).click()
  await expect(entry).toBeInViewport({ ratio: 1 })
  await page.goBack()
  await expect(page.getByRole('navigation').getByRole('link', { name: 'Dashboard' })).toBeInViewport({ ratio: 1 })
})

test('restores the scroll position of a list after going back and after a disconnection', async ({ page, backend }) => {
  await page.goto('/agents')
  const main = page.getByRole('main')
  const scrollPosition = () => main.evaluate((element) => element.scrollTop)
  await expect(main).toContainText('Lotus Club')
  await main.evaluate((element) => element.scrollTo(0, 300))
  await expect.poll(scrollPosition).toBe(300)
  await page.getByRole('navigation').getByRole('link', { name: 'Hooks' }).click()
  await expect(heading(page, 'Hooks')).toBeVisible()
  expect(await scrollPosition()).toBe(0)
  await expect(main).toBeFocused()
  await page.goBack()
  await expect(main).toContainText('Lotus Club')
  expect(await scrollPosition()).toBe(300)

  await backend.stop()
  await expect(main).toContainText('Reconnecting')
  await backend.listen()
  await expect(main.getByText('Lotus Club', { exact: true })).toBeVisible()
  expect(await scrollPosition()).toBe(300)
})

test('reloads the page when its old code has been replaced by a new release', async ({ page }) => {
  await page.goto('/overview')
  await expect(heading(page, 'Dashboard')).toBeVisible()
  let failures = 0
  await page.route('**/assets/agents-page*', (route) => {
    failures += 1
    return failures > 2 ? route.continue() : route.abort()
  })
  await page.getByRole('main').getByRole('link', { name: 'AI Assistants' }).click()
  await expect(page).toHaveURL(/\/agents$/)
  await expect(heading(page, /AI/)).toBeVisible()
})

for (const [path, button, code] of [
  ['/api-keys', 'Create API Key', '**/assets/api-key-create-dialog*'],
  ['/hooks', 'Create hook', /assets\/hook-form-(?!values)/],
] as const) {
  test(`"${button}" shows an error when its code can't be loaded, and opens after a retry`, async ({ page }) => {
    await page.route(code, (route) => route.abort())
    await page.goto(path)
    await page.getByRole('button', { name: button }).click()
    const dialog = page.getByRole('dialog')
    await expect(dialog.getByText("This couldn't be loaded")).toBeVisible()
    await page.unroute(code)
    const field = dialog.getByLabel('Name', { exact: true })
    // The dialog may also load by itself, because a failed preload is repeated when it opens.
    await dialog.getByRole('button', { name: 'Retry' }).or(field).click()
    await expect(field).toBeVisible()
  })
}

test("text that is inserted into a page can't run as a script", async ({ context }) => {
  // On the test's own page, a violation of the content security policy would fail the test.
  const other = await context.newPage()
  await other.goto('/overview')
  const ran = await other.evaluate(() => {
    const script = document.createElement('script')
    script.textContent = 'window.hasRun = true'
    document.body.append(script)
    document.body.insertAdjacentHTML('beforeend', '<img src="" onerror="window.hasRun = true">')
    return new Promise((resolve) => setTimeout(() => resolve('hasRun' in window), 200))
  })
  expect(ran).toBe(false)
})

test('opens the account menu by keyboard, also while its code is loading', async ({ page }) => {
  await page.goto('/overview')
  await page.route('**/assets/account-menu*', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 300))
    await route.continue()
  })
  await accountMenu(page).focus()
  await page.keyboard.press('Enter')
  await expect(page.getByRole('menu')).toBeVisible()
  await page.keyboard.press('ArrowUp')
  await expect(page.getByRole('menuitem', { name: 'Sign out' })).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(accountMenu(page)).toBeFocused()
})

test.describe('as a viewer', () => {
  test.use({ signedInAs: 'viewer' })

  test('shows no management screens, and redirects from their paths', async ({ page }) => {
    await page.goto('/hooks')
    await expect(page).toHaveURL('/chat')
    await expect(page.getByRole('navigation').getByRole('link', { name: 'AI Assistants' })).toBeVisible()
    await expect(page.getByRole('navigation').getByRole('link', { name: 'Hooks' })).toBeHidden()
    await accountMenu(page).click()
    await page.getByRole('menuitem', { name: 'Workspace information' }).click()
    await expect(page.getByLabel('Workspace name')).toHaveAttribute('readonly')
    await expect(page.getByText('Only workspace owners and administrators')).toBeVisible()
  })
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

  test('opens the sidebar from the bottom bar, and closes it on navigation', async ({ page, backend }) => {
    backend.faults.respond('GET /v1/customer-inbox/conversations', { unread_total: 1200 })
    await page.goto('/overview')
    await expectAccessible(page)
    // On two lines the counter would cover the label below.
    const counter = page
      .getByRole('link', { name: /^Inbox/ })
      .getByText('999+')
      .locator('..')
    expect((await counter.boundingBox())?.height).toBeLessThan(25)
    await page.getByRole('button', { name: 'Menu', exact: true }).tap()
    const sidebar = page.getByRole('dialog')
    await expectAccessible(page)
    await sidebar.getByRole('link', { name: 'Hooks' }).tap()
    await expect(heading(page, 'Hooks')).toBeVisible()
    await expect(sidebar).toBeHidden()
    const sideways = await page.getByRole('main').evaluate((main) => main.scrollWidth - main.clientWidth)
    expect(sideways).toBe(0)

    await page.getByRole('button', { name: 'Menu', exact: true }).tap()
    await expect(sidebar).toBeVisible()
    await page.goBack()
    await expect(heading(page, 'Dashboard')).toBeVisible()
    await expect(sidebar).toBeHidden()
  })

  test("doesn't break words in tables, and shows a button group on one line with its selected option", async ({
    page,
  }) => {
    for (const [path, text] of [
      ['/customers', 'nguyenthimai0@example.com'],
      // The row also has three buttons.
      ['/ai-data/dataset-suppliers', 'Đà Lạt Highland Beans'],
    ] as const) {
      await page.goto(path)
      await expect(page.getByText(text)).toBeVisible()
      expect((await page.getByText(text).boundingBox())?.height).toBeLessThan(30)
    }
    await page.goto('/tts')
    const providers = page.getByRole('group', { name: 'Primary Provider' })
    await expect(providers.getByRole('button', { pressed: true })).toBeInViewport({ ratio: 0.99 })
    expect((await providers.boundingBox())?.height).toBeLessThan(50)
  })

  test('rotating the phone with the sidebar open leaves a usable page', async ({ page }) => {
    await page.goto('/overview')
    await page.getByRole('button', { name: 'Menu', exact: true }).tap()
    await expect(page.getByRole('dialog')).toBeVisible()
    await page.setViewportSize({ width: 844, height: 390 })
    await page.getByRole('navigation').getByRole('link', { name: 'Hooks' }).tap()
    await expect(heading(page, 'Hooks')).toBeVisible()
  })
})

test("pinned bars don't cover the focused element, and aren't pinned in a low window", async ({ page, backend }) => {
  await page.goto('/agents/agent-care')
  await page.getByRole('textbox', { name: 'Display Name' }).fill('Linh')
  backend.faults.fail('PUT /v1/agents/:id', {}, { times: 1 })
  await page.getByRole('button', { name: 'Save Changes' }).click()
  await expect(page.getByText("Couldn't be saved.")).toBeVisible()
  await expect(page.getByText('Not saved yet: Display Name')).toBeVisible()

  const covered = () =>
    page.evaluate(() => {
      const focused = document.activeElement
      const box = focused?.getBoundingClientRect()
      if (!focused || !box || focused.closest('[data-pinned]') || !focused.closest('main')) return ''
      const bars = [...document.querySelectorAll('[data-pinned]')].map((bar) => bar.getBoundingClientRect())
      const isCovered = bars.some((bar) => bar.top < box.bottom - 1 && bar.bottom > box.top + 1)
      return isCovered ? focused.outerHTML.slice(0, 120) : ''
    })
  for (const key of ['Tab', 'Shift+Tab']) {
    for (let step = 0; step < 22; step += 1) {
      await page.keyboard.press(key)
      expect(await covered()).toBe('')
    }
  }

  // Like a window of 1360 × 860 at a zoom of 200%.
  await page.setViewportSize({ width: 680, height: 430 })
  const positions = await page
    .locator('[data-pinned], [data-pinned] > div')
    .evaluateAll((bars) => bars.map((bar) => getComputedStyle(bar).position))
  expect(positions).not.toContain('sticky')
  await expect(page.getByRole('button', { name: 'Menu', exact: true })).toHaveCount(1)
})

test("a toast doesn't cover the title or the search field", async ({ page }) => {
  for (const width of [1360, 390]) {
    await page.setViewportSize({ width, height: 844 })
    await page.goto('/hooks')
    await page.getByRole('switch').first().click()
    const toast = await page.locator('[data-variant=success]').boundingBox()
    const title = await heading(page, 'Hooks').boundingBox()
    const search = await page.getByRole('searchbox').boundingBox()
    for (const other of [title, search]) {
      if (!toast || !other) throw new Error('it is not on screen')
      const isApart = toast.y + toast.height <= other.y || toast.x >= other.x + other.width
      expect(isApart, `at ${width} px`).toBe(true)
    }
  }
})
