import { inboxPath } from '../app/renderer/foundation/routes'
import { care } from '../backend/areas/care'
import { customers } from '../backend/areas/customers'
import { inbox } from '../backend/areas/inbox'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

const CREATE = 'POST /v1/customers'
const UPDATE = 'PUT /v1/customers/:id'

test('creates a customer from a conversation, and edits their record there', async ({ page, backend }) => {
  await page.goto(inboxPath('talk-wedding'))
  const panel = page.getByRole('complementary', { name: 'Customer & AI Copilot' })
  await panel.getByRole('button', { name: 'Create customer' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByLabel('Display name')).toHaveValue('Emma Carter')
  await dialog.getByLabel('Phone').fill('0905 111 222')
  backend.faults.fail(CREATE, {}, { times: 1 })
  await dialog.getByRole('button', { name: 'Create customer' }).click()
  await expect(page.getByText('Could not create customer')).toBeVisible()
  await expect(dialog.getByLabel('Phone')).toHaveValue('0905 111 222')
  await dialog.getByRole('button', { name: 'Create customer' }).click()
  await expect(dialog).toBeHidden()
  expect(backend.faults.requests(CREATE).at(-1)?.params).toEqual({
    display_name: 'Emma Carter',
    email: '',
    phone: '0905 111 222',
    conversation_id: 'talk-wedding',
  })
  await expect(panel.getByText('0905 111 222').first()).toBeVisible()

  const gender = dialog.getByRole('combobox', { name: 'Gender' })
  for (const [choice, sent] of [
    ['Female', 'female'],
    ['Unspecified', ''],
  ] as const) {
    await panel.getByRole('button', { name: 'Edit', exact: true }).click()
    await gender.click()
    await page.getByRole('option', { name: choice, exact: true }).click()
    await dialog.getByRole('button', { name: 'Save' }).click()
    await expect(dialog).toBeHidden()
    expect(backend.faults.requests(UPDATE).at(-1)?.params).toMatchObject({ gender: sent })
  }

  await panel.getByRole('button', { name: 'Edit', exact: true }).click()
  await dialog.getByLabel('Phone').fill('0905 333 444')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  expect(backend.faults.requests(UPDATE).at(-1)?.params).toMatchObject({
    phone: '0905 333 444',
    phones: [{ value: '0905 333 444', is_default: true }],
  })

  // A colleague makes another number the default one. The edit must still change the number that the form showed.
  await panel.getByRole('button', { name: 'Edit', exact: true }).click()
  await dialog.getByLabel('Phone').fill('0905 555 666')
  const emma = backend.stateOf(customers).customers.find(({ display_name }) => display_name === 'Emma Carter')
  const office = { value: '028 3822', label: 'Office', is_default: true }
  Object.assign(emma ?? {}, { phone: office.value, phones: [{ value: '0905 333 444' }, office] })
  await dialog.getByRole('button', { name: 'Save' }).click()
  await expect(dialog).toBeHidden()
  expect(emma).toMatchObject({ phone: office.value, phones: [{ value: '0905 555 666', is_default: false }, office] })
})

test('keeps the input when a tablet is rotated, and closes a dialog without input', async ({ page }) => {
  const phone = page.getByRole('dialog').getByLabel('Phone')
  const wide = { width: 1366, height: 1024 }
  const high = { width: 1024, height: 1366 }
  for (const [size, turned] of [
    [wide, high],
    [high, wide],
  ] as const) {
    await page.setViewportSize(size)
    await page.goto(inboxPath('talk-wedding'))
    if (size === high) await page.getByRole('button', { name: 'Customer & AI Copilot' }).click()
    await page.getByRole('button', { name: 'Create customer' }).click()
    await phone.fill('0905 111 222')
    await page.setViewportSize(turned)
    await settled(page)
    await expect(phone).toHaveValue('0905 111 222')
    await page.keyboard.press('End')
    await page.keyboard.type('3')
    await expect(phone).toHaveValue('0905 111 2223')
    await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click()
    await expect(phone).toBeHidden()
  }

  await page.setViewportSize(high)
  await page.goto(inboxPath('talk-wedding'))
  for (const _ of ['first', 'second']) {
    await page.getByRole('button', { name: 'Customer & AI Copilot' }).click()
    await expect(page.getByRole('dialog')).toBeVisible()
    await page.setViewportSize(wide)
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(page.getByRole('complementary', { name: 'Customer & AI Copilot' })).toBeVisible()
    await page.setViewportSize(high)
  }
  await page.getByRole('button', { name: 'Customer & AI Copilot' }).click()
  await page.getByRole('button', { name: 'Link customer' }).click()
  await page.getByRole('searchbox', { name: 'Search by name' }).fill('Mai')
  await page.setViewportSize(wide)
  await settled(page)
  await expect(page.getByRole('searchbox', { name: 'Search by name' })).toHaveValue('Mai')
})

test("doesn't create a customer twice after a lost response", async ({ page, backend }) => {
  await page.goto(inboxPath('talk-wedding'))
  await page.route('**/v1/customers', async (route) => {
    await route.fetch()
    await route.abort('connectionreset')
  })
  await page.getByRole('button', { name: 'Create customer' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Create customer' }).click()
  await expect(page.getByText('The change may have been saved')).toBeVisible()
  await expect(dialog.getByLabel('Phone')).toBeEditable()
  await dialog.getByLabel('Phone').fill('0905 111 222')
  await dialog.getByRole('button', { name: 'Create customer' }).click()
  await expect(dialog).toBeHidden()
  await expect(page.getByText('0905 111 222').first()).toBeVisible()
  expect(backend.faults.requests(CREATE)).toHaveLength(1)
})

test('finds and links an existing customer', async ({ page, backend }) => {
  const known = backend.stateOf(customers).customers[10]
  Object.assign(backend.stateOf(customers).customers[0] ?? {}, { email: '', phone: '0905 111 222' })
  await page.goto(inboxPath('talk-wedding'))
  await page.getByRole('button', { name: 'Link customer' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByRole('button', { name: 'Link customer' })).toBeDisabled()
  await dialog.getByRole('combobox').click()
  await page.getByRole('option', { name: / · 0905 111 222$/ }).click()
  await dialog.getByRole('searchbox').fill('nobody at all')
  await expect(dialog.getByText('Nothing matches the search')).toBeVisible()
  await dialog.getByRole('searchbox').fill(known?.email ?? '')
  // Enter starts a new search, and must not link the previously selected customer.
  await dialog.getByRole('searchbox').press('Enter')
  await expect(dialog.getByRole('button', { name: 'Link customer' })).toBeDisabled()
  await dialog.getByRole('combobox').click()
  await expect(page.getByRole('option')).toHaveCount(1)
  await page.getByRole('option').click()
  await dialog.getByRole('button', { name: 'Link customer' }).click()
  await expect(dialog).toBeHidden()
  expect(backend.stateOf(inbox).conversations.find(({ id }) => id === 'talk-wedding')?.customerId).toBe(known?.id)
})

test('distinguishes a workspace without customers from a search without results', async ({ page, backend }) => {
  backend.stateOf(customers).customers.splice(0)
  await page.goto(inboxPath('talk-wedding'))
  await page.getByRole('button', { name: 'Link customer' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByText('There are no active customers yet.')).toBeVisible()
  await dialog.getByRole('searchbox').fill('Mai')
  await expect(dialog.getByText('Nothing matches the search')).toBeVisible()
  backend.faults.fail('GET /v1/customers')
  await dialog.getByRole('searchbox').fill('Linh')
  // The open list covers the field, so it shows the error too.
  await dialog.getByRole('combobox').click()
  await expect(page.getByRole('option')).toHaveText('Something went wrong. Please try again later.')
})

test('changes nickname and assignment, updates the summary, and returns the conversation to the AI', async ({
  page,
}) => {
  await page.goto(inboxPath('talk-sour-coffee'))
  const pane = page.getByRole('region', { name: 'Conversation detail' })
  await pane.getByRole('button', { name: 'Edit nickname' }).click()
  const save = page.getByRole('dialog').getByRole('button', { name: 'Save' })
  const name = page.getByRole('dialog').getByLabel('Nickname')
  await expect(save).toBeDisabled()
  await name.fill('🌸'.repeat(121))
  await expect(page.getByText('Nickname must not exceed 120 characters.')).toBeVisible()
  await expect(save).toBeDisabled()
  await name.fill(' ')
  await name.press('Enter')
  await expect(page.getByText('Nickname cleared; using channel name')).toBeVisible()
  await expect(pane.getByRole('heading', { level: 2 })).toHaveText('Mai Nguyễn')

  await page.getByRole('button', { name: 'Assign to me' }).click()
  await expect(page.getByText('Olivia Owner')).toBeVisible()
  await page.getByRole('button', { name: 'Unassign' }).click()
  await expect(page.getByRole('button', { name: 'Assign to me' })).toBeVisible()

  await page.getByRole('button', { name: 'Refresh' }).last().click()
  await expect(page.getByText('Conversation summary updated')).toBeVisible()
  await expect(page.getByText('Answer the latest message')).toBeVisible()
  await pane.getByRole('button', { name: 'Return to AI' }).click()
  await expect(pane.getByRole('button', { name: 'Take over and send' })).toBeVisible()
})

test('attaches, pauses and detaches a care campaign', async ({ page, backend }) => {
  const SUBSCRIPTION = 'GET /v1/customer-inbox/conversations/:id/care-subscription'
  backend.faults.fail(SUBSCRIPTION)
  await page.goto(inboxPath('talk-wedding'))
  const panel = page.getByRole('complementary', { name: 'Customer & AI Copilot' })
  // While the subscription is unknown, the panel must not claim that there is none.
  await expect(panel.getByRole('button', { name: 'Try again' })).toBeVisible()
  await expect(panel.getByRole('button', { name: 'Attach campaign' })).toBeHidden()
  backend.faults.clear()
  await panel.getByRole('button', { name: 'Try again' }).click()

  await panel.getByRole('button', { name: 'Attach campaign' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: /Chào khách mới/ }).click()
  await expectAccessible(page)
  await dialog.getByRole('button', { name: 'Apply campaign' }).click()
  await expect(panel.getByText('Progress: step 1/2')).toBeVisible()
  await panel.getByRole('switch', { name: 'Pause care messaging' }).click()
  await expect(panel.getByText('Paused')).toBeVisible()

  const subscription = backend.stateOf(care).subscriptions.get('talk-wedding')
  if (subscription) subscription.status = 'cancelled_by_reply'
  backend.send('customer_inbox.updated', { conversationId: 'talk-wedding', phase: 'transcript' })
  await expect(panel.getByText('Cancelled by customer reply')).toBeVisible()
  await panel.getByRole('button', { name: 'Detach campaign' }).click()
  await page.getByRole('button', { name: 'Detach', exact: true }).click()
  await expect(panel.getByRole('button', { name: 'Attach campaign' })).toBeVisible()
})

test("a selected campaign that a colleague disables isn't replaced by another one", async ({ page, backend }) => {
  await page.clock.install()
  await page.goto(inboxPath('talk-wedding'))
  await page.getByRole('button', { name: 'Attach campaign' }).click()
  const dialog = page.getByRole('dialog')
  const chosen = dialog.getByRole('button', { name: /Chào khách mới/ })
  await chosen.click()
  const campaign = backend.stateOf(care).campaigns.find(({ name }) => name === 'Chào khách mới')
  Object.assign(campaign ?? {}, { isEnabled: false })
  await page.clock.fastForward('01:00')
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true })))
  await expect(chosen).toBeHidden()
  await expect(dialog.getByRole('button', { name: 'Apply campaign' })).toBeDisabled()
})
