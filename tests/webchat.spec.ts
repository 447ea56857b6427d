import { chat } from '../backend/areas/chat'
import { webchat } from '../backend/areas/webchat'
import { LOTUS_WEBSITE } from '../backend/samples/channels'
import type { LocalBackend } from '../backend/server'
import { seriousFindings } from './accessibility'
import { allowOrigins, expect, PAGE, type Shop, test, widgetOn } from './shop'

/** The number of visitors, and the messages that they have sent. */
function received(backend: LocalBackend) {
  const visitors = [...backend.stateOf(webchat).visitors.values()]
  const messages = visitors.flatMap(({ conversation }) => conversation?.messages ?? [])
  return {
    visitors: visitors.length,
    messages: messages.filter(({ role }) => role === 'user').map((one) => one.content),
  }
}

test('answers a visitor, and restores the conversation after a reload', async ({ page, shop, backend }) => {
  const { open, sendMessage, messages, frame } = widgetOn(page)
  await open(shop.url)
  await expect(frame.getByRole('heading', { name: 'Hi there!' })).toBeVisible()
  await sendMessage('When are you open?')
  await expect(messages()).toHaveText(['When are you open?', /every day from 7:00/, /On Sundays/])

  await open(shop.url)
  await expect(messages()).toHaveText(['When are you open?', /every day from 7:00/, /On Sundays/])
  expect(received(backend)).toEqual({ visitors: 1, messages: ['When are you open?'] })
})

for (const [site, locks, visitors] of [
  // Without locks, tabs that open at the same moment may each create a visitor.
  ['url', 'without', expect.any(Number)],
  ['secureUrl', 'with', 1],
] as const)
  test(`sends each message of three tabs once after a disconnection, ${locks} locks`, async ({
    context,
    shop,
    backend,
  }) => {
    const tabs = await Promise.all(
      ['one', 'two', 'three'].map(async (name) => {
        const widget = widgetOn(await context.newPage())
        await widget.open(shop[site])
        return { name, ...widget }
      }),
    )
    await backend.stop()
    for (const { sendMessage, name } of tabs) await sendMessage(`Question ${name}`)
    for (const { status } of tabs) await expect(status).toHaveText('Reconnecting')
    await backend.listen()
    for (const { messages, status } of tabs) {
      await expect(messages('Question')).toHaveCount(3)
      await expect(status).toHaveText('Online')
    }
    const questions = received(backend)
    questions.messages.sort()
    expect(questions).toEqual({ visitors, messages: ['Question one', 'Question three', 'Question two'] })
  })

test('sends lost messages again, and drops those that the server rejects', async ({ page, shop, backend }) => {
  const route = 'POST /public/webchat/:channel/messages'
  backend.stateOf(webchat).settings.request_timeout_seconds = 0.5
  const { open, sendMessage, messages, frame, status } = widgetOn(page)
  await open(shop.url)

  // The server accepts the message, but its response arrives too late.
  backend.faults.delay(route, 800)
  await sendMessage('late')
  await expect(frame.getByRole('alert')).toContainText('Could not connect. Please try again.')
  backend.faults.clear()
  backend.faults.fail(route, { status: 503 }, { times: 2 })
  await sendMessage('busy')
  await expect(messages(/late|busy/)).toHaveText(['late', 'busy'])

  backend.faults.fail(route, { status: 422 }, { times: 1 })
  await sendMessage('refused')
  await expect(status).toHaveText('Reconnecting')
  await sendMessage('next')
  await expect(messages('next')).toBeVisible()
  await expect(status).toHaveText('Online')
  expect(received(backend).messages).toEqual(['late', 'busy', 'next'])
})

test("becomes a new visitor when the server doesn't know the old one, and still sends queued messages", async ({
  page,
  shop,
  backend,
}) => {
  const { open, sendMessage, messages } = widgetOn(page)
  await open(shop.url)
  await sendMessage('Do you deliver?')
  await expect(messages()).toHaveText(['Do you deliver?', /within two days/])
  await backend.stop()
  await sendMessage('When are you open?')
  backend.stateOf(webchat).visitors.clear()
  await backend.listen()
  await expect(messages()).toHaveText(['When are you open?', /every day/, /On Sundays/])
})

