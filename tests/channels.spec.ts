import type { Page } from '@playwright/test'
import { channels } from '../backend/areas/channels'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

const row = (page: Page, text: string) => page.getByRole('main').getByRole('listitem').filter({ hasText: text })
const dialog = (page: Page) => page.getByRole('dialog')

test('connects a Telegram bot', async ({ page, backend }) => {
  await page.goto('/channels')
  await page.getByRole('button', { name: 'Add Internal Channel' }).click()
  await dialog(page)
    .getByRole('button', { name: /^Telegram/ })
    .click()
  const form = dialog(page)
  await form.getByLabel('Channel Name').fill('Trực đêm')
  await expect(form.getByText('slug: truc-dem')).toBeVisible()
  await form.getByRole('button', { name: 'Create' }).click()
  await expect(form.getByText('Required: Bot Token')).toBeVisible()
  expect(backend.faults.requests('POST /v1/channels/instances')).toHaveLength(0)

  // A rejected request keeps the entered values.
  await form.getByLabel('Bot Token').fill('628810:night')
  await form.getByRole('button', { name: 'Custom Identifier' }).click()
  await form.getByLabel('Slug').fill('lotus-club')
  await form.getByRole('button', { name: 'Create' }).click()
  await expect(form.getByText('A channel with the name "lotus-club" already exists')).toBeVisible()
  await form.getByLabel('Slug').fill('Night Watch')
  await form.getByLabel('Slug').blur()
  await expect(form.getByLabel('Slug')).toHaveValue('night-watch')
  await expectAccessible(page)
  await form.getByRole('button', { name: 'Create' }).click()
  await expect(page.getByText('night-watch has been added')).toBeVisible()
  await expect(form).toBeHidden()

  // The list shows the new channel, which takes some seconds to connect.
  await page.getByRole('button', { name: 'Telegram (3)' }).click()
  const created = row(page, 'Trực đêm')
  await expect(created).toContainText('Connected & Stable', { timeout: 10_000 })
  const sent = backend.faults.requests('POST /v1/channels/instances').at(-1)?.params
  expect(sent).toMatchObject({ name: 'night-watch', purpose: 'internal', credentials: { token: '628810:night' } })
})

test('lists channels with problems first, and filters by type', async ({ page, backend }) => {
  const release = backend.faults.hold('channels.status')
  await page.goto('/channels')
  const rows = page.getByRole('main').getByRole('listitem')
  const types = page.getByRole('button', { name: /^[\w ]+ \(\d+\)$/ })
  await expect(page.getByText('25 items')).toBeVisible()
  const before = await types.allTextContents()
  expect(before.length).toBeGreaterThan(3)
  await release()
  await expect(rows.first()).toContainText('The platform cannot be reached')
  // If the types changed their order now, a click could hit the wrong one.
  expect(await types.allTextContents()).toEqual(before)
  await page.getByRole('button', { name: 'Discord (2)' }).click()
  await expect(rows).toHaveCount(2)
  await expect(page.getByText('2 items')).toBeVisible()
})

test('a name without Latin letters leaves the slug to the user', async ({ page }) => {
  await page.goto('/channels')
  await page.getByRole('button', { name: 'Add Internal Channel' }).click()
  await dialog(page)
    .getByRole('button', { name: /^Telegram/ })
    .click()
  await dialog(page).getByLabel('Channel Name').fill('喫茶店')
  await dialog(page).getByRole('button', { name: 'Create' }).click()
  const key = dialog(page).getByLabel('Slug')
  await key.pressSequentially('kissaten')
  await expect(key).toHaveValue('kissaten')
  await key.blur()
  await expect(key).toHaveValue('kissaten')
})

test('assigns a new channel to the first agent, even if the agents load later', async ({ page, backend }) => {
  const release = backend.faults.hold('GET /v1/agents')
  const club = backend.stateOf(channels).channels.find(({ instance }) => instance.id === 'channel-lotus-club')
  Object.assign(club?.instance ?? {}, { agent_id: '' })
  await page.goto('/channels')
  // Without this placeholder the rows below would move when the agents arrive.
  await expect(row(page, 'Lotus Club').getByRole('combobox', { name: 'Manager: No manager' })).toBeVisible()
  await page.getByRole('button', { name: 'Add Internal Channel' }).click()
  await dialog(page)
    .getByRole('button', { name: /^Telegram/ })
    .click()
  const agent = dialog(page).getByRole('combobox', { name: 'Agent' })
  await expect(agent).toHaveText('Select agent')
  await release()
  await expect(agent).not.toHaveText('Select agent')
  // Nothing was entered, so closing needs no confirmation.
  await page.keyboard.press('Escape')
  await expect(dialog(page)).toBeHidden()
})

