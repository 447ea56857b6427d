import type { Page } from '@playwright/test'
import { channels } from '../backend/areas/channels'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

const card = (page: Page, name: string) =>
  page
    .getByRole('main')
    .locator('section')
    .filter({ has: page.getByRole('heading', { name }) })
const dialog = (page: Page) => page.getByRole('dialog')
/** A PNG with a single black pixel. */
const CODE = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAACklEQVR4nGNgAAAAAgABSK+kcQAAAABJRU5ErkJggg=='
const WHOLESALE = 'channel-zalo-wholesale'

test('signs in by QR code after an expired code and a failed start', async ({ page, backend }) => {
  backend.faults.respond('zalo.personal.qr.start', {})
  await page.goto('/zalo-accounts')
  const account = card(page, 'Zalo bán sỉ')
  await expect(account).toContainText('Not signed in to Zalo yet')
  await account.getByRole('button', { name: 'Sign in with QR' }).click()
  await expect(dialog(page).getByText('Generating QR code...')).toBeVisible()
  backend.send('zalo.personal.qr.code', { instance_id: 'another', png_b64: CODE })
  backend.send('zalo.personal.qr.code', { instance_id: WHOLESALE, png_b64: CODE })
  await expect(dialog(page).getByRole('img', { name: 'Zalo QR Code' })).toBeVisible()
  await expectAccessible(page)
  backend.send('zalo.personal.qr.done', { instance_id: WHOLESALE, success: false, error: 'The code has expired' })
  await expect(dialog(page).getByRole('alert')).toContainText('Please generate a new QR code')

  backend.faults.fail('zalo.personal.qr.start')
  await dialog(page).getByRole('button', { name: 'Retry' }).click()
  await expect(dialog(page).getByRole('alert')).toBeVisible()

  // While the sign-in is starting, Escape doesn't close the dialog.
  backend.faults.clear()
  const release = backend.faults.hold('zalo.personal.qr.start')
  await dialog(page).getByRole('button', { name: 'Retry' }).click()
  await page.keyboard.press('Escape')
  await release()
  await expect(dialog(page).getByRole('img', { name: 'Zalo QR Code' })).toBeVisible({ timeout: 10_000 })
  await expect(dialog(page).getByText('Login successful!')).toBeVisible({ timeout: 15_000 })
  await expect(dialog(page)).toBeHidden()
  await expect(account).toContainText('Connected & Stable', { timeout: 10_000 })
})

test('a QR code that is scanned during a disconnection still counts', async ({ page, backend }) => {
  backend.faults.respond('zalo.personal.qr.start', {})
  await page.goto('/zalo-accounts')
  await card(page, 'Zalo bán sỉ').getByRole('button', { name: 'Sign in with QR' }).click()
  const starts = () => backend.faults.requests('zalo.personal.qr.start').length
  await expect.poll(starts).toBe(1)
  backend.send('zalo.personal.qr.code', { instance_id: WHOLESALE, png_b64: CODE })
  await expect(dialog(page).getByRole('img', { name: 'Zalo QR Code' })).toBeVisible()

  // The code hasn't been scanned yet, so the sign-in starts again after the reconnect.
  backend.dropSockets()
  await expect.poll(starts, { timeout: 15_000 }).toBe(2)

  await backend.stop()
  await expect(dialog(page)).toBeHidden()
  const account = backend.stateOf(channels).channels.find(({ instance }) => instance.id === WHOLESALE)?.instance
  Object.assign(account ?? {}, { has_credentials: true, credentials: { cookie: 'zalo-session' } })
  await backend.listen()
  await expect(dialog(page).getByText('Login successful!')).toBeVisible({ timeout: 15_000 })
  await expect(dialog(page)).toBeHidden()
  await expect(card(page, 'Zalo bán sỉ')).toContainText('Connected & Stable', { timeout: 10_000 })
  expect(starts()).toBe(2)
})

test('connects a new account and allows its friends to write', async ({ page, backend }) => {
  await page.goto('/customer-connections')
  await page.getByRole('button', { name: 'Add Customer Channel' }).click()
  await dialog(page)
    .getByRole('button', { name: /^Zalo Personal/ })
    .click()
  await dialog(page).getByLabel('Channel Name').fill('Bán lẻ')
  await dialog(page).getByRole('button', { name: 'Create & Authenticate' }).click()
  await expect(dialog(page)).toContainText('Authenticate — Zalo Personal')
  await page.keyboard.press('Escape')
  await expect(dialog(page)).toContainText('Configure — Zalo Personal', { timeout: 20_000 })
  // A typed id that isn't on the list yet is an unsaved edit.
  await dialog(page).getByLabel('Allowed Users').pressSequentially('88')
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Keep editing' }).click()
  await dialog(page).getByRole('button', { name: 'Remove: 88' }).click()
  await dialog(page).getByPlaceholder('Search contacts...').fill('trần')
  await dialog(page).getByText('Trần Quốc Bảo').click()
  await expect(dialog(page).getByText('Friends (1)')).toBeVisible()
  await expectAccessible(page)
  await dialog(page).getByRole('button', { name: 'Done' }).click()
  await expect(dialog(page)).toBeHidden()
  const created = backend.stateOf(channels).channels.find(({ instance }) => instance.name === 'ban-le')
  expect(created?.instance.config).toMatchObject({
    allow_from: ['8801234567811'],
    dm_policy: 'allowlist',
    max_chat_bubbles: 3,
  })
})

