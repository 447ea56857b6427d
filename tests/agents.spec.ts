import { setTimeout as wait } from 'node:timers/promises'
import { agents } from '../backend/areas/agents'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'
import { signIn } from './sign-in'

test('finds, sorts and opens agents', async ({ page }) => {
  await page.goto('/agents')
  const names = page.getByRole('button', { name: /^Open AI assistant/ })
  await expect(names).toHaveCount(14)
  await expectAccessible(page)

  await page.getByRole('searchbox').fill('  ADAM ')
  await expect(page.getByText('4 of 14 AI assistants')).toBeVisible()
  await page.getByRole('combobox', { name: 'Status' }).click()
  await page.getByRole('option', { name: 'Import failed' }).click()
  await expect(names).toHaveCount(1)
  await page.getByRole('searchbox').fill('nobody')
  await expect(page.getByText('No matching AI assistants')).toBeVisible()
  await page.getByRole('button', { name: 'Clear filters' }).click()
  await expect(names).toHaveCount(14)
  await expect(page.getByRole('searchbox')).toHaveValue('')

  await page.getByRole('combobox', { name: 'Sort by' }).click()
  await page.getByRole('option', { name: 'Updated newest' }).click()
  await expect(names.first()).toHaveAccessibleName('Open AI assistant Supplier Watch')

  await page.getByRole('button', { name: 'List view' }).click()
  await page.reload()
  await expect(page.getByRole('button', { name: 'List view' })).toHaveAttribute('aria-pressed', 'true')
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Open AI assistant Supplier Watch' }).click()
  await expect(page.getByRole('dialog')).toContainText('Preparing instructions for Supplier Watch')
})

test('screens that need an agent offer to create the first one, but not to viewers', async ({
  page,
  backend,
  browser,
}) => {
  backend.stateOf(agents).agents.length = 0
  const none = page.getByText('No AI assistants yet.')
  await page.goto('/channels')
  await page.getByRole('button', { name: 'Add Internal Channel' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: /^Telegram/ }).click()
  await expect(none).toBeVisible()
  await expect(dialog.getByLabel('Agent *')).toBeDisabled()
  await dialog.getByRole('button', { name: 'Create', exact: true }).click()
  await expect(none).toBeInViewport()
  await expectAccessible(page)

  await page.goto('/chat')
  await expect(none).toBeVisible()
  await page.getByRole('link', { name: 'Create AI assistant' }).click()
  await expect(page.getByRole('button', { name: 'Create AI assistant' })).toBeVisible()

  const viewer = await browser.newPage({ baseURL: backend.url })
  await signIn(viewer, backend, 'viewer')
  await viewer.goto('/chat')
  await expect(viewer.getByText('No AI assistants yet.')).toBeVisible()
  await expect(viewer.getByRole('link', { name: 'Create AI assistant' })).toHaveCount(0)
  await viewer.close()
})