test('connects a Facebook page once Meta has confirmed it', async ({ page, backend }) => {
  await page.goto('/customer-connections')
  await page.getByRole('button', { name: 'Add Customer Channel' }).click()
  await dialog(page)
    .getByRole('button', { name: /^Facebook/ })
    .click()
  const form = dialog(page)
  await expect(form.getByRole('button', { name: 'Create' })).toBeDisabled()
  await form.getByRole('textbox', { name: 'Page ID' }).fill('77')
  await form.getByRole('textbox', { name: 'App Secret' }).fill('secret')
  await form.getByRole('textbox', { name: 'Page Access Token' }).fill('taken')
  await form.getByRole('button', { name: 'Verify Connection' }).click()
  await expect(form.getByRole('alert')).toContainText('This page is connected already (Connected to: River Books)')
  const error = { code: 'INTERNAL', message: 'Meta says: page 77 not found' }
  backend.faults.fail('POST /v1/channels/instances/validate/facebook', error, { times: 1 })
  await form.getByRole('button', { name: 'Verify Connection' }).click()
  await expect(form.getByRole('alert')).toContainText(error.message)

  // The response about a token that has been changed since then must be ignored.
  const release = backend.faults.hold('POST /v1/channels/instances/validate/facebook')
  await form.getByRole('textbox', { name: 'Page Access Token' }).fill('good')
  await form.getByRole('button', { name: 'Verify Connection' }).click()
  await form.getByRole('textbox', { name: 'Page Access Token' }).fill('better')
  await release()
  await settled(page)
  await expect(form.getByText('Connection Verified!')).toBeHidden()
  await expect(form.getByLabel('Channel Name')).toHaveValue('')
  await form.getByRole('button', { name: 'Verify Connection' }).click()
  await expect(form.getByText('Connection Verified!')).toBeVisible()
  await expect(form.getByLabel('Channel Name')).toHaveValue('Lotus Coffee 77')
  await form.getByRole('button', { name: 'Create' }).click()

  // The page of the new channel shows the values to enter at Meta.
  await expect(page).toHaveURL(/customer-connections\/.+\?tab=credentials$/)
  await expect(page.getByLabel('Webhook callback URL')).toHaveValue(/\/channels\/facebook\/webhook$/)
  await expect(page.getByLabel('Verify Token')).toHaveValue(/^[\da-f]{32}$/)
})

