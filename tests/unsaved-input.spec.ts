import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { channelPath, productPath } from '../app/renderer/foundation/routes'
import type { Role } from '../backend/area'
import type { LocalBackend } from '../backend/server'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'
import { CARE } from './conversation'
import { FORMS, formNamed } from './forms'
import { expectText, hasLeaveWarning, openAndFill, saveButton } from './forms/form'

const PHOTO = { name: 'cup.jpg', mimeType: 'image/jpeg', buffer: readFileSync('backend/samples/media/latte.jpg') }

const TYPED = '17'

/** Requests that always succeed. Without them, no screen opens or no payments are offered. */
const NEVER_FAILING = ['connect', 'account.status', 'tenants.mine', 'GET /v1/billing/config']

for (const [name, form] of Object.entries(FORMS).filter(([, { field }]) => field)) {
  test(`keeps the input through ten minutes offline: ${name}`, async ({ page, backend }) => {
    await page.clock.install()
    const field = await openAndFill(page, form, TYPED)
    await expect.poll(() => hasLeaveWarning(page)).toBe(!form.hasNoLeaveWarning)
    await backend.stop()
    // The screen is only hidden after several seconds offline.
    await page.clock.fastForward('00:04')
    await expect(page.getByText('Connection lost. Reconnecting…')).toBeVisible()
    // Longer than the cache keeps unused queries.
    await page.clock.fastForward('10:00')
    // The connection is back, but the data can't be loaded.
    for (const { name } of backend.faults.requests()) if (!NEVER_FAILING.includes(name)) backend.faults.fail(name)
    await backend.listen()
    await page.evaluate(() => window.dispatchEvent(new Event('online')))
    await expect(field).toBeVisible()
    await expectText(field, TYPED)
  })
}

for (const [name, form] of Object.entries(FORMS).filter(([, { isClearedBySave }]) => isClearedBySave)) {
  test(`keeps what is typed during a save that clears the field: ${name}`, async ({ page, backend }) => {
    const { request = '' } = form
    const field = await openAndFill(page, form, TYPED)
    const release = backend.faults.hold(request)
    const button = saveButton(page, form)
    await button.click()
    await field.fill('18')
    await release()
    await expect(button).not.toHaveAttribute('aria-busy', 'true')
    await expect(field).toHaveValue('18')
    expect(backend.faults.requests(request)).toHaveLength(1)
  })
}

/**
 * Input and uploads that survive a change of screens, but not of the session: how to start them, and the title of the
 * warning.
 */
const UNFINISHED: Record<string, { begin: (page: Page, backend: LocalBackend) => Promise<unknown>; question: string }> =
  {
    'a message in the chat': {
      begin: (page) => openAndFill(page, formNamed('message in the chat'), TYPED),
      question: 'Leave without sending?',
    },
    'a reply to a customer': {
      begin: (page) => openAndFill(page, formNamed('reply to a customer'), TYPED),
      question: 'Leave without sending?',
    },
    'the file of a sent message': {
      async begin(page, backend) {
        backend.faults.hold('POST /v1/media/upload')
        await page.goto(CARE)
        await page.locator('input[type=file]').last().setInputFiles(PHOTO)
        await page.getByRole('button', { name: 'Send message', exact: true }).click()
      },
      question: 'Leave before it has arrived?',
    },
    'the photos of a product': {
      async begin(page, backend) {
        backend.faults.hold('POST /v1/product-catalog/media/uploads')
        await page.goto('/product-catalog/cf-dua')
        await page.getByRole('tab', { name: 'Media' }).click()
        await page.getByLabel('Upload images').setInputFiles(PHOTO)
        await page.keyboard.press('Escape')
      },
      question: 'Leave before it has arrived?',
    },
    'the variants of a product': {
      async begin(page, backend) {
        await page.goto('/product-catalog/cf-dua')
        await page.getByRole('button', { name: 'Add new option' }).click()
        await page.getByLabel('Option name *').fill('Size')
        await page.getByLabel('Values *').pressSequentially('S,M,')
        await page.getByRole('button', { name: 'Add', exact: true }).click()
        backend.faults.hold('POST /v1/product-catalog/products/:id/variants')
        await page.getByRole('button', { name: /^Generate all/ }).click()
        await page.keyboard.press('Escape')
      },
      question: 'Leave before it has arrived?',
    },
  }

for (const [name, { begin, question }] of Object.entries(UNFINISHED)) {
  test(`asks before leaving the session would lose ${name}`, async ({ page, backend }) => {
    await begin(page, backend)
    const menu = page.getByRole('button', { name: /^Account menu/ })
    const warning = page.getByRole('dialog', { name: question })
    await page.getByRole('navigation').getByRole('link', { name: 'Hooks' }).click()
    await expect(page.getByRole('heading', { level: 1, name: 'Hooks' })).toBeVisible()
    await expect.poll(() => hasLeaveWarning(page)).toBe(true)

    await menu.click()
    await page.getByRole('menuitem', { name: 'Sign out' }).click()
    await warning.getByRole('button', { name: /^(Keep editing|Stay here)$/ }).click()
    await expect(warning).toBeHidden()
    await menu.click()
    await page.getByRole('menuitemradio', { name: 'River Books' }).click()
    await warning.getByRole('button', { name: /leave/i }).click()
    await expect(menu).toContainText('River Books')
    await expect(page.getByRole('heading', { level: 1, name: 'Dashboard' })).toBeVisible()
  })
}

