import { readFileSync } from 'node:fs'
import type { Locator, Page } from '@playwright/test'
import type { Role } from '../backend/area'
import type { LocalBackend } from '../backend/server'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'
import { CARE } from './conversation'

const PHOTO = { name: 'cup.jpg', mimeType: 'image/jpeg', buffer: readFileSync('backend/samples/media/latte.jpg') }

/** Where people write: the address, what is pressed there, and the field. A new form joins by a line. */
const FORMS = `
  /administration > Invite Member > Email
  /administration > Tổng kết hội thoại > Message threshold
  /agents > Create AI assistant > Display Name *
  /agents/agent-care > Advanced > Keep Last Messages
  /agents/agent-care > Display Name
  /agents/agent-care > Hooks > Create hook > Name
  /agents/agent-care > How the assistant should work
  /agents/agent-care > Instances > Nguyễn Thị Mai > USER.md — zalo:8801234567890
  /agents/agent-care > Not Set > Checklist (HEARTBEAT.md)
  /agents/summon > Business name *
  /ai-data > New dataset > Name
  /ai-data > New record > Name
  /ai-data > Schema > Add field > Name
  /ai-data > Settings > Max datasets per team
  /api-keys > Create API Key > Name
  /billing > Buy New Organization > New Organization Name
  /channels > Add Internal Channel > Telegram Interactive > Channel Name *
  /channels/channel-lotus-club > Advanced > HTTP Proxy
  /channels/channel-lotus-club > Credentials > Edit value > Bot Token Saved
  /channels/channel-lotus-club > Display Name
  /channels/channel-lotus-club > Groups > Chat ID (e.g. -100123456) or *
  /channels/channel-lotus-club > Managers > Group ID *
  /chat > Recipe for a litre > Edit chat title > Edit chat title
  /chat > Recipe for a litre > Send a message... (Shift+Enter for new line)
  /cli-credentials > AI Assistant Grants > Override tips
  /cli-credentials > Add Credential > Tips
  /cli-credentials > Edit > Tips
  /cli-credentials > User Credentials > Edit > Variable value
  /contacts > Select > Merge > Create new user > Display Name
  /cron > New Scheduled Task > Display name
  /cron/job-sunday-letter > Message
  /customer-connections > Add > API Chat > Webhook URL (HTTPS) *
  /customer-inbox/talk-wedding > Create customer > Display name
  /customer-inbox/talk-wedding > Edit nickname > Nickname
  /customer-inbox/talk-wedding > Reply to customer
  /customers > Create customer > Display name
  /customers > Edit > Display name
  /customers > View detail > Edit > Display name
  /customers > View detail > Edit note > Note content
  /customers > View detail > Write an internal note...
  /customers/care-campaigns > Create sequence > Sequence name
  /customers/care-campaigns/care-quote > Sequence name
  /hooks > Create hook > Name
  /hooks > Create hook > prompt > Prompt Template
  /hooks > Edit > Name
  /knowledge > Add source > Title
  /knowledge > Update > Title
  /memory > AI Assistant > Order Desk > Create > Content
  /memory > rules/delivery.md > Content
  /orders > Edit Order > Recipient Name *
  /orders/new > Recipient Name *
  /product-catalog > New product > Name *
  /product-catalog > Sales data sync > Add sync connection > Store or account ID
  /product-catalog > Select Egg coffee > Quick bulk update > New category
  /product-catalog/cf-dua > (+) Thêm sỉ > Add wholesale tier > Wholesale Price
  /product-catalog/cf-dua > Add manual variant > Variant Code *
  /product-catalog/cf-dua > Add new option > Option name *
  /product-catalog/cf-dua > Apply bulk price > Retail Price
  /product-catalog/cf-dua > Edit information > Name *
  /product-catalog/cf-dua > Media > Sửa > Mô tả ảnh (Alt text)
  /product-catalog/cf-dua > Notes > Chỉnh sửa > Ghi chú nội bộ
  /product-catalog/cf-dua > Sửa S > Tên hiển thị
  /sessions > Running the twelve shops > Rename conversation > Rename conversation
  /skills > Edit > Name
  /tts > API Base URL
  /tts > Text to synthesize
  /wallet > Set budget > Daily limit in VND (enter 0 for unlimited)
  /zalo-accounts > Account settings > New proxy address (optional)
  /zalo-accounts > Add account > Account name
`

/** Where nothing is lost but a question: searches, tries, and a name that is saved when one goes on. */
const QUESTIONS = `
  /cron > Rename scheduled task > Rename scheduled task
  /hooks/hook-orders-log > Test > Raw user message
  /knowledge > Search > Search the Team library...
  /memory > AI Assistant > Order Desk > Search > Enter search query...
  /product-catalog/cf-dua > AI & Knowledge > Agent test console
  /wallet > Top up wallet > Or enter custom amount (VND)
  /zalo-accounts > Phone number
`