test('shows the keys of an API channel once, and sends only the hash', async ({ page, backend }) => {
  await page.goto('/hooks')
  await page.getByRole('link', { name: 'Customer Connections' }).click()
  await page.getByRole('button', { name: 'Add Customer Channel' }).click()
  await dialog(page)
    .getByRole('button', { name: /^API Chat/ })
    .click()
  const form = dialog(page)
  await form.getByLabel('Channel Name').fill('Till')
  await form.getByLabel('Webhook URL').fill('https://till.example/replies')
  await form.getByRole('button', { name: 'Copy webhook signing secret' }).click()
  await form.getByRole('button', { name: 'Create' }).click()
  await expect(dialog(page)).toContainText('API Chat channel created')
  await expect(dialog(page).getByText('Copy the inbound API URL and credentials below now')).toBeInViewport({
    ratio: 1,
  })
  const key = await dialog(page).getByLabel('Inbound API Key').inputValue()
  expect(key).toMatch(/^ak_[\da-f]{64}$/)
  await expectAccessible(page)
  expect(JSON.stringify(backend.faults.requests())).not.toContain(key)
  // Neither Escape nor a click outside closes the dialog.
  await page.keyboard.press('Escape')
  await page.mouse.click(5, 400)
  await expect(dialog(page).getByLabel('Inbound API Key')).toHaveValue(key)
  await page.goBack()
  await expect(page.getByRole('heading', { name: 'Close without copying?' })).toBeVisible()
  await page.getByRole('button', { name: 'Go back' }).click()
  await expect(dialog(page).getByLabel('Inbound API Key')).toHaveValue(key)
  // This button is where "Create" was. An accidental second click must not close the dialog.
  await dialog(page).getByRole('button', { name: 'Done & open channel' }).click()
  await page.getByRole('button', { name: 'Go back' }).click()
  // Copying by hand only counts if the whole key is selected.
  const field = dialog(page).getByLabel('Inbound API Key')
  await field.press('End')
  await field.press('Shift+ArrowLeft')
  await field.press('ControlOrMeta+c')
  await dialog(page).getByRole('button', { name: 'Done & open channel' }).click()
  await page.getByRole('button', { name: 'Go back' }).click()
  await field.press('ControlOrMeta+a')
  await field.press('ControlOrMeta+c')
  await dialog(page).getByRole('button', { name: 'Done & open channel' }).click()
  await expect(page.getByRole('heading', { name: 'Till' })).toBeVisible()

  await page.getByRole('tab', { name: 'Credentials' }).click()
  await page.getByRole('button', { name: 'Generate new API key' }).click()
  await page.getByRole('button', { name: 'Update Credentials' }).click()
  const notice = page.getByRole('status').filter({ hasText: 'New credentials saved' })
  const next = await notice.getByLabel('Inbound API Key').inputValue()
  const [change] = backend.faults.requests('PUT /v1/channels/instances/:id')
  expect(change?.params).toEqual({ credentials: { server_key_hash: expect.stringMatching(/^[\da-f]{64}$/) } })
  // A link or another save doesn't remove the new key either.
  await page.getByRole('link', { name: 'Customer Connections' }).first().click()
  await expect(page.getByRole('heading', { name: 'Close without copying?' })).toBeVisible()
  await page.getByRole('button', { name: 'Go back' }).click()
  await page.getByRole('textbox', { name: 'Webhook Signing Secret' }).fill('known to the partner')
  await page.getByRole('button', { name: 'Update Credentials' }).click()
  await expect(notice.getByRole('textbox', { name: 'Webhook Signing Secret' })).toHaveValue('known to the partner')
  await expect(notice.getByLabel('Inbound API Key')).toHaveValue(next)
  await notice.getByRole('button', { name: 'Copy API key' }).click()
  await page.getByRole('link', { name: 'Customer Connections' }).first().click()
  await expect(page.getByRole('heading', { name: 'Till' })).toBeHidden()
})

test('registers two quick copies of new credentials even with a slow clipboard', async ({ page, backend }) => {
  const channel = backend.stateOf(channels).channels.find(({ instance }) => instance.id === 'channel-lotus-club')
  Object.assign(channel?.instance ?? {}, { channel_type: 'api_chat', has_credentials: true })
  await page.addInitScript(() => {
    navigator.clipboard.writeText = () => new Promise((resolve) => setTimeout(resolve, 500))
  })
  await page.goto('/channels/channel-lotus-club?tab=credentials')
  await page.getByRole('button', { name: 'Generate new API key' }).click()
  await page.getByRole('button', { name: 'Generate', exact: true }).click()
  await page.getByRole('button', { name: 'Update Credentials' }).click()
  const notice = page.getByRole('status').filter({ hasText: 'New credentials saved' })
  await notice.getByRole('button', { name: 'Copy API key' }).click()
  await notice.getByRole('button', { name: 'Copy webhook signing secret' }).click()
  await expect(notice.getByText('Copied')).toHaveCount(2)
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(page).toHaveURL(/overview/)
})

test('opens a new channel even if the response contains only its id', async ({ page, backend }) => {
  backend.faults.respond('POST /v1/channels/instances', { id: 'channel-lotus-club' })
  await page.goto('/customer-connections')
  await page.getByRole('button', { name: 'Add Customer Channel' }).click()
  await dialog(page)
    .getByRole('button', { name: /^API Chat/ })
    .click()
  await dialog(page).getByLabel('Channel Name').fill('Till')
  await dialog(page).getByLabel('Webhook URL').fill('https://till.example/replies')
  await dialog(page).getByRole('button', { name: 'Create' }).click()
  await expect(dialog(page)).toContainText('API Chat channel created')
  await expect(dialog(page)).toContainText('https://till.example/replies')
  await dialog(page).getByRole('button', { name: 'Done & open channel' }).click()
  await page.getByRole('button', { name: 'Close anyway' }).click()
  await expect(page).toHaveURL(/channel-lotus-club$/)
})

