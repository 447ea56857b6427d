import type { Page } from '@playwright/test'
import type { ChatHistoryMessage } from '../app/renderer/chat/chat-message'
import { agents } from '../backend/areas/agents'
import { chat } from '../backend/areas/chat'
import { CARE_KEY, OPERATIONS_KEY } from '../backend/samples/conversations'
import type { LocalBackend } from '../backend/server'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'
import { CARE, messageField, OPERATIONS, sendMessage, timeline } from './conversation'

const status = (page: Page) => page.getByRole('main').locator('header').getByRole('status')
const conversations = (page: Page) => page.getByRole('navigation', { name: 'Conversations' })
const conversation = (page: Page, name: string | RegExp) => conversations(page).getByRole('button', { name }).first()

const isAtEnd = (page: Page) =>
  timeline(page).evaluate((element) => element.scrollHeight - element.scrollTop - element.clientHeight < 2)

/** The line of text in the middle of the screen, and its position. */
const lineInMiddle = (page: Page) =>
  timeline(page).evaluate((element) => {
    const { x, y, height } = element.getBoundingClientRect()
    const lineAt = (down: number) => document.elementFromPoint(x + 400, y + height / 2 + down)
    // Between two lines, this point hits their container.
    const line = lineAt(0)?.childElementCount ? lineAt(16) : lineAt(0)
    return [line?.textContent, line?.getBoundingClientRect().top]
  })

function history(backend: LocalBackend, key = OPERATIONS_KEY): ChatHistoryMessage[] {
  return backend.stateOf(chat).conversations.get(key)?.messages ?? []
}

// Agents answer faster than in reality, but slowly enough to be seen at work.
test.beforeEach(({ backend }) => {
  backend.stateOf(chat).pace = 0.25
})

test('a first message creates a conversation, and its answer is streamed and then stored', async ({
  page,
  backend,
}) => {
  await page.goto('/overview')
  await page.goto('/chat')
  await page
    .getByRole('region', { name: 'Select an AI assistant' })
    .getByRole('button', { name: 'Barista Guide' })
    .click()
  backend.stateOf(chat).pace = 1
  backend.faults.delay('chat.send', 500)
  await sendMessage(page, 'check the stock')
  await expect(status(page)).toHaveText('Sending...')
  await expect(status(page)).toContainText('Running tool')
  await expect(page).toHaveURL(/\/chat\/agent%3Abarista-guide%3Aws%3Adirect%3A/)
  await expect(timeline(page).getByText('AI Assistant Actions')).toBeVisible()

  await expect(status(page)).toHaveText('Ready')
  await expect(timeline(page).getByText('Everything is in stock but one thing')).toHaveCount(1)
  await expect(timeline(page).getByText('check the stock')).toHaveCount(1)
  await expect(timeline(page).getByText('2 Actions')).toBeVisible()
  await expect(conversation(page, /^check the stock/)).toHaveAttribute('aria-current', 'page')
  await page.reload()
  await expect(timeline(page).getByText('Everything is in stock but one thing')).toHaveCount(1)
  // The empty screen has left no entry in the browser's history.
  await page.goBack()
  await expect(page).toHaveURL('/overview')
})

test('sends quickly typed messages to the conversation in the URL, even before it is rendered', async ({
  page,
  backend,
}) => {
  await page.goto('/chat')
  await page
    .getByRole('region', { name: 'Select an AI assistant' })
    .getByRole('button', { name: 'Barista Guide' })
    .click()
  await expect(messageField(page)).toBeFocused()
  const write = (texts: string[], conversation = '') =>
    messageField(page).evaluate(
      async (element, { texts, conversation }) => {
        const buttons = [...document.querySelectorAll('nav button')] as HTMLElement[]
        if (conversation) buttons.find((button) => button.textContent?.startsWith(conversation))?.click()
        for (const text of texts) {
          // Only microtasks run in between, so the page can't render.
          for (let step = 0; step < 100; step++) await null
          document.execCommand('insertText', false, text)
          element.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }))
        }
      },
      { texts, conversation },
    )
  await write(['one', 'two'])
  await expect(timeline(page).getByText(/^(one|two)$/)).toHaveText(['one', 'two'])
  await write(['three'], 'Running the twelve')
  await expect(page).toHaveURL(OPERATIONS)
  await expect(timeline(page).getByText('three', { exact: true })).toBeVisible()
  const [first, second, third] = backend.faults.requests('chat.send').map(({ params }) => params)
  expect(first?.sessionKey).toMatch(/^agent:barista-guide:ws:direct:/)
  expect(second).toMatchObject({ sessionKey: first?.sessionKey, message: 'two' })
  expect(third).toMatchObject({ sessionKey: OPERATIONS_KEY, agentId: 'store-operations', message: 'three' })
})

