import type { Page } from '@playwright/test'
import { agentPath, aiDataPath, careCampaignPath, inboxPath } from '../app/renderer/foundation/routes'
import { customerWrites, inbox } from '../backend/areas/inbox'
import { recordAnnouncements } from './announcements'
import { expect, test } from './app'
import { messageField, OPERATIONS } from './conversation'

async function pressEnter(page: Page, role: 'button' | 'option' | 'combobox', name: string | RegExp) {
  const control = page.getByRole(role, { name }).first()
  await expect(control).toBeEnabled()
  await control.press('Enter')
}

test('an inbox, an order and an approval can be used with a screen reader alone', async ({ page, backend }) => {
  const { readAnnouncements, expectAnnounced } = await recordAnnouncements(page)

  await page.goto('/customer-inbox')
  await expect(page.getByRole('main', { name: 'Inbox' })).toBeFocused()
  await expect(page.getByRole('heading', { level: 1, name: 'Inbox' })).toBeAttached()
  await pressEnter(page, 'button', 'Awaiting reply')
  await expectAnnounced(/^\d+ conversations?$/)
  const complaint = page.getByRole('button', { name: /^Chị Mai - văn phòng Q1/ })
  await expect(complaint).toHaveAccessibleDescription(/^Waiting for a reply: .+\. \S/)
  await pressEnter(page, 'button', /^Emma Carter/)
  await expect(page.getByRole('region', { name: 'Messages' })).toContainText('price list')
  const { state, send } = { state: backend.stateOf(inbox), send: backend.send.bind(backend) }
  customerWrites({ state, send }, 'talk-wedding', 'Is the terrace free in May?')
  await expectAnnounced('Emma Carter: Is the terrace free in May?')
  // F6 skips all messages.
  await page.keyboard.press('F6')
  await expect(page.getByRole('heading', { name: 'Emma Carter' }).first()).toBeFocused()
  await page.keyboard.press('F6')
  await expect(page.getByRole('textbox', { name: 'Reply to customer' })).toBeFocused()
  await page.keyboard.type('It is.')
  await pressEnter(page, 'button', 'Take over and send')
  await expectAnnounced('Reply delivered to customer channel')
  await pressEnter(page, 'button', 'Return to AI')
  await expectAnnounced('Conversation returned to AI')
  await expect(page.getByRole('region', { name: 'Conversation detail' })).toBeFocused()

  await page.goto('/sessions')
  await expect(page.getByRole('row', { name: 'Running the twelve shops' })).toBeVisible()
  expect(await readAnnouncements()).not.toContainEqual(expect.stringMatching(/results?$/))
  await page.getByRole('searchbox').fill('Lê Thanh Mai')
  await expectAnnounced(/^[1-9]\d* results$/)
  await page.getByRole('searchbox').fill('nobody at all')
  await expectAnnounced('0 results')

  await page.goto('/agents')
  await page.getByRole('searchbox').fill('barista')
  await expectAnnounced('1 result')
  expect((await readAnnouncements()).filter((text) => /\b1\b/.test(text))).toHaveLength(1)

  await page.goto('/orders')
  await pressEnter(page, 'button', 'Next page')
  await expectAnnounced(/^Page 2 of \d+$/)
  await page.goto('/orders/new')
  await page.getByRole('searchbox', { name: 'Product' }).fill('Phin filter')
  await page.getByRole('searchbox', { name: 'Product' }).press('Enter')
  await expectAnnounced(/^Phin/)
  await pressEnter(page, 'combobox', 'Variant')
  await pressEnter(page, 'option', /-/)
  await pressEnter(page, 'button', 'Add Product')
  await expectAnnounced(/^Added: .*phin/i)
  await expect(page.getByRole('button', { name: 'Remove' })).toHaveAccessibleDescription(/phin/i)

  await page.goto(OPERATIONS)
  await messageField(page).fill('plan the opening')
  await messageField(page).press('Enter')
  await expect(page.getByRole('main').getByRole('status').first()).toHaveText('Waiting for your approval')
  await expectAnnounced('Waiting for your approval: Pay 6.1 million VNĐ to two suppliers')
  // The states of a run and the end of each step aren't announced.
  expect(await readAnnouncements()).not.toContainEqual(expect.stringMatching(/Thinking|Responding|Ready|ended/))
  await pressEnter(page, 'button', 'Approve')
  await expectAnnounced('Execution task updated')
  await expect(page.getByRole('region', { name: 'Execution task' }).last()).toBeFocused()
})