test('shows a failed channel, which recovers with new credentials', async ({ page, backend }) => {
  backend.faults.respond('channels.status', { channels: { 'channel-lotus-club': FAILED_STATUS } })
  await page.goto('/channels')
  await expect(page.getByRole('main').getByRole('listitem').first()).toContainText('Lotus Club')
  await row(page, 'Lotus Club').getByRole('button', { name: 'Details' }).click()
  await expect(page.getByText('The bot token was revoked')).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('main').getByRole('button', { name: 'Open credentials' }).last().click()
  await page.getByLabel('Bot Token').fill('628810:new')
  backend.faults.fail('PUT /v1/channels/instances/:id', {
    code: 'INVALID_REQUEST',
    message: 'This token is no token',
  })
  await page.getByRole('button', { name: 'Update Credentials' }).click()
  await expect(page.getByText('This token is no token')).toBeVisible()

  backend.faults.clear()
  await page.getByRole('button', { name: 'Update Credentials' }).click()
  await expect(page.getByText('Channel updated')).toBeVisible()
  await expect(page.getByLabel('Bot Token')).toHaveValue('')
  await expect(page.getByText('Running', { exact: true })).toBeVisible({ timeout: 10_000 })
  await expect(page.getByText('What happened')).toBeHidden()
})

test('on a phone "Open credentials" focuses the form', async ({ page, backend }) => {
  await page.setViewportSize({ width: 390, height: 560 })
  backend.faults.respond('channels.status', { channels: { 'channel-lotus-club': FAILED_STATUS } })
  await page.goto('/channels/channel-lotus-club')
  await expect(page.getByText('The bot token was revoked')).toBeHidden()
  await page.getByRole('button', { name: 'Open credentials' }).click()
  await expect(page.getByLabel('Bot Token')).toBeFocused()
  await expect(page.getByLabel('Bot Token')).toBeInViewport({ ratio: 1 })
  await page.getByText('Authentication failed').click()
  await expect(page.getByText('The bot token was revoked')).toBeVisible()
})

const FAILED_STATUS = {
  state: 'failed',
  summary: 'Authentication failed',
  failure_kind: 'auth',
  consecutive_failures: 3,
  remediation: { code: 'open_credentials', headline: 'The bot token was revoked', target: 'credentials' },
}

test('edits the list of users who may write', async ({ page, backend }) => {
  const club = backend.stateOf(channels).channels.find(({ instance }) => instance.id === 'channel-lotus-club')
  if (club) club.instance.config = { allow_from: ['386246614', '5'], history_limit: 7, page_name: 'kept' }
  await page.goto('/channels/channel-lotus-club?advanced=1')
  const settings = dialog(page)
  await expect(settings.getByText('Vũ Gia Huy')).toBeVisible()
  await settings.getByRole('button', { name: 'Remove: 386246614' }).click()
  // Users that no search finds can be added by id.
  await settings.getByLabel('Allowed Users').fill('990001')
  await page.getByRole('option', { name: 'Use custom: 990001' }).click()
  await settings.getByRole('button', { name: 'Remove: 5' }).click()
  await settings.getByRole('button', { name: 'Remove: 990001' }).click()
  await settings.getByLabel('Allowed Users').fill('990002')
  await page.keyboard.press('Enter')
  await settings.getByRole('button', { name: 'Save Config' }).click()
  await expect(settings).toBeHidden()
  expect(club?.instance.config).toEqual({ history_limit: 7, page_name: 'kept', allow_from: ['990002'] })

  await page.getByRole('button', { name: 'Advanced' }).click()
  await settings.getByRole('button', { name: 'Remove: 990002' }).click()
  await settings.getByRole('button', { name: 'Save Config' }).click()
  await expect(settings).toBeHidden()
  expect(club?.instance.config).toEqual({ history_limit: 7, page_name: 'kept' })
})