test('scrolls along with an answer unless the user has scrolled up, and stops the answer on request', async ({
  page,
  backend,
}) => {
  await page.goto(OPERATIONS)
  await expect.poll(() => isAtEnd(page)).toBe(true)
  backend.stateOf(chat).pace = 0.6
  await sendMessage(page, 'count forever')
  await expect(timeline(page).getByText('30 cups', { exact: true })).toBeVisible()
  expect(await isAtEnd(page)).toBe(true)

  await timeline(page).hover()
  await page.mouse.wheel(0, -600)
  await page.waitForTimeout(400)
  const [line, position] = await lineInMiddle(page)
  await page.waitForTimeout(800)
  expect(await lineInMiddle(page)).toEqual([line, position])
  expect(line).toMatch(/cups/)

  await page.getByRole('button', { name: 'Go to the newest message' }).click()
  await expect.poll(() => isAtEnd(page)).toBe(true)
  await page.getByRole('button', { name: 'Stop generation' }).click()
  await expect(status(page)).toHaveText('Ready')
  await expect(timeline(page).getByText(/^I count the cups/)).toHaveCount(1)
})

test("a finished answer doesn't jump, and stays visible while its history can't be loaded", async ({
  page,
  backend,
}) => {
  await page.goto(OPERATIONS)
  const positions = await timeline(page).evaluateHandle((element) => {
    const tops = new Set<number>()
    const recordPosition = () => {
      const text = [...element.querySelectorAll('p')].find((line) => line.textContent?.endsWith('to blame.'))
      // The observer reports the position in the painted frame.
      const observer = new IntersectionObserver(([seen]) => {
        if (seen) tops.add(Math.round(seen.boundingClientRect.top))
        observer.disconnect()
      })
      if (text) observer.observe(text)
      requestAnimationFrame(recordPosition)
    }
    recordPosition()
    return tops
  })
  const release = backend.faults.hold('chat.history')
  await sendMessage(page, 'explain why')
  await expect(timeline(page).getByText('the menu is to blame.')).toHaveCount(1)
  await expect(status(page)).toHaveText('Ready')
  await release()
  await settled(page)
  expect(await positions.evaluate((tops) => [...tops])).toHaveLength(1)

  backend.faults.delay('chat.history', 5000)
  await sendMessage(page, 'check the stock')
  const answer = timeline(page).getByText('Shall I send it three cartons')
  await expect(answer).toHaveCount(1)
  await expect(status(page)).toHaveText('Ready')
  await backend.stop()
  await expect(timeline(page)).toBeHidden()
  await backend.listen()
  await page.evaluate(() => window.dispatchEvent(new Event('online')))
  await expect(answer).toBeVisible({ timeout: 4000 })
  expect(await isAtEnd(page)).toBe(true)
})

test('loading older messages keeps the scroll position and the expanded rows', async ({ page, backend }) => {
  await page.goto(OPERATIONS)
  await expect.poll(() => isAtEnd(page)).toBe(true)
  const release = backend.faults.hold('chat.history')
  await timeline(page).hover()
  const loading = timeline(page).getByLabel('Loading older messages')
  await expect(async () => {
    await page.mouse.wheel(0, -600)
    await expect(loading).toHaveAttribute('aria-busy', 'true', { timeout: 100 })
    // With longer pauses the test could miss the loading state.
  }).toPass({ intervals: [50] })
  await page.waitForTimeout(300)

  const row = timeline(page).getByRole('button', { expanded: false }).first()
  await row.click()
  const opened = timeline(page).getByRole('button', { expanded: true })
  const positionBefore = await opened.boundingBox()
  await release()
  await expect.poll(() => timeline(page).evaluate((element) => element.scrollTop)).toBeGreaterThan(1000)
  expect((await opened.boundingBox())?.y).toBeCloseTo(positionBefore?.y ?? 0, 0)
})