test('creates an agent from a role and follows its import', async ({ page, backend }) => {
  backend.stateOf(agents).summoning.stepMs = 300
  await page.goto('/agents')
  await page.getByRole('button', { name: 'Create AI assistant' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByLabel('Display Name *')).toBeFocused()
  await expect(dialog.getByRole('button', { name: 'Create' })).toBeDisabled()
  await dialog.getByLabel('Assistant Key *').fill('typed')
  await dialog.getByLabel('Display Name *').fill('   ')
  await expect(dialog.getByText('Required')).toBeVisible()
  await expect(dialog.getByRole('button', { name: 'Create' })).toBeDisabled()
  await dialog.getByRole('button', { name: 'HR' }).click()
  await dialog.getByText('Customize detailed permissions').click()
  await dialog.getByRole('switch', { name: 'Order Management' }).click()
  await expect(dialog.getByText('Customized', { exact: true })).toBeVisible()
  await expectAccessible(page)

  // Values from a role don't count as typed: the key follows the name until the user edits the key.
  await dialog.getByLabel('Display Name *').fill('Nhân sự Đà Nẵng')
  await dialog.getByLabel('Display Name *').blur()
  await expect(dialog.getByLabel('Assistant Key *')).toHaveValue('nhan-su-da-nang')
  await dialog.getByLabel('Assistant Key *').fill('People_Team')
  await dialog.getByLabel('Display Name *').fill('People')
  await dialog.getByLabel('Display Name *').blur()
  await expect(dialog.getByLabel('Assistant Key *')).toHaveValue('people-team')
  await dialog.getByLabel('How the assistant should work').fill(' Be kind.\r\nBe brief. ')
  // Choosing another role replaces the values of the first one, but not what the user typed.
  await dialog.getByRole('button', { name: 'Legal' }).click()
  await expect(dialog.getByLabel('Display Name *')).toHaveValue('People')
  await dialog.getByRole('button', { name: 'HR' }).click()
  await dialog.getByRole('button', { name: 'Create' }).click()

  await expect(page.getByText('People has been added')).toBeVisible()
  await expect(page.getByText('People is ready!')).toBeVisible()
  const [created] = backend.faults.requests('POST /v1/agents')
  expect(created?.params).toMatchObject({
    agent_key: 'people-team',
    display_name: 'People',
    agent_type: 'predefined',
    emoji: '🧑‍💼',
    agent_description: 'Hiring, onboarding, review',
    custom_instructions: 'Be kind.\nBe brief.',
    purpose: 'customer_service',
    other_config: { purpose: 'customer_service' },
    tools_config: { deny: ['group:fs', 'group:runtime', 'exec', 'group:mcp'] },
  })
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  await expect(page.getByText('15 of 15 AI assistants')).toBeVisible()
})

test('every role fills in all required fields', async ({ page, backend }) => {
  backend.faults.respond('POST /v1/agents', {
    id: 'agent-plain',
    agent_key: 'hr',
    display_name: 'HR',
    status: 'summoning',
    other_config: { prompt_mode: 'minimal' },
  })
  await page.goto('/agents')
  await page.getByRole('button', { name: 'Create AI assistant' }).click()
  const create = page.getByRole('button', { name: 'Create', exact: true })
  const roles = page.getByRole('group', { name: 'Pick a role preset' }).getByRole('button')
  await expect(roles).toHaveCount(17)
  for (const role of await roles.all()) {
    await page.getByLabel('Display Name *').fill('')
    await expect(create).toBeDisabled()
    await role.click()
    await expect(create).toBeEnabled()
  }
  await expect(page.getByRole('button', { name: /Internal Operations.*not yet configured/ })).toBeVisible()

  // An agent with the minimal prompt is ready at once, even if its status is "summoning".
  await create.click()
  await expect(page.getByText('HR has been added')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()
})

test('keeps the entered values when creating an agent fails', async ({ page }) => {
  await page.goto('/agents')
  await page.getByRole('button', { name: 'Create AI assistant' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Display Name *').fill('Lotus Care')
  await dialog.getByRole('button', { name: 'Create' }).click()
  await expect(dialog.getByRole('alert')).toHaveText('An agent with the key "lotus-care" already exists')
  await expect(dialog.getByRole('alert')).toBeInViewport({ ratio: 1 })
  await expect(dialog.getByLabel('Display Name *')).toHaveValue('Lotus Care')

  await dialog.getByRole('button', { name: 'Cancel' }).click()
  await page.getByRole('button', { name: 'Create AI assistant' }).click()
  await expect(dialog.getByLabel('Display Name *')).toHaveValue('')
})

for (const { window, path, opener, field } of [
  { window: 'Create AI Assistant', path: '/agents', opener: 'Create AI assistant', field: 'Display Name *' },
  { window: 'Create Hook', path: '/hooks', opener: 'Create hook', field: 'Name' },
  { window: /^Heartbeat/, path: '/agents/agent-operations', opener: /^Heartbeat/, field: 'Active From (HH:MM)' },
  { window: 'Advanced', path: '/agents/agent-operations', opener: 'Advanced', field: /^Max History Share/ },
]) {
  test(`asks before closing the dialog "${window}" with unsaved changes`, async ({ page }) => {
    await page.goto(path)
    const dialog = page.getByRole('dialog', { name: window })
    const question = page.getByRole('dialog', { name: 'Close without saving?' })
    const typed = dialog.getByLabel(field, { exact: true })
    const open = () => page.getByRole('button', { name: opener, exact: true }).click()
    await open()
    await expect(typed).toBeVisible()
    await page.keyboard.press('Escape')
    await expect(dialog).toBeHidden()

    await open()
    const before = await typed.inputValue()
    await typed.fill('0.5')
    await page.keyboard.press('Escape')
    await expectAccessible(page)
    await page.keyboard.press('Escape')
    await expect(question).toBeHidden()
    await expect(typed).toHaveValue('0.5')
    await page.mouse.click(5, 400)
    await question.getByRole('button', { name: 'Discard changes' }).click()
    await expect(dialog).toBeHidden()

    await open()
    await expect(typed).toHaveValue(before)
    await typed.fill('0.5')
    await dialog.getByRole('button', { name: 'Cancel' }).click()
    await expect(dialog).toBeHidden()
  })
}

test('keeps the next form open when the request of a closed one succeeds', async ({ page, backend }) => {
  let finish = () => {}
  const created = new Promise<void>((resolve) => {
    finish = resolve
  })
  backend.faults.respond('POST /v1/agents', () => created.then(() => ({ id: 'agent-first', status: 'active' })))
  await page.goto('/agents')
  const name = page.getByRole('dialog').getByLabel('Display Name *')
  await page.getByRole('button', { name: 'Create AI assistant' }).click()
  await name.fill('First')
  await page.getByRole('button', { name: 'Create', exact: true }).click()
  await page.keyboard.press('Escape')
  await expect(name).toBeHidden()
  await page.getByRole('button', { name: 'Create AI assistant' }).click()
  await name.fill('Second')
  finish()
  await expect(page.getByText('First has been added')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveAttribute('data-open')
  await expect(name).toHaveValue('Second')
})

test('limits instructions to 20,000 characters', async ({ page }) => {
  await page.goto('/agents')
  await page.getByRole('button', { name: 'Create AI assistant' }).click()
  const field = page.getByLabel('How the assistant should work')
  const emoji = '🪷'.repeat(20_000)
  await field.fill(emoji)
  await expect(page.getByText('20,000 / 20,000')).toBeVisible()
  await field.fill(`${emoji}!`)
  await expect(field).toHaveValue(emoji)
})

test("asks for the agent's name before deleting it, and never deletes the default agent", async ({ page, backend }) => {
  backend.faults.fail(
    'DELETE /v1/agents/:id',
    { message: 'Still answering a customer', code: 'RESOURCE_EXHAUSTED' },
    { times: 1 },
  )
  await page.goto('/agents')
  const card = (name: string) => page.getByRole('listitem').filter({ hasText: name })
  await expect(
    card('Linh – Customer Care').getByRole('button', { name: 'The default AI assistant cannot be deleted.' }),
  ).toBeDisabled()

  await card('Order Desk').getByRole('button', { name: 'Delete' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('textbox').fill(' order desk ')
  await dialog.getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByText('Still answering a customer')).toBeVisible()
  await dialog.getByRole('button', { name: 'Delete' }).click()
  await expect(dialog).toBeHidden()
  await expect(card('Order Desk')).toBeHidden()
})

test('opens the copy of an agent', async ({ page, backend }) => {
  await page.goto('/agents')
  await page.getByRole('listitem').filter({ hasText: 'Order Desk' }).getByRole('button', { name: 'Duplicate' }).click()
  await expect(page.getByText('Order Desk (copy) has been duplicated')).toBeVisible()
  const copy = backend.stateOf(agents).agents.at(-1)
  await expect(page).toHaveURL(`/agents/${copy?.id}`)
  expect(backend.faults.requests('POST /v1/agents/:id/duplicate')[0]?.params).toEqual({})
})

test('imports a failed agent again', async ({ page, backend }) => {
  backend.stateOf(agents).summoning = { stepMs: 200, error: 'No model answered' }
  await page.goto('/agents')
  await page.getByRole('button', { name: 'Reimport' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog).toContainText('No model answered')
  backend.stateOf(agents).summoning = { stepMs: 200 }
  await dialog.getByRole('button', { name: 'Retry' }).click()
  await expect(dialog).toContainText('Recruiting is ready!')
})

test('follows a new import that finishes before the request to start it returns', async ({ page, backend }) => {
  const recruiting = backend.stateOf(agents).agents.find(({ id }) => id === 'agent-recruiting')
  const begin = () => {
    if (recruiting) recruiting.status = 'summoning'
  }
  backend.faults.respond('POST /v1/agents/:id/resummon', begin, { times: 1 })
  await page.goto('/agents')
  await page.getByRole('button', { name: 'Reimport' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog).toContainText('Preparing instructions for Recruiting')
  const agent_id = 'agent-recruiting'
  backend.send('agent.summoning', { agent_id: 'agent-care', type: 'completed' })
  backend.send('agent.summoning', { agent_id, type: 'failed' })
  await expect(dialog.getByText('Import Failed')).toHaveCount(2)

  backend.faults.respond('POST /v1/agents/:id/resummon', async () => {
    backend.send('agent.summoning', { agent_id, type: 'completed' })
    await wait(300)
  })
  await dialog.getByRole('button', { name: 'Retry' }).click()
  await expect(dialog).toContainText('Recruiting is ready!')
  await expect(dialog.getByText('done')).toHaveCount(2)
})

test('shows after a reconnect how an import ended', async ({ page, backend }) => {
  await page.goto('/agents')
  await page.getByRole('button', { name: 'Open AI assistant Supplier Watch' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog).toContainText('Preparing instructions for Supplier Watch')
  const state = backend.stateOf(agents)
  state.running.clear()
  for (const agent of state.agents) if (agent.status === 'summoning') agent.status = 'active'
  backend.dropSockets()
  await expect(dialog).toContainText('Supplier Watch is ready!')
})

test('offers to cancel an import that takes over a minute', async ({ page }) => {
  await page.clock.install()
  await page.goto('/agents')
  await page.getByRole('button', { name: 'Open AI assistant Supplier Watch' }).click()
  const dialog = page.getByRole('dialog')
  await page.clock.runFor(59_000)
  await expect(dialog).toContainText('(0:59)')
  await expect(dialog.getByText('Taking too long?')).toBeHidden()
  await page.clock.runFor(1_000)
  await dialog.getByRole('button', { name: 'Cancel' }).click()
  await expect(dialog).toContainText('Import cancelled')
})

test('lists the agents of the gateway when the HTTP request fails, and shows an error when both fail', async ({
  page,
  backend,
}) => {
  backend.faults.fail('GET /v1/agents')
  await page.goto('/agents')
  await expect(page.getByRole('button', { name: 'Open AI assistant agent-care' })).toBeVisible()

  backend.faults.fail('agents.list', { message: 'Shelf 7 not found' })
  await page.reload()
  await expect(page.getByRole('alert')).toContainText("Couldn't load AI assistants: Shelf 7 not found")
  await expect(page.getByText('No AI assistants yet')).toBeHidden()
  backend.faults.clear()
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByText('14 of 14 AI assistants')).toBeVisible()
})

test.describe('as a viewer', () => {
  test.use({ signedInAs: 'viewer' })

  test("can't import a team", async ({ page }) => {
    await page.goto('/agents')
    await expect(page.getByRole('button', { name: 'Create AI assistant' })).toBeVisible()
    await expect(page.getByRole('button', { name: 'Import AI assistant' })).toBeHidden()
  })
})