const TYPED = '17'

/** What has to be answered: the way to any screen, and whether payments are taken at all. */
const ALWAYS_ANSWERED = ['connect', 'account.status', 'tenants.mine', 'GET /v1/billing/config']

for (const form of `${FORMS.trim()}\n${QUESTIONS.trim()}`.split('\n')) {
  test(`what is typed outlasts a closed laptop: ${form.trim()}`, async ({ page, backend }) => {
    await page.clock.install()
    const field = await type(page, form)
    expect(await isHeld(page)).toBe(!QUESTIONS.includes(form))
    await backend.stop()
    await expect(field).toBeHidden()
    // Longer than the cache keeps what nobody watches.
    await page.clock.fastForward('10:00')
    // It comes back while its data doesn't.
    for (const { name } of backend.steering.calls()) if (!ALWAYS_ANSWERED.includes(name)) backend.steering.fail(name)
    await backend.listen()
    await page.evaluate(() => window.dispatchEvent(new Event('online')))
    await expect(field).toBeVisible()
    await expectTyped(field)
  })
}

/** Whether whoever leaves the page is asked first. */
const isHeld = (page: Page) =>
  page.evaluate(() => !window.dispatchEvent(new Event('beforeunload', { cancelable: true })))

async function type(page: Page, form: string): Promise<Locator> {
  const [path = '', ...names] = form.split('>').map((part) => part.trim())
  const label = names.pop() ?? ''
  await page.goto(path)
  for (const name of names) {
    const screen = page.locator('main, [role=dialog], [role=listbox]')
    const controls = (['button', 'tab', 'link', 'radio', 'checkbox', 'combobox', 'option'] as const).map((role) =>
      screen.getByRole(role, { name }),
    )
    await controls
      .reduce((one, other) => one.or(other))
      .first()
      .click()
  }
  const field = page
    .getByRole('textbox', { name: label, exact: true })
    .or(page.getByRole('spinbutton', { name: label, exact: true }))
    .or(page.getByRole('searchbox', { name: label, exact: true }))
    .or(page.getByRole('combobox', { name: label, exact: true }))
    .first()
  await field.fill(TYPED)
  return field
}

async function expectTyped(field: Locator) {
  if (await field.evaluate((element) => 'value' in element)) await expect(field).toHaveValue(TYPED)
  else await expect(field).toHaveText(TYPED)
}

/** Fields that are emptied by their save, the button that sends them, and what it asks of the backend. */
const EMPTIED = [
  ['/agents/agent-care > Permissions > User', 'Add rule', 'config.permissions.grant'],
  [
    '/channels/channel-lotus-club > Credentials > Bot Token Saved',
    'Update Credentials',
    'PUT /v1/channels/instances/:id',
  ],
  [
    '/channels/channel-lotus-club > Managers > -1001482236 > User ID *',
    'Add',
    'POST /v1/channels/instances/:id/writers',
  ],
  [
    '/channels/channel-pos-tablets > Credentials > Webhook Signing Secret Saved',
    'Update Credentials',
    'PUT /v1/channels/instances/:id',
  ],
] as const

for (const [form, save, request] of EMPTIED) {
  test(`a field that its save empties keeps what was typed meanwhile: ${form}`, async ({ page, backend }) => {
    const field = await type(page, form)
    const release = backend.steering.hold(request)
    const button = page.getByRole('button', { name: save, exact: true })
    await button.click()
    await field.fill('18')
    await release()
    await expect(button).not.toHaveAttribute('aria-busy', 'true')
    await expect(field).toHaveValue('18')
    expect(backend.steering.calls(request)).toHaveLength(1)
  })
}