test('loads older messages even if the newest fifty are hidden', async ({ page, backend }) => {
  const content = '[System] The nightly report is due'
  for (let index = 0; index < 60; index++) {
    history(backend).push({ role: 'user', content, created_at: new Date(Date.now() + index).toISOString() })
  }
  await page.goto(OPERATIONS)
  await expect(timeline(page).getByRole('paragraph').last()).toBeVisible()
  await expect.poll(() => isAtEnd(page)).toBe(true)
  await expect(timeline(page).getByText(content)).toBeHidden()
})

test('starts a chat with another assistant, and keeps a separate filter for each workspace', async ({ page }) => {
  await page.goto('/chat')
  const picker = page.getByRole('region', { name: 'Select an AI assistant' })
  await picker.getByRole('button', { name: 'Barista Guide' }).click()
  await page.keyboard.type('What about oat milk?')
  await page.getByRole('button', { name: 'New Chat' }).click()
  await picker.getByRole('button', { name: 'Store Operations' }).click()
  await expect(page.getByRole('heading', { name: 'Store Operations' })).toBeVisible()
  await expect(messageField(page)).toHaveText('What about oat milk?')

  const filter = page.getByRole('combobox', { name: 'Filter by AI assistant' })
  await filter.click()
  await page.getByRole('option', { name: /Customer Care/ }).click()
  await page.reload()
  await expect(filter).toContainText('Customer Care')
  await page.evaluate(() => sessionStorage.setItem('tavelmir:tenant_id', 'river-books'))
  await page.reload()
  await expect(conversations(page).getByRole('button', { name: /Bookseller/ })).toBeVisible()
  await expect(filter).toHaveText('All conversations')
})

test('shows conversations and assistants that colleagues have created since the last visit', async ({
  page,
  backend,
}) => {
  const { conversations: all } = backend.stateOf(chat)
  const addConversation = (title: string) => {
    const template = all.get(CARE_KEY)
    if (template) all.set(`${CARE_KEY}-${title}`, { ...template, key: `${CARE_KEY}-${title}`, label: title })
  }
  const filterByAgent = async (name: string | RegExp) => {
    await page.getByRole('combobox', { name: 'Filter by AI assistant' }).click()
    await page.getByRole('option', { name }).click()
  }
  await page.goto('/chat')
  const picker = page.getByRole('region', { name: 'Select an AI assistant' })
  await expect(picker.getByRole('button').first()).toBeVisible()
  await expect(conversation(page, /coconut/)).toBeVisible()

  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(picker).toBeHidden()
  addConversation('Monday')
  const [agent] = backend.stateOf(agents).agents
  if (agent) backend.stateOf(agents).agents.push({ ...agent, id: 'new', agent_key: 'new', display_name: 'Newcomer' })
  await page.goBack()
  await expect(conversation(page, 'Monday')).toBeVisible()
  await expect(picker.getByRole('button', { name: 'Newcomer' })).toBeVisible()

  await filterByAgent(/Customer Care/)
  await expect(conversation(page, /Running the twelve shops/)).toBeHidden()
  addConversation('Tuesday')
  await filterByAgent('All conversations')
  await expect(conversation(page, 'Tuesday')).toBeVisible()
})

test('filters the list by agent, and renames and deletes conversations', async ({ page, backend }) => {
  await page.goto(CARE)
  await page.getByRole('combobox', { name: 'Filter by AI assistant' }).click()
  await page.getByRole('option', { name: /Customer Care/ }).click()
  await expect(conversation(page, /Store Operations/)).toBeHidden()
  await page.reload()
  await expect(conversations(page).getByRole('listitem')).toHaveCount(2)

  await page.getByRole('button', { name: 'Edit chat title' }).click()
  await page.getByPlaceholder('Untitled Chat').fill('Coconut coffee')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('heading', { name: 'Coconut coffee' })).toBeVisible()
  await expect(conversation(page, /^Coconut coffee/)).toBeVisible()

  await conversation(page, /^Coconut coffee/).hover()
  await page.getByRole('button', { name: 'Delete chat: Coconut coffee' }).click()
  await page.getByRole('button', { name: 'Delete', exact: true }).click()
  await expect(page.getByText('Conversation deleted')).toBeVisible()
  await expect(conversations(page).getByRole('listitem')).toHaveCount(1)
  await expect(page).toHaveURL(/ws-user-admin/)
  await expect(page.getByText('Read-only — this session belongs to another user')).toBeVisible()
  expect(backend.faults.requests('sessions.delete')).toHaveLength(1)
})

