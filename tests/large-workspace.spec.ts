import type { ChatHistoryMessage } from '../app/renderer/chat/chat-message'
import { agentPath, customerPath, ROUTES } from '../app/renderer/foundation/routes'
import { chat } from '../backend/areas/chat'
import { customers } from '../backend/areas/customers'
import { OPERATIONS_KEY } from '../backend/samples/conversations'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'
import { OPERATIONS } from './conversation'
import { fillWorkspace } from './large-workspace'

// In a workspace of a hundred shops, the first response never contains a complete list.
test.beforeEach(({ backend }) => fillWorkspace(backend))

test('the last of 500 channels is shown everywhere', async ({ page }) => {
  await page.goto('/channels')
  const failed = page.getByRole('listitem').filter({ hasText: 'Shop 500' })
  await expect(failed).toContainText('Token expired')
  await expect(page.getByText('500 items')).toBeVisible()

  await page.goto('/zalo-accounts')
  await expect(page.getByText('Shop 500')).toBeVisible()
  await page.goto(agentPath('agent-500'))
  await page.getByRole('tab', { name: 'Channels' }).click()
  await expect(page.getByText('Shop 500')).toBeVisible()

  await page.goto(ROUTES.CUSTOMER_INBOX)
  await page.getByRole('button', { name: 'Filters' }).click()
  await page.getByRole('combobox', { name: 'Channel' }).click()
  const search = page.getByRole('combobox', { name: 'Search...' })
  // Typing scrolls up to the first match.
  await search.press('ArrowUp')
  await expect(page.getByRole('option').first()).not.toBeInViewport()
  await search.pressSequentially('shop')
  await expect(page.getByRole('option', { selected: false }).first()).toBeInViewport()
  await search.pressSequentially(' 500')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('combobox', { name: 'Channel' })).toHaveText('Shop 500')
})

test('links documents listed after a whole catalogue, and recognizes them as sources', async ({ page, backend }) => {
  await page.goto('/product-catalog/cf-dua')
  const editor = page.getByRole('dialog')
  await editor.getByRole('tab', { name: 'AI & Knowledge' }).click()
  await editor.getByRole('combobox', { name: 'Link source' }).click()
  await page.getByRole('option', { name: 'Allergen' }).click()
  await editor.getByRole('button', { name: 'Link source' }).click()
  await expect(editor.getByRole('listitem').filter({ hasText: 'Allergen' })).toBeVisible()

  const conversation = backend.stateOf(chat).conversations.get(OPERATIONS_KEY)
  const isPicture = ({ media_refs = [] }: ChatHistoryMessage) =>
    media_refs.some(({ file_name }) => file_name === 'tet-menu.jpg')
  if (conversation) conversation.messages = conversation.messages.filter(isPicture)
  await page.goto(OPERATIONS)
  await page.getByRole('button', { name: 'Add to knowledge' }).click()
  await expect(page.getByRole('dialog', { name: 'Update existing knowledge' })).toBeVisible()
})

test('searches all conversations, not only those of the current page', async ({ page }) => {
  await page.goto('/sessions')
  await page.getByRole('searchbox').fill('Khách 99')
  await expect(page.getByRole('row')).toHaveCount(1 + 10)
  await expect(page.getByText('10 items')).toBeVisible()
  await page.getByRole('searchbox').fill('')
  await expect(page.getByText('1,000 items')).toBeVisible()
})

test('any of 400 members can be found and assigned to a customer', async ({ page, backend }) => {
  const [customer] = backend.stateOf(customers).customers
  await page.goto(customerPath(customer?.id ?? ''))
  const staff = page.getByRole('combobox', { name: 'Assigned staff' })
  const search = page.getByRole('combobox', { name: 'Search...' })
  await staff.focus()
  await page.keyboard.press('Enter')
  await expect(search).toBeFocused()
  await expect(page.getByText('Only the first 30 are listed.')).toBeVisible()
  await expectAccessible(page)

  // Enter must not select a result of the previous search.
  const release = backend.faults.hold('GET /v1/users/search')
  await search.fill('nhan vien 377')
  await page.keyboard.press('Enter')
  await release()
  await expect(page.getByRole('option')).toHaveText(['Nhân viên 377'])
  expect(backend.faults.requests('PUT /v1/customers/:id')).toHaveLength(0)
  await page.keyboard.press('Escape')
  await expect(staff).toBeFocused()
  await staff.press('ArrowDown')
  await expect(search).toBeFocused()
  await page.keyboard.press('Shift+Tab')
  await expect(search).toBeHidden()
  await expect(page.getByRole('button', { name: 'Copy ID' })).toBeFocused()

  await page.getByRole('button', { name: 'Edit', exact: true }).click()
  const dialog = page.getByRole('dialog', { name: 'Edit' })
  await dialog.getByRole('combobox', { name: 'Assigned staff' }).click()
  await search.fill('399')
  await page.keyboard.press('Escape')
  await expect(search).toBeHidden()
  await dialog.getByRole('combobox', { name: 'Assigned staff' }).click()
  await search.fill('400')
  await page.getByRole('option', { name: 'Nhân viên 400' }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  await expect(staff).toHaveText('Nhân viên 400')
})

test('renders only the visible members and assistants', async ({ page }) => {
  await page.goto('/administration')
  const rows = page.getByRole('row')
  await expect(rows.filter({ hasText: 'Olivia Owner' })).toBeVisible()
  expect(await rows.count()).toBeLessThan(40)
  await page.getByRole('searchbox').fill('viên 400')
  await expect(rows).toHaveCount(2)

  await page.getByRole('tab', { name: 'Agents' }).click()
  const tab = page.getByRole('tabpanel', { name: 'Agents' })
  await tab.getByRole('searchbox').fill('lý 1234')
  await tab.getByRole('button', { name: 'Trợ lý 1234' }).click()
  await expect(tab.getByRole('button', { name: 'Grant', exact: true }).first()).toBeVisible()
  expect(await tab.getByRole('listitem').count()).toBeLessThan(40)
  await expectAccessible(page)
})

test('shows a notice when a list is incomplete', async ({ page }) => {
  await page.goto('/ai-data')
  await page.getByRole('button', { name: 'Deliveries' }).click()
  await expect(page.getByText('Only the first 100 of 168 are listed. Filter or sort to see the others.')).toBeVisible()
})