test('keeps a half-filled form through a restart of the backend', async ({ page, backend }) => {
  await page.goto('/channels')
  await page.getByRole('button', { name: 'Add Internal Channel' }).click()
  await dialog(page)
    .getByRole('button', { name: /^Telegram/ })
    .click()
  await dialog(page).getByLabel('Channel Name').fill('Kho hàng')
  await dialog(page).getByLabel('Bot Token').fill('628810:store')
  await backend.stop()
  await backend.listen()
  await expect(dialog(page).getByLabel('Bot Token')).toHaveValue('628810:store', { timeout: 20_000 })
  await dialog(page).getByRole('button', { name: 'Create' }).click()
  await expect(page.getByText('kho-hang has been added')).toBeVisible()
  await expect(row(page, 'Kho hàng')).toBeVisible()
})

test('adds and removes managers of a group', async ({ page, backend }) => {
  await page.goto('/channels/channel-lotus-club?tab=managers')
  const group = row(page, '-1001482236')
  await expect(group).toContainText('2 managers')
  backend.faults.fail('GET /v1/channels/instances/:id/writers', undefined, { times: 2 })
  await group.getByRole('button').first().click()
  await group.getByRole('button', { name: 'Retry' }).click()
  await group.getByRole('button', { name: 'Remove: Vũ Gia Huy' }).click()
  await expect(group).toContainText('1 manager')
  await group.getByLabel('User ID').fill('386246615')
  await group.getByRole('button', { name: 'Add', exact: true }).click()
  await expect(group.getByRole('alert')).toHaveText('This person manages the group already')
  await group.getByLabel('User ID').fill('990003')
  await group.getByRole('button').first().click()
  await expect(group.getByLabel('User ID')).toBeHidden()
  await group.getByRole('button').first().click()
  await expect(group.getByLabel('User ID')).toHaveValue('990003')

  await page.getByLabel('Group ID').fill('group:telegram:-42')
  await page.getByLabel('User ID').last().fill('7')
  await page.getByRole('button', { name: 'Add Manager' }).click()
  await expect(row(page, '-42')).toContainText('1 manager')
  await expect(row(page, '-42').getByRole('cell', { name: '7', exact: true })).toBeVisible()

  // Returning to the tab refetches the list and keeps the input.
  await page.getByLabel('Group ID').fill('group:telegram:-43')
  await page.getByRole('tab', { name: 'Conversations' }).click()
  backend.faults.respond('GET /v1/channels/instances/:id/writers/groups', { groups: [{ group_id: 'new-group' }] })
  await page.getByRole('tab', { name: 'Managers' }).click()
  await expect(row(page, 'new-group')).toContainText('0 managers')
  await expect(page.getByLabel('Group ID')).toHaveValue('group:telegram:-43')
})

test('keeps the filter of the list when a channel is deleted', async ({ page }) => {
  await page.goto('/customer-connections')
  await page.getByRole('button', { name: /^Telegram/ }).click()
  await expect(row(page, 'Lotus Club')).toHaveCount(1)
  await row(page, 'Lotus Club').getByRole('button', { name: 'Details' }).click()
  await page.getByRole('button', { name: 'Delete Channel Instance' }).click()
  await dialog(page).getByRole('textbox').fill('lotus club')
  await dialog(page).getByRole('button', { name: 'Delete' }).click()
  await expect(page).toHaveURL(/customer-connections$/)
  await expect(page.getByText('No matching channels')).toBeVisible()
  await expect(page.getByText('Channel deleted')).toBeVisible()
})

test("shows an error for a deleted channel and for a list that can't be loaded", async ({ page, backend }) => {
  await page.goto('/channels/gone')
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible({ timeout: 10_000 })
  backend.faults.fail('GET /v1/channels/instances')
  await page.getByRole('main').getByRole('link', { name: 'Back' }).click()
  // The detail page also has a "Retry" button, and stays until the list is rendered.
  await expect(page.getByRole('heading', { name: 'Chat Channels' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible({ timeout: 10_000 })
  backend.faults.clear()
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(row(page, 'Lotus Club')).toBeVisible()
  await expectAccessible(page)
})