test("offers renaming once the name has loaded, and doesn't overwrite a newer name", async ({ page, backend }) => {
  const rename = page.getByRole('button', { name: 'Edit chat title' })
  const release = backend.faults.hold('sessions.list')
  await page.goto(CARE)
  await expect(timeline(page)).toBeVisible()
  await expect(page.getByText('Ready')).toBeVisible()
  await settled(page)
  await expect(rename).toBeHidden()
  await release()
  await rename.click()
  backend.send('session.updated', { sessionKey: CARE_KEY, label: 'Coconut coffee' })
  await expect(conversation(page, /^Coconut coffee/)).toBeVisible()
  await page.keyboard.press('Enter')
  await expect(page.getByRole('heading', { name: 'Coconut coffee' })).toBeVisible()
  expect(backend.faults.requests('sessions.patch')).toEqual([])
})

test("renaming or deleting a conversation doesn't affect the one that is opened next", async ({ page, backend }) => {
  await page.goto(CARE)
  const rename = page.getByPlaceholder('Untitled Chat')
  await page.getByRole('button', { name: 'Edit chat title' }).click()
  await expect(rename).toBeFocused()
  await conversation(page, /^Recipe/).click()
  await expect(rename).toBeHidden()
  await conversation(page, /coconut/).click()
  await expect(rename).toBeHidden()

  backend.faults.delay('sessions.delete', 800)
  await conversation(page, /coconut/).hover()
  await page.getByRole('button', { name: /^Delete chat: .*coco/ }).click()
  await page.getByRole('button', { name: 'Delete', exact: true }).click()
  await conversation(page, /^Recipe/).click()
  await expect(page.getByText('Conversation deleted')).toBeVisible()
  await expect(conversation(page, /coconut/)).toBeHidden()
  await expect(page).toHaveURL(/barista-guide/)
})

test("a conversation that couldn't be deleted stays open and listed", async ({ page, backend }) => {
  await page.goto(CARE)
  await conversation(page, /coconut/).hover()
  await page
    .getByRole('button', { name: /^Delete chat/ })
    .nth(1)
    .click()
  backend.faults.delay('sessions.delete', 1000)
  await page.getByRole('button', { name: 'Delete', exact: true }).click()
  await expect.poll(() => backend.faults.requests('sessions.delete').length).toBe(1)
  backend.faults.fail('sessions.delete')
  backend.dropSockets()
  await expect(page.getByText('Failed to delete conversation')).toBeVisible()
  await expect(page).toHaveURL(CARE)
  await expect(conversation(page, /coconut/)).toBeVisible()
})

test('keeps an answer through a reconnect and a restart of the backend, without duplicates', async ({
  page,
  backend,
}) => {
  await page.goto(OPERATIONS)
  await sendMessage(page, 'show me a table')
  await expect(timeline(page).getByText('Cold drinks this week')).toBeVisible()
  await messageField(page).fill('and now')
  backend.dropSockets()
  await expect.poll(() => backend.faults.requests('connect').length).toBe(2)
  await expect(messageField(page)).toHaveText('and now')

  await backend.stop()
  await expect(page.getByText('Server Unreachable')).toBeVisible()
  await backend.listen()
  await expect(timeline(page).getByText('Ask for a single shop to see its own numbers.')).toHaveCount(1)
  await expect(status(page)).toHaveText('Ready')
  await expect(timeline(page).getByText('Cold drinks this week')).toHaveCount(1)
  await expect(timeline(page).getByText('show me a table')).toHaveCount(1)
  await expect(messageField(page)).toHaveText('and now')
  expect(history(backend).filter(({ content }) => content === 'show me a table')).toHaveLength(1)
})