test('continues after the staff have cleared or deleted the conversation', async ({ page, shop, backend }) => {
  const { open, sendMessage, messages } = widgetOn(page)
  await open(shop.url)
  await sendMessage('Do you deliver?')
  await expect(messages()).toHaveText(['Do you deliver?', /within two days/])
  const { conversations } = backend.stateOf(chat)
  const [visitor] = backend.stateOf(webchat).visitors.values()
  const conversation = visitor?.conversation?.session
  if (conversation) conversation.messages = []
  await sendMessage('When are you open?')
  await expect(messages().last()).toHaveText(/On Sundays/)
  if (conversation) conversation.messages = []
  conversations.delete(conversation?.key ?? '')
  await sendMessage('What does a coffee cost?')
  await expect(messages().last()).toHaveText(/Cầu Đất roast/)
  await open(shop.url)
  await expect(messages()).toHaveText(['What does a coffee cost?', /55,000/, /Cầu Đất roast/])
})

test("doesn't open on a site that the channel doesn't allow", async ({ context, shop, backend }) => {
  allowOrigins(backend, 'https://shop.example')
  const page = await context.newPage()
  const { launcher, panel } = widgetOn(page)
  await page.goto(shop.url)
  await launcher.click()
  await page.waitForTimeout(1000)
  await expect(panel).toBeHidden()
  const config = `${backend.url}/public/webchat/${LOTUS_WEBSITE}/config`
  const status = await page.evaluate(async (address) => (await fetch(address)).status, config)
  expect(status).toBe(403)
  expect(received(backend).visitors).toBe(0)
})

test('sends messages that were written just before a reload, even while another tab locks the queue', async ({
  page,
  shop,
  backend,
}) => {
  const { open, sendMessage, messages } = widgetOn(page)
  await open(shop.secureUrl)
  await page.evaluate((queue) => {
    void navigator.locks.request(queue, () => new Promise(() => {}))
  }, `tavelmir:webchat:${backend.url}:${LOTUS_WEBSITE}`)
  const bothArrived = page.evaluate(
    () => new Promise((done) => addEventListener('message', ({ data }) => data.content === 'two' && done(null))),
  )
  await sendMessage('one')
  await sendMessage('two')
  await bothArrived
  await open(shop.secureUrl)
  await expect(messages(/one|two/)).toHaveText(['one', 'two'])
  expect(received(backend).messages).toEqual(['one', 'two'])
})

test('stays on a site that replaces its pages without a reload', async ({ page, shop }) => {
  const { open, sendMessage, messages, launcher, field } = widgetOn(page)
  await open(shop.url)
  await sendMessage('Do you deliver?')
  await expect(messages()).toHaveText(['Do you deliver?', /within two days/])
  // Such sites keep a copy of the previous page, run the scripts of the next one, and later restore the copy.
  await page.evaluate(() => {
    const [snippet] = document.scripts
    const swapTo = (body: Node) => {
      const script = document.createElement('script')
      for (const { name, value } of snippet?.attributes ?? []) script.setAttribute(name, value)
      document.body.replaceWith(body)
      document.body.append(script)
      return new Promise((done) => script.addEventListener('load', done))
    }
    const copy = document.body.cloneNode(true)
    return swapTo(document.createElement('body')).then(() => swapTo(copy))
  })
  await expect(launcher).toHaveCount(1)
  await launcher.click()
  await expect(field).toBeFocused()
  await expect(messages()).toHaveText(['Do you deliver?', /within two days/])
})

test('stays open when a site replaces its body, if the script is in the head', async ({ page, shop }) => {
  shop.html = shop.html.replace(/(<h1>.*<\/h1>)(.*)/, '$2$1')
  const { open, sendMessage, messages, launcher } = widgetOn(page)
  await open(shop.url)
  await sendMessage('Do you deliver?')
  await page.evaluate(() => document.body.replaceWith(document.createElement('body')))
  await expect(messages()).toHaveText(['Do you deliver?', /within two days/])
  await launcher.click()
  await expect(launcher).toHaveAttribute('aria-expanded', 'false')
})

test('opens as soon as its frame loads at the second attempt', async ({ page, shop }) => {
  const { launcher, panel, field } = widgetOn(page)
  await page.route('**/webchat-frame.html*', (route) => route.abort(), { times: 1 })
  await page.goto(shop.url)
  await launcher.click()
  await expect(launcher).toBeVisible()
  await expect(panel).toBeHidden()
  await expect(field).toBeFocused()
})

