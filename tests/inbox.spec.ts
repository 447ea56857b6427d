import type { Locator, Page } from '@playwright/test'
import { groupInboxPath, inboxPath } from '../app/renderer/foundation/routes'
import { channels } from '../backend/areas/channels'
import { customerWrites, inbox } from '../backend/areas/inbox'
import { mediaRef } from '../backend/media'
import { samplePerson } from '../backend/samples/customers'
import type { LocalBackend } from '../backend/server'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

const REPLY = 'POST /v1/customer-inbox/conversations/:id/reply'
const COMPLAINT = 'Chị Mai - văn phòng Q1'
const WEDDING = 'Emma Carter'

const row = (page: Page, name: string) =>
  page.getByRole('region', { name: 'Conversations' }).getByRole('button', { name: new RegExp(`^${name}`) })
const pane = (page: Page) => page.getByRole('region', { name: 'Conversation detail' })
const title = (page: Page) => pane(page).getByRole('heading', { level: 2 })
const field = (page: Page) => page.getByRole('textbox', { name: 'Reply to customer' })
const files = (page: Page) => page.getByRole('button', { name: /^Remove file: / })
const message = (page: Page, text: string | RegExp) => page.getByRole('region', { name: 'Messages' }).getByText(text)
const attach = (page: Page, name: string) =>
  page
    .locator('input[type=file]')
    .last()
    .setInputFiles({ name, mimeType: 'text/plain', buffer: Buffer.from('x') })

const replies = (backend: LocalBackend) =>
  backend.faults.requests(REPLY).map(({ url, params }) => [url.split('/').at(-2), params.content])
const write = (backend: LocalBackend, id: string, text: string) =>
  customerWrites({ state: backend.stateOf(inbox), send: (event, payload) => backend.send(event, payload) }, id, text)

/** Delays requests to this path until the returned function is called. */
async function holdRequests(page: Page, path: string) {
  let release = () => {}
  const gate = new Promise<void>((resolve) => {
    release = resolve
  })
  await page.route(`**/${path}`, async (route) => {
    await gate
    await route.continue()
  })
  return release
}

test('sends a reply with a file exactly once', async ({ page, backend }) => {
  await page.goto('/customer-inbox')
  await row(page, WEDDING).click()
  await expect(page).toHaveURL(inboxPath('talk-wedding'))
  await expect(field(page)).toBeFocused()
  await expect(pane(page).getByRole('button', { name: 'Take over and send' })).toBeDisabled()
  await page.keyboard.type('  With pleasure, ')
  await page.keyboard.press('Enter')
  await page.keyboard.type('here it is.')
  await attach(page, 'prices.txt')
  const deliver = await holdRequests(page, 'reply')
  await field(page).press('ControlOrMeta+Enter')
  await field(page).press('ControlOrMeta+Enter')
  await expect(field(page)).toHaveAttribute('readonly')
  deliver()
  await expect(page.getByText('Reply delivered to customer channel')).toBeVisible()
  await expect(field(page)).toHaveValue('')
  await expect(files(page)).toHaveCount(0)
  await expect(message(page, 'With pleasure, here it is.')).toBeVisible()
  await expect(message(page, 'prices.txt')).toBeVisible()
  expect(backend.faults.requests(REPLY)).toHaveLength(1)
  expect(backend.faults.requests(REPLY)[0]?.params).toEqual({
    content: 'With pleasure, \nhere it is.',
    media_ids: [expect.any(String)],
  })
  await expect(pane(page).getByRole('button', { name: 'Return to AI' })).toBeVisible()
})

