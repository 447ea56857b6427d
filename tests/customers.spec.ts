import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { customerPath, inboxPath } from '../app/renderer/foundation/routes'
import { customers } from '../backend/areas/customers'
import { customerWrites, inbox } from '../backend/areas/inbox'
import { customerId } from '../backend/samples/customers'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

const MAI = customerPath(customerId(0))
const UPDATE = 'PUT /v1/customers/:id'

const choose = async (page: Page, field: string, option: string) => {
  await page.getByRole('combobox', { name: field }).click()
  await page.getByRole('option', { name: option }).click()
}

test('creates a customer with all fields, and edits them', async ({ page, backend }) => {
  await page.goto('/customers')
  await page.getByRole('button', { name: 'Create customer' }).click()
  const form = page.getByRole('dialog')
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(form.getByText('Display name is required.')).toBeVisible()

  await form.getByLabel('Display name').fill('Đào Vy')
  await form.getByRole('textbox', { name: 'Tags' }).fill(', vip,, vip, sỉ')
  await form.getByRole('button', { name: 'Remove: sỉ' }).press('Enter')
  await expect(form.getByRole('textbox', { name: 'Tags' })).toBeFocused()
  await choose(page, 'Gender', 'Female')
  await choose(page, 'Assigned staff', 'Oscar Operator (operator)')
  await form.getByRole('textbox', { name: 'Phone number' }).fill('0901')
  await page.keyboard.press('Enter')
  await form.getByRole('button', { name: 'Add phone number' }).click()
  await form.getByRole('textbox', { name: 'Phone number' }).nth(1).fill('0902')
  await form.getByRole('button', { name: 'Default' }).nth(1).click()
  await form.getByRole('button', { name: 'Add shipping address' }).click()
  await form.getByRole('textbox', { name: 'Street address' }).fill('7 Trần Phú')
  await expectAccessible(page)
  backend.faults.fail('POST /v1/customers', { code: 'INVALID_REQUEST', message: 'Phone in use' }, { times: 1 })
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Phone in use')).toBeVisible()
  await form.getByRole('button', { name: 'Save' }).click()

  await expect(page.getByRole('heading', { name: 'Đào Vy' })).toBeVisible()
  expect(backend.faults.requests('POST /v1/customers')[1]?.params).toMatchObject({
    phone: '0902',
    tags: ['vip', 'vip'],
    phones: [
      { value: '0901', is_default: false },
      { value: '0902', is_default: true },
    ],
    shipping_addresses: [{ address: '7 Trần Phú', is_default: true }],
    retail_details: { assigned_user_name: 'Oscar Operator', is_block: false },
  })

  await expect(page.getByText('vip')).toHaveCount(2)
  await page.getByRole('button', { name: 'Edit' }).click()
  await form.getByRole('button', { name: 'Remove: vip' }).first().click()
  await choose(page, 'Gender', 'Unspecified')
  await form.getByRole('button', { name: 'Remove phone: 0902' }).click()
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Customer updated')).toBeVisible()
  expect(backend.faults.requests(UPDATE)[0]?.params.phones).toEqual([{ value: '0901', is_default: true }])
  await expect(page.getByText('Female')).toBeHidden()
  await expect(page.getByText('vip')).toHaveCount(1)
})

test('merges phone numbers that two users edit at the same time', async ({ page, backend }) => {
  const customer = backend.stateOf(customers).customers[0]
  const store = (...phones: string[]) =>
    Object.assign(customer ?? {}, {
      phones: phones.map((phone) => ({ value: phone.replace('*', ''), is_default: phone.endsWith('*') })),
    })
  store('0901*', '0902', '0903')
  await page.clock.install()
  await page.goto(MAI)
  await page.getByRole('button', { name: 'Edit', exact: true }).click()
  const form = page.getByRole('dialog')
  const defaults = form.getByRole('button', { name: 'Default' })
  await form.getByRole('button', { name: 'Remove phone: 0901' }).click()
  await expect(defaults.first()).toHaveAttribute('aria-pressed', 'true')
  await defaults.nth(1).click()
  await form.getByRole('textbox', { name: 'Label' }).first().pressSequentially('Za')

  store('0900', '0901*', '0902', '0904')
  await page.clock.fastForward(60_000)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true })))
  const numbers = form.getByRole('textbox', { name: 'Phone number' })
  await expect(numbers.first()).toHaveValue('0900')
  await page.keyboard.type('lo')
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Customer updated')).toBeVisible()
  expect(customer?.phones).toEqual([
    { value: '0900', is_default: false },
    { value: '0902', label: 'Zalo', is_default: false },
    { value: '0904', is_default: true },
  ])
})