test('the buttons of a list are described by their row, unless their name already contains it', async ({ page }) => {
  await page.goto(aiDataPath('dataset-suppliers'))
  await page.getByRole('tab', { name: 'Schema' }).click()
  const schema = page.getByRole('tabpanel', { name: 'Schema' })
  await expect(schema.getByRole('button', { name: 'Archive' }).last()).toHaveAccessibleDescription('Terms')
  await page.goto(agentPath('agent-barista'))
  await expect(page.getByRole('switch', { name: 'Returns and refunds' })).toHaveAccessibleDescription('')
})

test('texts in another language than the page have a lang attribute', async ({ page }) => {
  await page.goto(inboxPath('talk-sour-coffee'))
  const languageOf = (text: string) =>
    page
      .getByText(text, { exact: true })
      .last()
      .evaluate((element) => element.closest('[lang]')?.getAttribute('lang'))
  await expect(page.getByRole('region', { name: 'Messages' }).locator('p[lang=vi]')).not.toHaveCount(0)
  expect(await languageOf('Chị Mai - văn phòng Q1')).toBe('vi')
  // The screen is also titled with the name of the open conversation. Its own texts stay English.
  expect(await languageOf('Mine')).toBe('en')
})

test('moves the focus to the new or opened content, and back', async ({ page }) => {
  const focused = page.locator(':focus')
  await page.goto(careCampaignPath('care-quote'))
  await pressEnter(page, 'button', 'Add message')
  await expect(focused).toHaveRole('textbox')
  await expect(focused).toHaveValue('')
  await expect(page.getByRole('group', { name: /4$/ }).locator(focused)).toBeAttached()

  await page.setViewportSize({ width: 390, height: 844 })
  await page.goto('/customer-inbox')
  const row = page.getByRole('button', { name: /^Emma Carter/ })
  await row.press('Enter')
  await expect(page.getByRole('button', { name: 'Back' })).toBeFocused()
  await page.keyboard.press('Enter')
  await expect(row).toBeFocused()
})

test('a tool of an assistant can be switched off with fewer than 40 key presses', async ({ page, backend }) => {
  // The first request for the code of F6 fails.
  await page.route('**/assets/parts-key-*.js', (route) => route.abort(), { times: 1 })
  await page.goto(agentPath('agent-barista'))
  await expect(page.getByRole('switch', { name: 'Default AI Assistant' })).toBeVisible()
  // The hint about F6 appears after several presses of Tab.
  await expect(async () => {
    await page.keyboard.press('Tab')
    expect(await page.getByText('F6 leads to the next part of the page').count()).toBe(1)
  }).toPass({ intervals: [50] })
  await page.getByRole('main').focus()
  let presses = 0
  /** Presses the key until the focused element's name starts with `name`. */
  async function go(key: string, name: string) {
    const read = () => page.evaluate(() => document.activeElement?.ariaLabel ?? document.activeElement?.textContent)
    for (let tries = 0; tries < 30 && !(await read())?.startsWith(name); tries += 1, presses += 1)
      await page.keyboard.press(key)
    expect(await read()).toContain(name)
  }
  await go('F6', 'Advanced settings')
  // F6 skips collapsed sections.
  await page.keyboard.press('F6')
  await expect(page.getByRole('button', { name: 'Save Changes' })).toBeFocused()
  await page.keyboard.press('Shift+F6')
  await page.keyboard.press('Enter')
  await go('F6', 'Tool Permissions')
  await go('Tab', 'Knowledge Base')
  await page.keyboard.press('Space')
  await go('F6', 'Save Changes')
  await page.keyboard.press('Enter')
  await expect
    .poll(() => backend.faults.requests('agents.update').length + backend.faults.requests('PUT /v1/agents/:id').length)
    .toBe(1)
  expect(presses).toBeLessThan(40)
})