test.describe('drafts belong to their conversation', () => {
  test('a draft is kept while another conversation is open', async ({ page }) => {
    await page.goto(inboxPath('talk-wedding'))
    await field(page).fill('Dear Emma')
    await attach(page, 'prices.txt')
    await row(page, WEDDING).click()
    await expect(field(page)).toHaveValue('Dear Emma')
    await page.getByRole('link', { name: 'Inbox', exact: true }).first().click()
    await expect(page.getByText('Select a conversation')).toBeVisible()
    await row(page, WEDDING).click()
    await expect(field(page)).toHaveValue('Dear Emma')
    await expect(files(page)).toHaveCount(1)

    await row(page, COMPLAINT).click()
    await expect(title(page)).toHaveText(COMPLAINT)
    await expect(field(page)).toHaveValue('')
    await expect(files(page)).toHaveCount(0)
    await row(page, WEDDING).click()
    await expect(title(page)).toHaveText(WEDDING)
    await expect(field(page)).toHaveValue('Dear Emma')
    await expect(files(page)).toHaveCount(1)
  })

  test("a slow response doesn't affect the draft for the next customer", async ({ page, backend }) => {
    const deliver = await holdRequests(page, 'reply')
    await page.goto(inboxPath('talk-wedding'))
    await field(page).fill('Dear Emma')
    await field(page).press('ControlOrMeta+Enter')
    await row(page, COMPLAINT).click()
    await expect(title(page)).toHaveText(COMPLAINT)
    await expect(field(page)).toBeEditable()
    await field(page).fill('Chào chị')
    deliver()
    await expect(page.getByText('Reply delivered to customer channel')).toBeVisible()
    await expect(field(page)).toHaveValue('Chào chị')
    await field(page).press('ControlOrMeta+Enter')
    await expect(field(page)).toHaveValue('')
    expect(replies(backend)).toEqual([
      ['talk-wedding', 'Dear Emma'],
      ['talk-sour-coffee', 'Chào chị'],
    ])
  })

  test('a failed reply is restored in its own conversation', async ({ page, backend }) => {
    const deliver = await holdRequests(page, 'reply')
    backend.faults.fail(REPLY, { code: 'FAILED_PRECONDITION', message: 'Blocked by the platform' }, { times: 1 })
    await page.goto(inboxPath('talk-wedding'))
    await field(page).fill('Dear Emma')
    await attach(page, 'prices.txt')
    await field(page).press('ControlOrMeta+Enter')
    await row(page, COMPLAINT).click()
    await field(page).fill('Chào chị')
    deliver()
    await expect(page.getByText('Emma Carter: Blocked by the platform')).toBeVisible()
    await expect(row(page, WEDDING)).toContainText('Reply failed')
    await expect(field(page)).toHaveValue('Chào chị')
    await expect(files(page)).toHaveCount(0)

    await row(page, WEDDING).click()
    await expect(field(page)).toHaveValue('Dear Emma')
    await expect(files(page)).toHaveCount(1)
    await field(page).press('ControlOrMeta+Enter')
    await expect(message(page, 'Dear Emma')).toBeVisible()
    expect(replies(backend)).toEqual([
      ['talk-wedding', 'Dear Emma'],
      ['talk-wedding', 'Dear Emma'],
    ])
  })

  test("a reply isn't sent if the upload of its files fails", async ({ page, backend }) => {
    backend.faults.fail('POST /v1/media/upload', { message: 'Too large', code: 'INVALID_REQUEST' }, { times: 1 })
    await page.goto(inboxPath('talk-wedding'))
    await attach(page, 'one.txt')
    await attach(page, 'two.txt')
    await field(page).press('ControlOrMeta+Enter')
    await expect(page.getByText('Reply failed')).toBeVisible()
    expect(replies(backend)).toEqual([])
    await expect(files(page)).toHaveCount(2)
    await field(page).press('ControlOrMeta+Enter')
    await expect(files(page)).toHaveCount(0)
    await expect
      .poll(() => backend.faults.requests(REPLY)[0]?.params)
      .toMatchObject({ content: '', media_ids: { length: 2 } })
  })
})