test('finds people, sends a friend request and accepts one', async ({ page, backend }) => {
  await page.goto('/zalo-accounts')
  const account = card(page, 'Hotline 1900 6868')
  const phone = account.getByLabel('Phone number')
  await phone.fill('1')
  await phone.press('Enter')
  await expect(account.getByText('No matching profile was found')).toBeVisible()
  await phone.fill('090 123 4567')
  await phone.press('Enter')
  await account.getByLabel('Invitation message').fill(' Xin chào ')

  // While the account is disconnected, the search result disappears, but the input stays.
  backend.faults.respond('channels.status', { channels: {} })
  await page.getByRole('button', { name: 'Refresh' }).first().click()
  await expect(phone).toBeDisabled()
  await expect(phone).toHaveValue('090 123 4567')
  backend.faults.clear()
  await page.getByRole('button', { name: 'Refresh' }).first().click()
  await expect(phone).toBeEnabled()
  await phone.press('Enter')
  await expect(account.getByLabel('Invitation message')).toHaveValue(' Xin chào ')
  await account.getByRole('button', { name: 'Send friend request' }).click()
  await expect(dialog(page)).toContainText('Send a friend request to Phan Hải Yến?')
  await dialog(page).getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Friend request sent.')).toBeVisible()

  await account.getByRole('button', { name: 'View requests' }).click()
  await expect(account.getByRole('listitem')).toHaveText([/Mai Thanh Trúc/, /Cao Minh Tuấn.*báo giá/])
  await account.getByRole('button', { name: 'Accept', exact: true }).first().click()
  await dialog(page).getByRole('button', { name: 'Confirm' }).click()
  await expect(account.getByRole('listitem')).toHaveText([/Cao Minh Tuấn/])
  backend.faults.respond('zalo.personal.getSentFriendRequest', [])
  await account.getByRole('tab', { name: 'Sent requests' }).click()
  await expect(account.getByText('Could not load sent friend requests')).toBeVisible({ timeout: 10_000 })
  backend.faults.clear()
  await account.getByRole('button', { name: 'Retry' }).click()
  await expect(account.getByText('Phan Hải Yến').last()).toBeVisible()
  await expectAccessible(page)
})

test('adds, sets up and removes an account', async ({ page, backend }) => {
  await page.goto('/zalo-accounts')
  await page.getByRole('button', { name: 'Add account' }).click()
  await dialog(page).getByLabel('Account name').fill('lotus-club')
  await page.keyboard.press('Enter')
  await expect(dialog(page).getByRole('alert')).toContainText('A channel with the name "lotus-club" already exists')
  await dialog(page).getByLabel('Account name').fill('  Giao hàng ')
  await page.keyboard.press('Enter')
  const account = card(page, 'Giao hàng')
  await expect(account).toBeVisible()
  const created = backend.faults.requests('POST /v1/channels/instances').at(-1)
  expect(created?.params).toEqual({
    name: 'Giao hàng',
    display_name: 'Giao hàng',
    channel_type: 'zalo_personal',
    agent_id: '',
    enabled: true,
  })

  await account.getByRole('button', { name: 'Account settings' }).click()
  await dialog(page).getByRole('combobox').click()
  await page.getByRole('option', { name: 'Mai – Tư vấn Zalo' }).click()
  await dialog(page).getByRole('switch', { name: 'AI auto-reply' }).click()
  await dialog(page).getByLabel('New proxy address').fill('http://u:p@proxy.example:8080 ')
  await expectAccessible(page)
  await page.keyboard.press('Enter')
  await expect(dialog(page)).toBeHidden()
  const [saved] = backend.faults.requests('PUT /v1/channels/instances/:id')
  expect(saved?.params).toEqual({
    agent_id: 'agent-zalo',
    purpose: 'customer',
    config: { ai_auto_reply: false },
    credentials: { proxy_url: 'http://u:p@proxy.example:8080' },
  })

  await account.getByRole('button', { name: 'Remove account' }).click()
  await dialog(page).getByRole('textbox').fill('giao hàng')
  const READ = 'GET /v1/channels/instances/:id'
  const reads = backend.faults.requests(READ).length
  await dialog(page).getByRole('button', { name: 'Delete' }).click()
  await expect(account).toBeHidden()
  await expect(dialog(page)).toBeHidden()
  // The closed settings dialog must not refetch the deleted account.
  expect(backend.faults.requests(READ)).toHaveLength(reads)
})