test("doesn't take the focus if the visitor is typing elsewhere when it has loaded", async ({ page, shop }) => {
  shop.html += '<input aria-label="Search">'
  const { launcher, panel, field, status } = widgetOn(page)
  await page.route('**/webchat-frame.html*', async (route) => {
    await new Promise((done) => setTimeout(done, 1000))
    await route.continue()
  })
  await page.goto(shop.url, { waitUntil: 'commit' })
  await launcher.click()
  const search = page.getByLabel('Search')
  await search.pressSequentially('beans')
  await expect(panel).toBeVisible()
  await expect(status).toHaveText('Online')
  await expect(field).toBeEnabled()
  await page.keyboard.type(' from Da Lat')
  await expect(search).toHaveValue('beans from Da Lat')
})

test('accepts messages only from its own frame', async ({ page, shop }) => {
  const { open, panel, sendMessage, messages } = widgetOn(page)
  await open(shop.url)
  await page.evaluate(() => {
    const messages =
      "parent.postMessage({ type: 'send', content: 'forged' }, '*'); parent.postMessage({ type: 'close' }, '*')"
    const stranger = document.createElement('iframe')
    stranger.srcdoc = `<script>${messages}</script>`
    document.body.append(stranger)
    return new Promise((done) => stranger.addEventListener('load', done))
  })
  await sendMessage('Do you deliver?')
  await expect(messages()).toHaveText(['Do you deliver?', /within two days/])
  await expect(panel).toBeVisible()
})

test('is in Vietnamese by default, and repeats a failed start on request', async ({ page, shop, backend }) => {
  shop.html = shop.html.replace('data-lang="en"', '')
  backend.faults.fail('GET /public/webchat/:channel/config', {}, { times: 1 })
  await page.goto(shop.url)
  await page.getByRole('button', { name: 'Mở trò chuyện hỗ trợ' }).click()
  const { frame } = widgetOn(page)
  await expect(frame.getByRole('status')).toHaveText('Tạm gián đoạn')
  await expect(frame.getByLabel('Nhập tin nhắn')).toBeDisabled()
  await frame.getByRole('button', { name: 'Thử lại' }).click()
  await expect(frame.getByRole('status')).toHaveText('Đang trực tuyến')
  await frame.getByLabel('Nhập tin nhắn').fill('Quán có giao hàng không?')
  await frame.getByRole('button', { name: 'Gửi tin nhắn' }).click()
  await expect(frame.getByText('giao trong hai ngày')).toBeVisible()
})

const SURROUNDINGS: Record<string, (shop: Shop, backend: LocalBackend) => void> = {
  'a strict content security policy': (shop, { url }) => {
    const rules = ["default-src 'none'", "require-trusted-types-for 'script'"]
    for (const kind of ['script', 'frame', 'connect']) rules.push(`${kind}-src ${url}`)
    shop.headers['content-security-policy'] = rules.join('; ')
  },
  'blocked storage': (shop) => {
    const block = "Object.defineProperty(window, 'localStorage', { get() { throw new Error('blocked') } })"
    shop.html = `<!doctype html><script>${block}</script>${shop.html}`
  },
  'styles for all elements': (shop) => {
    const grab = 'width: 500px !important; margin: 9px !important; transform: scale(2) !important'
    const rules = `body * { ${grab}; display: block !important } body *::after { content: "!" !important; font-size: 99px }`
    shop.html = `<!doctype html><style>${rules} body { display: flex; gap: 50px }</style>${shop.html}`
  },
}

for (const [surroundings, prepare] of Object.entries(SURROUNDINGS))
  test(`works and looks the same with ${surroundings}`, async ({ page, shop, backend }) => {
    prepare(shop, backend)
    const { open, sendMessage, messages, launcher, panel } = widgetOn(page)
    await open(shop.url)
    await sendMessage('Do you deliver?')
    await expect(messages()).toHaveText(['Do you deliver?', /within two days/])
    await page.mouse.move(0, 0)
    await expect.poll(() => launcher.boundingBox()).toEqual({ x: 1282, y: 782, width: 58, height: 58 })
    await expect.poll(() => panel.boundingBox()).toEqual({ x: 948, y: 190, width: 392, height: 580 })
    await expect(launcher).toHaveCSS('background-color', 'rgb(15, 107, 79)')
  })