test('creates a customer once, even if "Save" is clicked again while the dialog closes', async ({ page, backend }) => {
  await page.goto('/customers')
  await page.getByRole('button', { name: 'Create customer' }).click()
  await page.getByRole('dialog').getByLabel('Display name').fill('Đào Vy')
  const presses = await page.evaluateHandle(() => {
    const latePresses: string[] = []
    const save = () => document.querySelector<HTMLElement>('[role=dialog] [type=submit]')
    new MutationObserver(() => {
      if (latePresses.length || !document.querySelector('[role=dialog][data-closed]')) return
      latePresses.push('pressed')
      save()?.click()
    }).observe(document.body, { subtree: true, childList: true, attributeFilter: ['data-closed'] })
    save()?.click()
    save()?.click()
    return latePresses
  })
  await expect(page.getByRole('heading', { name: 'Đào Vy' })).toBeVisible()
  expect(await presses.jsonValue()).toEqual(['pressed'])
  expect(backend.faults.requests('POST /v1/customers')).toHaveLength(1)
})

test('filters, exports, archives and restores customers', async ({ page, backend }) => {
  await page.goto('/customers')
  await expect(page.getByText('Page 1 of 4')).toBeVisible()
  await page.getByRole('button', { name: 'Next page' }).click()
  await expect(page.getByText('Page 2 of 4')).toBeVisible()
  // Changing the page scrolls to the start of the list.
  await expect(page.getByRole('columnheader').first()).toBeInViewport()
  await page.getByRole('searchbox').fill('mai')
  await page.getByRole('button', { name: /^Active/ }).click()
  const rows = page.getByRole('row').filter({ has: page.getByRole('link') })
  await expect(rows.first()).toContainText('Mai')
  await expect(page.getByText(/^Page 1 of/)).toBeVisible()
  await expectAccessible(page)

  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export CSV' }).click()
  const file = await download
  expect(file.suggestedFilename()).toBe('customers.csv')
  expect(await readFile(await file.path(), 'utf8')).toContain('Nguyễn Thị Mai')
  expect(backend.faults.requests('GET /v1/customers/export.csv')[0]?.url).toMatch(/\?search=mai&status=active$/)

  const before = await rows.count()
  await rows.first().getByRole('button', { name: 'Archive' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Archive' }).click()
  await expect(page.getByText('Customer archived')).toBeVisible()
  await expect(rows).toHaveCount(before - 1)
  await page.getByRole('button', { name: /^Archived/ }).click()
  await rows.first().getByRole('button', { name: 'Restore' }).click()
  await expect(page.getByText('Customer restored')).toBeVisible()
  await page.getByRole('button', { name: /^Active/ }).click()
  await expect(rows).toHaveCount(before)
  await page.getByRole('button', { name: 'Clear', exact: true }).click()
  await expect(page.getByRole('searchbox')).toHaveValue('')
  await expect(page.getByText('Page 1 of 4')).toBeVisible()
})

test("a click anywhere in the name cell opens the customer, but selecting its text doesn't", async ({ page }) => {
  await page.goto('/customers')
  const name = page.getByRole('cell', { name: /Nguyễn Thị Mai/ })
  const { x = 0, y = 0, width = 0, height = 0 } = (await name.boundingBox()) ?? {}
  const tag = name.getByText(/./).last()
  await tag.hover()
  await page.mouse.down()
  await page.mouse.move(x + 3, y + 3, { steps: 5 })
  await page.mouse.up()
  expect(await page.evaluate(() => getSelection()?.toString())).not.toBe('')
  await expect(page).toHaveURL('/customers')
  // The first click after selecting text only clears the selection.
  await page.getByRole('heading', { name: 'Customers' }).click()
  await page.mouse.click(x + width - 3, y + height - 3)
  await expect(page.getByRole('heading', { name: 'Nguyễn Thị Mai' })).toBeVisible()
})

test('treats omitted and null fields as empty', async ({ page, backend }) => {
  const empty = Object.fromEntries(FIELDS.map((name) => [name, null]))
  const customers = [{ id: 'a' }, { ...empty, id: 'b' }, { id: 'c', phones: [{}], tags: [null], retail_details: empty }]
  backend.faults.respond('GET /v1/customers', { customers, total: null, facets: { tags: null } })
  await page.goto('/customers')
  await expect(page.getByRole('link', { name: 'Unnamed customer' })).toHaveCount(3)
  backend.faults.respond('GET /v1/customers/:id', {
    customer: { ...empty, id: 'b', notes: [{ id: '1', body: null }], identities: [{ id: '1' }], emails: [{}] },
  })
  backend.faults.respond('GET /v1/customers/:id/orders', { orders: [{ id: '1', ...empty }], summary: empty })
  backend.faults.respond('GET /v1/customers/:id/conversations', { conversations: [{ id: '1', ...empty }] })
  await page.getByRole('link', { name: 'Unnamed customer' }).nth(1).click()
  await expect(page.getByRole('heading', { name: 'Unnamed customer' })).toBeVisible()
  await page.getByRole('button', { name: 'Delete note' }).click()
  await page.keyboard.press('Escape')
  await page.getByRole('tab', { name: /^Orders/ }).click()
  await expect(page.getByText('0 sản phẩm')).toBeVisible()
  await page.getByRole('tab', { name: /Conversations/ }).click()
  await expect(page.getByText('No recent message')).toBeVisible()
})

const FIELDS = [
  ...['display_name', 'phone', 'email', 'phones', 'emails', 'shipping_addresses', 'gender', 'tags', 'status', 'notes'],
  ...['retail_details', 'metadata', 'identities', 'created_at', 'total', 'currency', 'items', 'totals_by_currency'],
  ...['channelType', 'customName', 'displayName', 'lastMessagePreview', 'handlingMode', 'lastSeenAt', 'order_count'],
  ...['date_of_birth', 'assigned_user_name', 'level_name', 'is_block'],
]

test('adds, edits and deletes notes, and keeps the text when saving fails', async ({ page, backend }) => {
  await page.goto(MAI)
  const field = page.getByRole('textbox', { name: 'Write an internal note...' })
  const add = page.getByRole('button', { name: 'Add note' })
  await field.fill('   ')
  await expect(add).toBeDisabled()
  await field.fill('Likes oat milk')
  await page.getByRole('tab', { name: /Conversations/ }).click()
  await expect(field).toHaveValue('Likes oat milk')
  backend.faults.fail('POST /v1/customers/:id/notes', undefined, { times: 1 })
  await add.click()
  await expect(page.getByText('Customer action failed')).toBeVisible()
  await expect(field).toHaveValue('Likes oat milk')
  await add.click()
  await expect(field).toHaveValue('')

  const note = page.getByRole('listitem').filter({ hasText: 'Likes oat milk' })
  await note.getByRole('button', { name: 'Edit note' }).click()
  await page.getByRole('textbox', { name: 'Note content' }).fill('Likes soy milk')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(note).toHaveCount(0)
  await page
    .getByRole('listitem')
    .filter({ hasText: 'Likes soy milk' })
    .getByRole('button', { name: 'Delete note' })
    .click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete note' }).click()
  await expect(page.getByText('Likes soy milk')).toHaveCount(0)
  await expectAccessible(page)
})

test('changing the assigned staff keeps the other details, and shows an error when it fails', async ({
  page,
  backend,
}) => {
  await page.goto(customerPath(customerId(8)))
  const staff = page.getByRole('combobox', { name: 'Assigned staff' })
  await expect(staff).toHaveText('Chị Hạnh')
  backend.faults.fail(UPDATE, undefined, { times: 1 })
  await choose(page, 'Assigned staff', 'Unassigned')
  await expect(page.getByText('Customer action failed')).toBeVisible()
  await expect(staff).toHaveText('Chị Hạnh')
  await choose(page, 'Assigned staff', 'Unassigned')
  await expect(staff).toHaveText('Unassigned')
  await expect
    .poll(() => backend.faults.requests(UPDATE)[1]?.params)
    .toEqual({ retail_details: { date_of_birth: '17/05/1990', is_block: true, assigned_user_name: '' } })
})

test("shows a customer's orders, and links to their conversation in the inbox", async ({ page, backend }) => {
  const call = { state: backend.stateOf(inbox), send: () => {} }
  customerWrites(call, 'talk-sour-coffee', '<media:image>')
  await page.goto(MAI)
  await page.getByRole('tab', { name: /^Orders/ }).click()
  await expect(page.getByRole('region', { name: 'Order history' }).getByRole('row')).not.toHaveCount(0)
  await expectAccessible(page)
  await page.getByRole('tab', { name: /Conversations/ }).click()
  await expect(page.getByText('AI assistant', { exact: true })).toBeVisible()
  await expect(page.getByText('[Image]', { exact: true })).toBeVisible()
  await page.getByRole('link', { name: 'Open conversation' }).click()
  await expect(page).toHaveURL(inboxPath('talk-sour-coffee'))
})

test.describe('as a viewer', () => {
  test.use({ signedInAs: 'viewer' })
  test('can read customers and add notes, but not edit them', async ({ page }) => {
    await page.goto('/customers')
    await expect(page.getByRole('button', { name: 'View detail' }).first()).toBeVisible()
    await expect(page.getByRole('button', { name: /Create|Export|Edit|^Archive$/ })).toHaveCount(0)
    await page.goto(MAI)
    await page.getByRole('textbox', { name: 'Write an internal note...' }).fill('Seen')
    await page.getByRole('button', { name: 'Add note' }).click()
    await expect(page.getByText('Note added')).toBeVisible()
    await expect(page.getByRole('button', { name: /Edit|Delete|^Archive$/ })).toHaveCount(0)
  })
})

test("shows a message when the customer doesn't exist", async ({ page }) => {
  await page.goto('/customers/nobody')
  await expect(page.getByText('Customer was not found.')).toBeVisible()
})