test('notifies users whose role was lowered before they have to leave an open form', async ({ page, backend }) => {
  const field = await openAndFill(page, formNamed('new hook'), TYPED)
  const lower = (role: Role) => {
    Object.assign(backend.accounts.members[0] ?? {}, { role })
    backend.dropSockets()
  }
  lower('operator')
  const notice = page.getByRole('dialog', { name: 'You are no longer an administrator here' })
  await notice.getByRole('button', { name: 'Stay and copy' }).click()
  await expect(notice).toBeHidden()
  await expectText(field, TYPED)
  await expect(page.getByText('You are now: Operator')).toBeVisible()
  lower('viewer')
  await notice.getByRole('button', { name: 'Go on to the chat' }).click()
  await expect(page).toHaveURL('/chat')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

for (const account of ['owner', 'admin'] as const) {
  const finding = account === 'owner' ? 'finds' : "doesn't find"
  test(`when the server ends the owner's session, the ${account} ${finding} the input after signing in`, async ({
    page,
    backend,
  }) => {
    const field = await openAndFill(page, formNamed('new hook'), TYPED)
    backend.accounts.expireTokens()
    // The server responds like this after the password was changed elsewhere.
    backend.faults.fail('POST /v1/user-auth/refresh', { code: 'UNAUTHORIZED' })
    backend.dropSockets()
    await expect(page.getByText('You have been signed out')).toBeVisible()
    await expect(field).toBeHidden()
    await expectAccessible(page)
    await page.getByLabel('E-mail address').fill(`${account}@example.com`)
    await page.getByLabel('Password', { exact: true }).fill('demo')
    await page.keyboard.press('Enter')
    if (account === 'owner') await expectText(field, TYPED)
    else await expect(page.getByRole('heading', { level: 1, name: 'Hooks' })).toBeVisible()
    await expect(field).toBeVisible({ visible: account === 'owner' })
  })
}

test('signing out in one tab keeps the input of another one until the next sign-in', async ({
  page,
  context,
  backend,
}) => {
  const field = await openAndFill(page, formNamed('new hook'), TYPED)
  const other = await context.newPage()
  await other.goto('/overview')
  await other.getByRole('button', { name: /^Account menu/ }).click()
  await other.getByRole('menuitem', { name: 'Sign out' }).click()
  await expect(page.getByText('You have been signed out')).toBeVisible()
  await expect(field).toBeHidden()
  await page.getByLabel('E-mail address').fill('owner@example.com')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await page.keyboard.press('Enter')
  await expectText(field, TYPED)
  await expect(field).toBeVisible()
  expect(backend.faults.requests('POST /v1/user-auth/logout')).toHaveLength(1)
})

test('keeps a half-typed tag through a disconnection, so that the user can complete it', async ({ page, backend }) => {
  await page.clock.install()
  await page.goto(productPath('cf-dua'))
  await page.getByRole('tab', { name: 'Information' }).click()
  await page.getByRole('button', { name: 'Edit information' }).click()
  const tags = page.getByLabel('Product tags')
  await tags.pressSequentially('cof')
  await backend.stop()
  await page.clock.fastForward('00:04')
  await expect(tags).toBeHidden()
  await backend.listen()
  await page.clock.fastForward('00:40')
  await expect(tags).toBeFocused()
  await page.keyboard.type('fee')
  await expect(tags).toHaveValue('coffee')
})

test('the first click on "Save" also saves an entry that was typed but not added', async ({ page, backend }) => {
  const sent = (call: string) => backend.faults.requests(call).map(({ params }) => params)
  const save = (name: string) => page.getByRole('button', { name }).click()

  await page.goto(productPath('cf-dua'))
  await page.getByRole('tab', { name: 'Information' }).click()
  await page.getByRole('button', { name: 'Edit information' }).click()
  await page.getByLabel('Product tags').pressSequentially('new')
  await save('Save changes')
  await expect
    .poll(() => sent('PATCH /v1/product-catalog/products/:id'))
    .toMatchObject([{ retail_details: { tags: ['bestseller', 'new'] } }])

  await page.goto(channelPath('channel-lotus-club'))
  await page.getByRole('tab', { name: 'Groups' }).click()
  await page.getByPlaceholder('Chat ID').fill('-200')
  await page.keyboard.press('Tab')
  await expect(page.getByRole('button', { name: 'Add Group' })).toBeFocused()
  await save('Save Groups')
  await expect(page.getByText('Group: -200')).toBeVisible()
  await page.getByLabel('Skills Filter').pressSequentially('returns,')
  await page.getByLabel('Tool Allowlist').pressSequentially('my_tool')
  await page.keyboard.press('Enter')
  await save('Save Groups')
  const groups = [{}, { skills: ['returns'], tools: ['my_tool'] }].map((group) => ({
    config: { groups: { '-200': group } },
  }))
  await expect.poll(() => sent('PUT /v1/channels/instances/:id')).toEqual(groups)
})