test("doesn't send a reply twice after a lost response", async ({ page, backend }) => {
  await page.goto(inboxPath('talk-wedding'))
  await expect(message(page, /price list/)).toBeVisible()
  async function loseResponse(text: string, isStored: boolean) {
    await page.route('**/reply', (route) => {
      const stored = { role: 'assistant', visibility: 'human_operator', content: text, id: text }
      const conversation = backend.stateOf(inbox).conversations.find(({ id }) => id === 'talk-wedding')
      if (isStored) conversation?.messages.push({ ...stored, created_at: new Date().toISOString() })
      return route.abort('connectionreset')
    })
    await field(page).fill(text)
    await field(page).press('ControlOrMeta+Enter')
  }
  await loseResponse('It went out', true)
  await expect(page.getByText('Reply delivered to customer channel')).toBeVisible()
  await expect(page.getByText('The change may have been saved')).toBeHidden()
  await expect(message(page, 'It went out')).toHaveCount(1)
  await expect(field(page)).toHaveValue('')
  await loseResponse('It did not', false)
  await expect(page.getByText('The change may have been saved')).toBeVisible()
  await expect(field(page)).toBeEditable()
  await expect(message(page, 'It did not')).toHaveCount(0)
  await expect(field(page)).toHaveValue('It did not')

  // A second attempt needs a confirmation. A later refetch shows that the reply was sent after all.
  await field(page).press('ControlOrMeta+Enter')
  await page
    .getByRole('dialog', { name: 'Did your last try go through?' })
    .getByRole('button', { name: 'Cancel' })
    .click()
  await expect(field(page)).toHaveValue('It did not')
  const lateReply = { role: 'assistant', visibility: 'human_operator', content: 'It did not', id: 'late' }
  const conversation = backend.stateOf(inbox).conversations.find(({ id }) => id === 'talk-wedding')
  conversation?.messages.push({ ...lateReply, created_at: new Date().toISOString() })
  backend.send('customer_inbox.updated', { conversationId: 'talk-wedding', phase: 'transcript' })
  await expect(message(page, 'It did not')).toBeVisible()
  await expect(field(page)).toHaveValue('')

  // The server omits the text of a message that consists of a file.
  const file = { role: 'assistant', visibility: 'human_operator', id: 'file', media_refs: [mediaRef('file')] }
  await field(page).fill('')
  await attach(page, 'prices.txt')
  backend.faults.respond('GET /v1/customer-inbox/conversations/:id/messages', { messages: [file] })
  await field(page).press('ControlOrMeta+Enter')
  await expect(files(page)).toHaveCount(0)
  await expect(field(page)).toBeEditable()
})

test("doesn't send a reply twice if it was sent before the messages had loaded", async ({ page, backend }) => {
  await page.goto('/customer-inbox')
  const release = backend.faults.hold('GET /v1/customer-inbox/conversations/:id/messages', { times: 1 })
  backend.faults.lose(REPLY)
  await row(page, WEDDING).click()
  await field(page).fill('With pleasure')
  await field(page).press('ControlOrMeta+Enter')
  await expect.poll(() => replies(backend).length).toBe(1)
  await release()
  await expect(message(page, 'With pleasure')).toHaveCount(1)
  await expect(field(page)).toHaveValue('')
})

test('returning a conversation to the AI waits for the pending reply', async ({ page, backend }) => {
  const RETURN = 'POST /v1/customer-inbox/conversations/:id/return-to-ai'
  const returnToAi = pane(page).getByRole('button', { name: /^Return/ })
  await page.goto(inboxPath('talk-sour-coffee'))
  for (const isRejected of [true, false]) {
    const deliver = await holdRequests(page, 'reply')
    if (isRejected) backend.faults.fail(REPLY, { message: 'The customer has left' }, { times: 1 })
    // In this case the refetched messages show that the reply was sent.
    else backend.faults.lose(REPLY)
    await field(page).fill('Our assistant goes on from here.')
    await field(page).press('ControlOrMeta+Enter')
    await returnToAi.click()
    await expect(returnToAi).toHaveAttribute('aria-busy', 'true')
    expect(backend.faults.requests(RETURN)).toHaveLength(0)
    deliver()
    if (!isRejected) continue
    // Otherwise nobody would notice that the customer is waiting.
    await expect(page.getByText('the conversation stays with you')).toBeVisible()
    await expect(field(page)).toHaveValue('Our assistant goes on from here.')
  }
  await expect(pane(page).getByRole('button', { name: 'Take over and send' })).toBeVisible()
  expect(backend.faults.requests(RETURN)).toHaveLength(1)
  expect(replies(backend)).toHaveLength(2)
})