test('shows the same messages in two tabs that both write', async ({ page, context, backend }) => {
  backend.stateOf(chat).pace = 0.8
  const other = await context.newPage()
  for (const tab of [page, other]) {
    await tab.goto(OPERATIONS)
    await expect(timeline(tab)).toBeVisible()
  }
  await sendMessage(page, 'check the sales')
  for (const tab of [page, other]) await expect(status(tab)).not.toHaveText('Ready')
  await sendMessage(other, 'and check the stock')
  for (const tab of [page, other]) {
    await expect(timeline(tab).getByText('Everything is in stock but one thing')).toHaveCount(2, { timeout: 20_000 })
    await expect(status(tab)).toHaveText('Ready')
    await expect(timeline(tab).getByText('check the sales')).toHaveCount(1)
    await expect(timeline(tab).getByText('and check the stock')).toHaveCount(1)
    await expect(timeline(tab).getByText('Query Stock')).toHaveCount(2)
  }
})

test('keeps a message and its file when the upload fails', async ({ page, backend }) => {
  await page.goto(CARE)
  backend.faults.fail('POST /v1/media/upload', { message: 'The disk is full', status: 507 }, { times: 1 })
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Attach file' }).click()
  await (await chooser).setFiles({ name: 'menu.txt', mimeType: 'text/plain', buffer: Buffer.from('Latte 55.000') })
  await sendMessage(page, 'here is the menu')
  await expect(page.getByRole('alert')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Remove file: menu.txt' })).toBeVisible()
  await sendMessage(page, 'here is the menu')
  await expect(status(page)).not.toHaveText('Ready')
  await expect(status(page)).toHaveText('Ready')
  await expect(page.getByRole('alert')).toBeHidden()
  await expect(timeline(page).getByText('here is the menu')).toHaveCount(1)
})

test('shows an error with "Retry" when the history or the list can\'t be loaded', async ({ page, backend }) => {
  for (const name of ['chat.history', 'sessions.list']) backend.faults.fail(name, { message: 'The disk is full' })
  await page.goto(OPERATIONS)
  const main = page.getByRole('main')
  await expect(main.getByText('The disk is full')).toHaveCount(2)
  backend.faults.clear()
  await conversations(page).getByRole('button', { name: 'Retry' }).click()
  await expect(conversation(page, /^Running the twelve/)).toBeVisible()
  await main.getByRole('button', { name: 'Retry' }).click()
  await expect(timeline(page).getByText('Anything else today?')).toBeVisible()
})

test('a long message leaves room for the conversation in a low or zoomed window', async ({ page }) => {
  await page.setViewportSize({ width: 640, height: 360 })
  await page.goto(OPERATIONS)
  await expect(page).toHaveTitle('Running the twelve shops · Chat · Tavelmir')
  await messageField(page).fill('One line\n'.repeat(20))
  expect((await timeline(page).boundingBox())?.height).toBeGreaterThan(100)
  await messageField(page).fill('')
  await page.setViewportSize({ width: 340, height: 215 })
  await expect.poll(async () => (await timeline(page).boundingBox())?.height).toBeGreaterThan(50)
})

test('shows the list in a drawer on a phone', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 800 })
  await page.goto(OPERATIONS)
  await page.getByRole('button', { name: 'Open sessions' }).click()
  const drawer = page.getByRole('dialog', { name: 'Conversations' })
  await drawer.getByRole('button', { name: /^Recipe/ }).click()
  await expect(drawer).toBeHidden()
  await expect(page.getByRole('heading', { name: 'Barista Guide' })).toBeVisible()
  await expectAccessible(page)

  await page.getByRole('button', { name: 'Open sessions' }).click()
  await expect(drawer).toBeVisible()
  await page.goBack()
  await expect(drawer).toBeHidden()
  await expect(page.getByRole('heading', { name: 'Barista Guide' })).toBeHidden()
})

test("doesn't mistake pinch zoom for an on-screen keyboard", async ({ page, context }) => {
  await page.goto(CARE)
  await expect(messageField(page)).toBeVisible()
  const browser = await context.newCDPSession(page)
  await browser.send('Emulation.setPageScaleFactor', { pageScaleFactor: 2 })
  await expect.poll(() => page.evaluate(() => visualViewport?.scale)).toBe(2)
  await settled(page)
  expect(await page.evaluate(() => document.documentElement.style.getPropertyValue('--keyboard-height'))).toBe('0px')
})

test('has no accessibility violations', async ({ page }) => {
  await page.goto('/chat')
  await expect(page.getByText('Select an AI assistant')).toBeVisible()
  await expectAccessible(page)
  await page.goto(OPERATIONS)
  await expect(timeline(page).getByText('Order both.')).toBeVisible()
  await expectAccessible(page)
})