/** What outlives its screen, but not the session: how it is begun, and the question that it raises. */
const HELD: Record<string, { begin: (page: Page, backend: LocalBackend) => Promise<unknown>; question: string }> = {
  'a message in the chat': {
    begin: (page) => type(page, `${CARE} > Send a message... (Shift+Enter for new line)`),
    question: 'Leave without sending?',
  },
  'a reply to a customer': {
    begin: (page) => type(page, '/customer-inbox/talk-wedding > Reply to customer'),
    question: 'Leave without sending?',
  },
  'a file of a message that already stands in the conversation': {
    async begin(page, backend) {
      backend.steering.hold('POST /v1/media/upload')
      await page.goto(CARE)
      await page.locator('input[type=file]').last().setInputFiles(PHOTO)
      await page.getByRole('button', { name: 'Send message', exact: true }).click()
    },
    question: 'Leave before it has arrived?',
  },
  'photos of a product': {
    async begin(page, backend) {
      backend.steering.hold('POST /v1/product-catalog/media/uploads')
      await page.goto('/product-catalog/cf-dua')
      await page.getByRole('tab', { name: 'Media' }).click()
      await page.getByLabel('Upload images').setInputFiles(PHOTO)
      await page.keyboard.press('Escape')
    },
    question: 'Leave before it has arrived?',
  },
  'variants of a product': {
    async begin(page, backend) {
      await page.goto('/product-catalog/cf-dua')
      await page.getByRole('button', { name: 'Add new option' }).click()
      await page.getByLabel('Option name *').fill('Size')
      await page.getByLabel('Values *').pressSequentially('S,M,')
      await page.getByRole('button', { name: 'Add', exact: true }).click()
      backend.steering.hold('POST /v1/product-catalog/products/:id/variants')
      await page.getByRole('button', { name: /^Generate all/ }).click()
      await page.keyboard.press('Escape')
    },
    question: 'Leave before it has arrived?',
  },
}

for (const [name, { begin, question }] of Object.entries(HELD)) {
  test(`nobody leaves the session unasked while it holds ${name}`, async ({ page, backend }) => {
    await begin(page, backend)
    const menu = page.getByRole('button', { name: /^Account menu/ })
    const asked = page.getByRole('dialog', { name: question })
    await page.getByRole('navigation').getByRole('link', { name: 'Hooks' }).click()
    await expect(page.getByRole('heading', { level: 1, name: 'Hooks' })).toBeVisible()
    expect(await isHeld(page)).toBe(true)

    await menu.click()
    await page.getByRole('menuitem', { name: 'Sign out' }).click()
    await asked.getByRole('button', { name: /^(Keep editing|Stay here)$/ }).click()
    await expect(asked).toBeHidden()
    await menu.click()
    await page.getByRole('menuitemradio', { name: 'River Books' }).click()
    await asked.getByRole('button', { name: /leave/i }).click()
    await expect(menu).toContainText('River Books')
    await expect(page.getByRole('heading', { level: 1, name: 'Dashboard' })).toBeVisible()
  })
}

test('whose role is lowered while a form is open hears of it before they are led away', async ({ page, backend }) => {
  const field = await type(page, '/hooks > Create hook > Name')
  const lower = (role: Role) => {
    Object.assign(backend.accounts.members[0] ?? {}, { role })
    backend.dropSockets()
  }
  lower('operator')
  const notice = page.getByRole('dialog', { name: 'You are no longer an administrator here' })
  await notice.getByRole('button', { name: 'Stay and copy' }).click()
  await expect(notice).toBeHidden()
  await expectTyped(field)
  await expect(page.getByText('You are now: Operator')).toBeVisible()
  lower('viewer')
  await notice.getByRole('button', { name: 'Go on to the chat' }).click()
  await expect(page).toHaveURL('/chat')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

for (const account of ['owner', 'admin'] as const) {
  const finding = account === 'owner' ? 'finds' : "doesn't find"
  test(`when the server ends the session of the owner, the ${account} ${finding} what was typed`, async ({
    page,
    backend,
  }) => {
    const field = await type(page, '/hooks > Create hook > Name')
    backend.accounts.expireTokens()
    // As when the password was changed elsewhere.
    backend.steering.fail('POST /v1/user-auth/refresh', { code: 'UNAUTHORIZED' })
    backend.dropSockets()
    await expect(page.getByText('You have been signed out')).toBeVisible()
    await expect(field).toBeHidden()
    await expectAccessible(page)
    await page.getByLabel('E-mail address').fill(`${account}@example.com`)
    await page.getByLabel('Password', { exact: true }).fill('demo')
    await page.keyboard.press('Enter')
    if (account === 'owner') await expectTyped(field)
    else await expect(page.getByRole('heading', { level: 1, name: 'Hooks' })).toBeVisible()
    await expect(field).toBeVisible({ visible: account === 'owner' })
  })
}

test('who signs out in one tab finds what they were typing in another', async ({ page, context, backend }) => {
  const field = await type(page, '/hooks > Create hook > Name')
  const other = await context.newPage()
  await other.goto('/overview')
  await other.getByRole('button', { name: /^Account menu/ }).click()
  await other.getByRole('menuitem', { name: 'Sign out' }).click()
  await expect(page.getByText('You have been signed out')).toBeVisible()
  await expect(field).toBeHidden()
  await page.getByLabel('E-mail address').fill('owner@example.com')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await page.keyboard.press('Enter')
  await expectTyped(field)
  await expect(field).toBeVisible()
  expect(backend.steering.calls('POST /v1/user-auth/logout')).toHaveLength(1)
})