test('the user can write the next reply as soon as the first one is shown, even if the lists are slow', async ({
  page,
  backend,
}) => {
  await page.goto(inboxPath('talk-wedding'))
  await expect(message(page, /price list/)).toBeVisible()
  backend.faults.hold('GET /v1/customer-inbox/conversations')
  await field(page).fill('With pleasure')
  await field(page).press('ControlOrMeta+Enter')
  await expect(message(page, 'With pleasure')).toBeVisible()
  await expect(field(page)).toBeEditable()
  await field(page).pressSequentially('Here it is')
  await expect(field(page)).toHaveValue('Here it is')
  await expect(page.getByText('Reply delivered to customer channel')).toBeVisible()
})

test("a composer that reappears by itself doesn't take the focus", async ({ page, backend }) => {
  const search = page.getByRole('searchbox')
  await page.goto('/customer-inbox')
  await row(page, WEDDING).click()
  await expect(field(page)).toBeFocused()
  const fail = await holdRequests(page, 'unread')
  backend.faults.fail('POST /v1/customer-inbox/conversations/:id/unread')
  await pane(page).getByRole('button', { name: 'Mark as unread' }).click()
  await search.focus()
  fail()
  await expect(field(page)).toBeVisible()
  await expect(search).toBeFocused()

  const channel = backend.stateOf(channels).channels.find(({ instance }) => instance.id === 'channel-lotus-facebook')
  if (!channel) throw new Error('The samples lack the channel')
  const { failedStatus } = channel
  const sendUpdate = () =>
    backend.send('customer_inbox.updated', { conversationId: 'talk-wedding', phase: 'aggregate' })
  channel.failedStatus = { state: 'failed', running: false, failure_kind: 'network' }
  sendUpdate()
  await expect(field(page)).toBeHidden()
  channel.failedStatus = failedStatus
  sendUpdate()
  await expect(field(page)).toBeVisible()
  await expect(search).toBeFocused()
})