test('can be used by keyboard and screen reader', async ({ page, shop }) => {
  const { launcher, field, frame, sendMessage, messages } = widgetOn(page)
  await page.goto(shop.url)
  await page.keyboard.press('Tab')
  await expect(launcher).toBeFocused()
  await expect(launcher).toHaveCSS('box-shadow', /0px 0px 0px 3px/)
  await expect(launcher).toHaveAttribute('aria-expanded', 'false')
  await page.keyboard.press('Enter')
  await expect(field).toBeFocused()
  await sendMessage('Do you deliver?')
  await expect(frame.getByRole('log').locator(messages(/two days/))).toBeVisible()
  for (const one of page.frames()) expect(await seriousFindings(one)).toEqual([])
  await page.keyboard.press('Escape')
  await expect(launcher).toBeFocused()
  await expect(launcher).toHaveAttribute('aria-expanded', 'false')
})

test('fills the screen of a phone, above its keyboard', async ({ page, shop }) => {
  await page.setViewportSize({ width: 480, height: 800 })
  await page.addInitScript(() => {
    const viewport = Object.assign(new EventTarget(), { height: 800, offsetTop: 0 })
    Object.defineProperty(window, 'visualViewport', { value: viewport })
  })
  const { open, launcher, panel, frame, field } = widgetOn(page)
  await open(shop.url)
  await expect.poll(() => panel.boundingBox()).toEqual({ x: 0, y: 0, width: 480, height: 800 })
  await expect(launcher).toBeHidden()
  await expect(frame.getByRole('heading', { level: 1 })).toBeFocused()

  await page.evaluate(() => {
    Object.assign(visualViewport as object, { height: 430.4, offsetTop: 60 })
    visualViewport?.dispatchEvent(new Event('resize'))
  })
  expect(await panel.boundingBox()).toEqual({ x: 0, y: 60, width: 480, height: 430 })
  await expect(field).toBeInViewport({ ratio: 1 })

  await frame.getByRole('button', { name: 'Minimize chat' }).click()
  await expect(launcher).toBeFocused()
  await page.setViewportSize({ width: 481, height: 800 })
  await launcher.click()
  await expect(launcher).toBeVisible()
  await expect(field).toBeFocused()
})

test.describe('with the inbox', () => {
  test.use({ signedInAs: 'owner' })

  test('a visitor is answered by staff in the inbox, and by the AI again afterwards', async ({
    page,
    context,
    shop,
  }) => {
    await page.goto('/customer-connections')
    await page.getByRole('button', { name: 'Add Customer Channel' }).click()
    const form = page.getByRole('dialog')
    await form.getByRole('button', { name: /^Website Chat/ }).click()
    await form.getByLabel('Channel Name').fill('Beans')
    await form.getByLabel('Allowed websites').fill(shop.url)
    await form.getByRole('button', { name: 'Create' }).click()
    await page.getByRole('button', { name: 'Beans', exact: true }).click()
    const snippet = await page.getByRole('textbox', { name: 'Website embed code' }).inputValue()
    shop.html = PAGE + snippet.replace('defer', 'data-lang="en" defer')
    await page.goto('/customer-inbox')
    const inbox = page.getByRole('region', { name: 'Conversations' })
    await expect(inbox.getByRole('button', { name: /^Mai|^Chị Mai/ })).toBeVisible()

    const { open, sendMessage, messages } = widgetOn(await context.newPage())
    await open(shop.url)
    await sendMessage('Do you deliver?')
    await expect(messages()).toHaveText(['Do you deliver?', /within two days/])
    await inbox.getByRole('button', { name: /^Visitor/ }).click()
    const transcript = page.getByRole('region', { name: 'Messages' })
    await expect(transcript.getByText(/within two days/)).toBeVisible()

    const reply = page.getByRole('textbox', { name: 'Reply to customer' })
    // An event tells the inbox that the new channel is connected. The next regular refetch would be too late.
    await expect(reply).toBeEditable({ timeout: 10_000 })
    await reply.fill('Olivia here. To where?')
    await page.getByRole('button', { name: 'Take over and send' }).click()
    await expect(messages().last()).toHaveText('Olivia here. To where?')
    await sendMessage('When are you open?')
    await expect(transcript.getByText('When are you open?')).toBeVisible()
    await reply.fill('Until ten.')
    await page.getByRole('button', { name: 'Send reply' }).click()
    await expect(messages()).toHaveText([/./, /./, 'Olivia here. To where?', 'When are you open?', 'Until ten.'])

    await page.getByRole('button', { name: 'Return to AI' }).click()
    await expect(page.getByRole('button', { name: 'Take over and send' })).toBeVisible()
    await sendMessage('What does a coffee cost?')
    await expect(messages().last()).toHaveText(/Cầu Đất roast/)
    await expect(transcript.getByText(/Cầu Đất roast/)).toBeVisible()
  })
})