test('loads older messages without moving the visible ones, while new messages arrive', async ({ page, backend }) => {
  const MESSAGES = 'GET /v1/customer-inbox/conversations/:id/messages'
  await page.goto(inboxPath('talk-regular'))
  await expect(message(page, /\(#70\)/).last()).toBeInViewport()
  backend.faults.delay(MESSAGES, 1500)
  await message(page, /\(#70\)/)
    .last()
    .hover()
  const first = message(page, /\(#51\)/).first()
  await expect(async () => {
    await page.mouse.wheel(0, -5000)
    await expect(first).toBeInViewport({ timeout: 200 })
  }).toPass()
  const top = (await first.boundingBox())?.y ?? 0
  write(backend, 'talk-regular', 'One more thing')
  await expect(message(page, /\(#50\)/).first()).toBeAttached()
  expect(Math.abs(((await first.boundingBox())?.y ?? 0) - top)).toBeLessThan(3)

  // Another conversation opens at its end, even if older messages of the previous one are still loading.
  await row(page, COMPLAINT).click()
  await expect(message(page, 'Mình cần hoàn tiền trong hôm nay nha')).toBeInViewport()
  await row(page, samplePerson(7).name).first().click()
  await expect(message(page, 'One more thing')).toBeInViewport()
  await expect(message(page, 'One more thing')).toHaveCount(1)
})

test("shows an error when older messages can't be loaded, and loads them on retry", async ({ page }) => {
  await page.route(/before=/, (route) => route.fulfill({ status: 500 }))
  await page.goto(inboxPath('talk-regular'))
  const messages = page.getByRole('region', { name: 'Messages' })
  const retry = messages.getByRole('button', { name: 'Try again' })
  await expect(async () => {
    await messages.press('Home')
    await expect(retry).toBeInViewport({ timeout: 200 })
  }).toPass()
  await expect(messages.getByText("Older messages couldn't be loaded")).toBeVisible()
  await expectAccessible(page)
  await retry.click()
  await settled(page)
  await expect(retry).toBeVisible()
  await page.unroute(/before=/)
  await retry.click()
  await expect(retry).toBeHidden()
  await expect(message(page, /\(#50\)/).first()).toBeAttached()
})

test('shows the latest messages of a busy inbox, even if the server is slow', async ({ page, backend }) => {
  const LIST = 'GET /v1/customer-inbox/conversations'
  await page.goto('/customer-inbox')
  await expect(row(page, WEDDING)).toBeVisible()
  backend.faults.delay(LIST, 600)
  const before = backend.faults.requests(LIST).length
  const writing = setInterval(() => write(backend, 'talk-wedding', `Hello ${Date.now()}`), 100)
  await expect(row(page, WEDDING)).toContainText('Hello')
  clearInterval(writing)
  write(backend, 'talk-wedding', 'That was all')
  await expect(row(page, WEDDING)).toContainText('That was all')
  // Both the list and the counter in the sidebar send these requests, but only one at a time.
  expect(backend.faults.requests(LIST).length - before).toBeLessThan(16)
})

test('shows a placeholder for a file that never arrived', async ({ page, backend }) => {
  write(backend, 'talk-wedding', '<media:image>')
  await page.goto(inboxPath('talk-wedding'))
  await expect(message(page, 'Unsupported media content')).toBeInViewport()
})

test.describe('unread', () => {
  const unread = (page: Page) => page.getByRole('button', { name: `${WEDDING} — Has unread messages` })
  const UNREAD = 'POST /v1/customer-inbox/conversations/:id/unread'

  test("opening a conversation marks it as read, and the customer's next message marks it as unread", async ({
    page,
    backend,
  }) => {
    await page.goto('/customer-inbox')
    await unread(page).click()
    await expect(title(page)).toHaveText(WEDDING)
    await expect(unread(page)).toBeHidden()
    await row(page, COMPLAINT).click()
    await expect(title(page)).toHaveText(COMPLAINT)
    await expect(unread(page)).toBeHidden()
    write(backend, 'talk-wedding', 'Are you there?')
    await expect(unread(page)).toBeVisible()

    await unread(page).click()
    await pane(page).getByRole('button', { name: 'Mark as unread' }).click()
    await expect(page.getByText('Select a conversation')).toBeVisible()
    await expect(unread(page)).toBeVisible()
    await expect(page).toHaveURL('/customer-inbox')
  })

  test("reopens a conversation that couldn't be marked as unread, unless another one is open", async ({
    page,
    backend,
  }) => {
    backend.faults.fail(UNREAD)
    await page.goto(inboxPath('talk-wedding'))
    await field(page).fill('Dear Emma')
    await pane(page).getByRole('button', { name: 'Mark as unread' }).click()
    await expect(page.getByText('Could not mark conversation as unread')).toBeVisible()
    await expect(title(page)).toHaveText(WEDDING)
    await expect(field(page)).toHaveValue('Dear Emma')

    const fail = await holdRequests(page, 'unread')
    await pane(page).getByRole('button', { name: 'Mark as unread' }).click()
    await row(page, COMPLAINT).click()
    await expect(field(page)).toBeFocused()
    await field(page).fill('Chào chị')
    await expect(page.getByText('Could not mark conversation as unread')).toBeHidden()
    fail()
    await expect(page.getByText('Could not mark conversation as unread')).toBeVisible()
    await expect(title(page)).toHaveText(COMPLAINT)
    await expect(field(page)).toHaveValue('Chào chị')
  })
})

test.describe('a channel that is down', () => {
  test('signs in again by QR code, and then sends the reply', async ({ page }) => {
    await page.goto(inboxPath('talk-expired'))
    await expect(pane(page).getByText('Sign-in required')).toBeVisible()
    await expect(field(page)).toBeHidden()
    await page.getByRole('button', { name: 'Sign in with QR' }).click()
    await expect(page.getByRole('dialog').getByRole('img')).toBeVisible()
    await expect(page.getByRole('dialog')).toBeHidden({ timeout: 30_000 })
    await field(page).fill('Dạ còn ạ')
    await field(page).press('ControlOrMeta+Enter')
    await expect(message(page, 'Dạ còn ạ')).toBeVisible()
  })

  test("a sign-in that the user has left doesn't restart by itself", async ({ page, backend }) => {
    backend.faults.respond('zalo.personal.qr.start', {})
    await page.goto(inboxPath('talk-wedding'))
    await page.getByRole('navigation').getByRole('link', { name: 'Inbox', exact: true }).click()
    const { name } = samplePerson(2)
    await row(page, name).click()
    await page.getByRole('button', { name: 'Sign in with QR' }).click()
    await expect(page.getByRole('dialog')).toBeVisible()
    await page.goBack()
    await expect(title(page)).toHaveText(WEDDING)
    await row(page, name).click()
    await expect(page.getByRole('button', { name: 'Sign in with QR' })).toBeVisible()
    await settled(page)
    expect(backend.faults.requests('zalo.personal.qr.start')).toHaveLength(1)
  })

  test('reconnects the channel', async ({ page, backend }) => {
    const channel = backend.stateOf(channels).channels.find(({ instance }) => instance.id === 'channel-lotus-facebook')
    Object.assign(channel ?? {}, { failedStatus: { state: 'failed', running: false, failure_kind: 'network' } })
    await page.goto(inboxPath('talk-wedding'))
    await expect(page.getByText('Failed. The channel is not operational. Restore it before sending.')).toBeVisible()
    await page.getByRole('button', { name: 'Reconnect' }).click()
    await expect(field(page)).toBeVisible()
  })

  test.describe(() => {
    test.use({ signedInAs: 'operator' })
    test('refers users without permission to an administrator', async ({ page }) => {
      await page.goto(inboxPath('talk-expired'))
      await expect(page.getByText('Contact an administrator to scan the QR code and sign in again.')).toBeVisible()
      await expect(page.getByRole('button', { name: 'Sign in with QR' })).toBeHidden()
    })
  })
})

test('sends tab, search and filters to the server, and leaves a page that no longer exists', async ({
  page,
  backend,
}) => {
  const LIST = 'GET /v1/customer-inbox/conversations'
  const lastQuery = () =>
    Object.fromEntries(new URL(backend.faults.requests(LIST).at(-1)?.url ?? '', backend.url).searchParams)
  const rows = page.getByRole('region', { name: 'Conversations' }).getByRole('listitem')
  await page.goto('/customer-inbox')
  await rows.last().scrollIntoViewIfNeeded()
  await page.getByRole('button', { name: 'Next' }).click()
  await expect(page.getByText('31-60 / 171')).toBeVisible()
  await expect(rows.first()).toBeInViewport()
  await page.getByRole('button', { name: 'Needs staff' }).click()
  await expect.poll(lastQuery).toEqual({ limit: '30', offset: '0', handling_mode: 'human' })
  await page.getByRole('searchbox').fill('hoàn tiền')
  await expect.poll(lastQuery).toMatchObject({ handling_mode: 'human', search: 'hoàn tiền' })
  await page.getByRole('button', { name: 'Filters' }).click()
  await page.getByRole('combobox', { name: 'Platform' }).click()
  await page.getByRole('option', { name: 'Telegram' }).click()
  await expect.poll(lastQuery).toMatchObject({ channel_type: 'telegram' })
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Clear filters' }).click()
  await expect(page.getByText('1-30 / 171')).toBeVisible()
  await expect(page.getByRole('searchbox')).toHaveValue('')

  await page.getByRole('button', { name: 'Next' }).click()
  await expect(page.getByText('31-60 / 171')).toBeVisible()
  backend.stateOf(inbox).conversations.splice(20)
  await page.getByRole('button', { name: 'Refresh' }).first().click()
  await expect(row(page, COMPLAINT)).toBeVisible()
})

test("opens a conversation by URL even if the list doesn't contain it, and shows the list if it doesn't exist", async ({
  page,
}) => {
  await page.goto(inboxPath('talk-150'))
  await expect(field(page)).toBeVisible()
  await expect(page.getByRole('region', { name: 'Conversations' }).locator('[aria-current]')).toHaveCount(0)
  await page.goto(inboxPath('nobody'))
  await expect(page).toHaveURL('/customer-inbox')
  await expect(row(page, COMPLAINT)).toBeVisible()
  // Only groups of personal accounts can be opened at this path.
  await page.goto(groupInboxPath('talk-wedding'))
  await expect(page).toHaveURL('/customer-inbox/groups')
  await expect(row(page, 'Họp lớp 12A1')).toBeVisible()
  await expect(row(page, COMPLAINT)).toBeHidden()
})

test('can be used by keyboard', async ({ page }) => {
  await page.goto('/customer-inbox')
  await row(page, COMPLAINT).focus()
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(title(page)).toHaveText(WEDDING)
  await expect(row(page, WEDDING)).toBeFocused()
  for (const name of ['Next', 'Edit nickname', 'Mark as unread']) {
    await expect(async () => {
      await page.keyboard.press('Tab')
      await expect(page.getByRole('button', { name }).first()).toBeFocused({ timeout: 50 })
    }).toPass({ intervals: [0], timeout: 15_000 })
  }
  await expectAccessible(page)
})

test('only the list scrolls, except in a low window', async ({ page, backend }) => {
  for (const conversation of backend.stateOf(inbox).conversations)
    conversation.customName = `${WEDDING} ${'of the office '.repeat(7)}`
  const list = page.getByRole('region', { name: 'Conversations' }).getByRole('list').locator('..')
  /** How far an element can be scrolled horizontally and vertically, in pixels. */
  const excess = (part: Locator) =>
    part.evaluate((one) => [one.scrollWidth - one.clientWidth, one.scrollHeight - one.clientHeight])
  for (const [width = 0, height = 0, isLow] of [
    [1360, 860],
    [390, 844],
    [844, 390, 1],
  ]) {
    await page.setViewportSize({ width, height })
    await page.goto('/customer-inbox')
    await expect(row(page, WEDDING).first()).toBeVisible()
    expect(await excess(page.locator('main'))).toEqual([0, 0])
    expect(await excess(list)).toEqual([0, isLow ? 0 : expect.any(Number)])
  }
  await page.getByRole('button', { name: 'Next' }).click()
  await expect(page.getByText('31-60')).toBeVisible()
  await expect(row(page, WEDDING).first()).toBeInViewport()
})

test('on a zoomed page the messages have enough room, and all controls can be reached', async ({ page }) => {
  await page.setViewportSize({ width: 340, height: 215 })
  await page.goto(inboxPath('talk-wedding'))
  const messages = page.getByRole('region', { name: 'Messages' })
  await expect(messages).toBeVisible()
  expect((await messages.boundingBox())?.height).toBeGreaterThan(50)
  await expect(page.getByRole('button', { name: 'Take over and send' })).toBeInViewport({ ratio: 1 })
  const link = pane(page).getByRole('link', { name: /Messenger$/ })
  await link.focus()
  await expect(link).toBeInViewport({ ratio: 1 })
  await field(page).fill('One line\n'.repeat(20))
  expect((await messages.boundingBox())?.height).toBeGreaterThan(35)
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } })
  test('opens a conversation from the list and the customer from the conversation, with a way back', async ({
    page,
  }) => {
    await page.goto('/customer-inbox')
    await expect(pane(page)).toBeHidden()
    const below = page.getByRole('navigation', { name: 'Quick navigation' })
    await expect(below.getByRole('link', { name: /^Inbox \d+ unread conversations$/ })).toBeVisible()
    await row(page, COMPLAINT).press('Enter')
    await expect(row(page, COMPLAINT)).toBeHidden()
    await expect(page.getByRole('button', { name: 'Back to conversations' })).toBeFocused()
    await page.getByRole('button', { name: 'Customer & AI Copilot' }).click()
    const panel = page.getByRole('dialog')
    await expect(panel.getByText('Nguyễn Thị Mai')).toBeVisible()
    await expectAccessible(page)
    await panel.getByRole('button', { name: 'Đóng' }).click()
    await expect(panel).toBeHidden()
    await page.getByRole('button', { name: 'Back to conversations' }).click()
    await expect(row(page, COMPLAINT)).toBeVisible()
  })

  test('a conversation opened by URL shows no tooltip', async ({ page }) => {
    await page.goto(inboxPath('talk-wedding'))
    await expect(title(page)).toBeVisible()
    await settled(page)
    await expect(page.getByText('Back to conversations')).toHaveCount(0)
  })
})
