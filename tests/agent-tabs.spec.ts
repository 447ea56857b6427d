import type { Page } from '@playwright/test'
import { agentInstances } from '../backend/areas/agent-instances'
import { hooks } from '../backend/areas/hooks'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

async function openTab(page: Page, agentId: string, tab: string) {
  await page.goto(`/agents/${agentId}`)
  await page.getByRole('tab', { name: tab }).click()
}

test('grants and revokes a permission', async ({ page, backend }) => {
  await openTab(page, 'agent-reports', 'Permissions')
  await expect(page.getByText('No permission rules. Owner has implicit full access.')).toBeVisible()
  const add = page.getByRole('button', { name: 'Add rule' })
  const user = page.getByLabel('User', { exact: true })
  const type = page.getByRole('combobox', { name: 'Type' })
  const scope = page.getByLabel('Scope')
  await user.fill('   ')
  await expect(add).toBeDisabled()

  await expect(scope).toHaveValue('All Groups')
  await type.click()
  await page.getByRole('option', { name: 'Heartbeat' }).click()
  await expect(scope).toHaveValue('Agent (DM)')
  await type.click()
  await page.getByRole('option', { name: 'File Writer' }).click()
  await expect(scope).toHaveValue('All Groups')

  await scope.click()
  await page.getByRole('option', { name: 'Store alerts (C07ALERTS)' }).click()
  await user.fill('gia huy')
  await page.getByRole('option', { name: /Vũ Gia Huy @/ }).click()
  await add.click()
  await expect(page.getByText('Access permission granted')).toBeVisible()
  await expect(user).toHaveValue('')
  await expect(scope).toHaveValue('Store alerts (C07ALERTS)')
  expect(backend.faults.requests('config.permissions.grant')[0]?.params).toEqual({
    agentId: 'agent-reports',
    scope: 'group:operations:C07ALERTS',
    configType: 'file_writer',
    userId: '386246614',
    permission: 'allow',
    metadata: { displayName: 'Vũ Gia Huy', username: 'giahuy' },
  })
  await expect(page.getByRole('heading', { name: 'File Writers (1)' })).toBeVisible()
  await expect(page.getByText('@giahuy')).toBeVisible()
  await expectAccessible(page)

  await page.getByRole('button', { name: 'Revoke: Vũ Gia Huy' }).click()
  await expect(page.getByText('Access permission revoked')).toBeVisible()
  await expect(page.getByText('No permission rules. Owner has implicit full access.')).toBeVisible()
})

test('a tab that is shown again refetches only its own list, and keeps unsaved input', async ({ page, backend }) => {
  const list = 'config.permissions.list'
  const rule = {
    agentId: 'agent-reports',
    scope: 'agent',
    configType: 'heartbeat',
    userId: 'zalo:1',
    permission: 'allow',
  }
  backend.faults.respond(list, { permissions: [{ ...rule, id: 'rule' }] })
  await page.clock.install()
  await openTab(page, 'agent-reports', 'Permissions')
  await expect(page.getByRole('button', { name: /^Revoke/ })).toBeVisible()
  await page.getByLabel('User', { exact: true }).fill('gia')
  // Otherwise the search would continue when the tab is shown again.
  await expect(page.getByRole('option', { name: /gia/i }).first()).toBeVisible()
  await page.getByRole('tab', { name: 'Hooks' }).click()
  await settled(page)
  backend.faults.respond(list, { permissions: [] })
  backend.faults.received.length = 0
  await page.getByRole('tab', { name: 'Permissions' }).click()
  await expect(page.getByText('No permission rules. Owner has implicit full access.')).toBeVisible()
  await expect(page.getByLabel('User', { exact: true })).toHaveValue('gia')
  expect(backend.faults.received.map(({ name }) => name)).toEqual([list])

  await page.clock.fastForward('00:31')
  await page.getByRole('tab', { name: 'Hooks' }).click()
  await expect.poll(() => backend.faults.requests('hooks.list')).toHaveLength(1)
})

test("shows an error when the permission rules can't be loaded, and keeps loaded ones", async ({ page, backend }) => {
  backend.faults.fail('config.permissions.list', { message: 'Rules are locked', code: 'RESOURCE_EXHAUSTED' })
  await openTab(page, 'agent-operations', 'Permissions')
  const failure = page.getByRole('alert').filter({ hasText: 'Rules are locked' })
  await expect(failure).toBeVisible()
  await expect(page.getByText('No permission rules.')).toBeHidden()

  backend.faults.clear()
  await failure.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByText('User -100123')).toBeVisible()
  await expect(page.getByText('#-100123')).toBeVisible()

  backend.faults.fail('config.permissions.list', { message: 'Rules are locked', code: 'RESOURCE_EXHAUSTED' })
  await page.getByRole('button', { name: 'Refresh' }).click()
  await expect(failure).toBeVisible()
  await expect(page.getByText('User -100123')).toBeVisible()
})

test('keeps the entered user when granting a permission fails', async ({ page, backend }) => {
  backend.faults.fail('config.permissions.grant', { message: 'Too many rules', code: 'RESOURCE_EXHAUSTED' })
  await openTab(page, 'agent-reports', 'Permissions')
  const user = page.getByLabel('User', { exact: true })
  await user.fill('shift-lead-7')
  await page.getByRole('button', { name: 'Add rule' }).click()
  await expect(page.getByText('Failed to grant access permission')).toBeVisible()
  await expect(page.getByText('Too many rules')).toBeVisible()
  await expect(user).toHaveValue('shift-lead-7')
})

test("saves each user's file separately, and keeps edits made during a save", async ({ page, backend }) => {
  await openTab(page, 'agent-care', 'Instances')
  await expect(page.getByText('6 instances')).toBeVisible()
  await expect(page.getByText('Select an instance to view and edit its USER.md')).toBeVisible()
  await page.getByRole('button', { name: /Vũ Gia Huy/ }).click()
  const editor = page.getByRole('textbox', { name: 'USER.md — 386246614' })
  const save = page.getByRole('button', { name: 'Save' })
  await expect(editor).toHaveValue(/cold brew/)
  await expect(save).toBeDisabled()
  await expectAccessible(page)

  const loaded = await editor.inputValue()
  await editor.fill('Tea only')
  await editor.fill(loaded)
  await expect(save).toBeDisabled()
  await editor.fill('Tea only')
  const SAVE = 'PUT /v1/agents/:id/instances/:userId/files/:name'
  const releaseFirst = backend.faults.hold(SAVE, { times: 1 })
  await save.click()
  await editor.fill('Tea only, no milk')
  await releaseFirst()
  await expect(page.getByText('AI assistant updated')).toBeVisible()
  const storedFor = (userId: string) =>
    backend.stateOf(agentInstances)['agent-care']?.find(({ user_id }) => user_id === userId)?.files[0]?.content
  expect(storedFor('386246614')).toBe('Tea only')
  await expect(editor).toHaveValue('Tea only, no milk')

  // Switching to another user during a save must not mix up their texts.
  const releaseSecond = backend.faults.hold(SAVE, { times: 1 })
  await save.click()
  await page.getByRole('button', { name: /Trần Quốc Bảo/ }).click()
  const next = page.getByRole('textbox', { name: 'USER.md — zalo:8809876543210' })
  await expect(next).toHaveValue('')
  await next.fill('Đi công tác')
  await releaseSecond()
  await settled(page)
  expect(storedFor('386246614')).toBe('Tea only, no milk')
  await expect(next).toHaveValue('Đi công tác')
  await save.click()
  await expect.poll(() => storedFor('zalo:8809876543210')).toBe('Đi công tác')
  await page.getByRole('button', { name: /Vũ Gia Huy/ }).click()
  await expect(editor).toHaveValue('Tea only, no milk')

  // A save whose response was lost leaves no draft behind. A draft would hide the agent's next notes.
  await editor.fill('Coffee again')
  backend.faults.lose(SAVE, { times: 1 })
  await save.click()
  await expect.poll(() => storedFor('386246614')).toBe('Coffee again')
  await expect(save).not.toHaveAttribute('aria-busy')
  await expect(save).toBeDisabled()
})

test('asks before it replaces notes that the agent has changed since they were loaded', async ({ page, backend }) => {
  await openTab(page, 'agent-care', 'Instances')
  await page.getByRole('button', { name: /Vũ Gia Huy/ }).click()
  const editor = page.getByRole('textbox', { name: 'USER.md — 386246614' })
  const save = page.getByRole('button', { name: 'Save' })
  const [file] =
    backend.stateOf(agentInstances)['agent-care']?.find(({ user_id }) => user_id === '386246614')?.files ?? []
  await expect(editor).toHaveValue(/cold brew/)
  await editor.fill('Tea only')
  Object.assign(file ?? {}, { content: 'Allergic to nuts' })
  await save.click()
  const question = page.getByRole('dialog', { name: 'Replace the notes?' })
  await expect(question).toContainText('Allergic to nuts')
  await question.getByRole('button', { name: 'Cancel' }).click()
  expect(file?.content).toBe('Allergic to nuts')
  await expect(editor).toHaveValue('Tea only')

  await save.click()
  await expect(question).toBeVisible()
  Object.assign(file ?? {}, { content: 'Allergic to nuts and milk' })
  await question.getByRole('button', { name: 'Replace' }).click()
  await expect(question).toContainText('and milk')
  await question.getByRole('button', { name: 'Replace' }).click()
  await expect(question).toBeHidden()
  await editor.fill('Tea, no nuts')
  await save.click()
  await expect.poll(() => file?.content).toBe('Tea, no nuts')
})

test('opens a user only on selection or Enter, and keeps the unsaved text of the previous one', async ({ page }) => {
  await openTab(page, 'agent-care', 'Instances')
  const search = page.getByPlaceholder('Search contacts to add...')
  const editorOf = (userId: string) => page.getByRole('textbox', { name: `USER.md — ${userId}`, exact: true })
  await search.fill('386246614')
  await expect(page.getByText('Select an instance')).toBeVisible()
  await search.press('Enter')
  await editorOf('386246614').fill('Tea only')
  await search.fill('gia huy')
  await expect(page.getByRole('option', { name: /Vũ Gia Huy @/ })).toBeVisible()
  await expect(editorOf('386246614')).toHaveValue('Tea only')

  await search.fill('bảo')
  await page.getByRole('option', { name: /Trần Quốc Bảo/ }).click()
  await expect(editorOf('zalo:8809876543210')).toHaveValue('')
  await page.getByRole('button', { name: /Vũ Gia Huy.*Edited/ }).click()
  await expect(editorOf('386246614')).toHaveValue('Tea only')
})

test("shows either the list of users or one user's notes on a phone", async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await openTab(page, 'agent-care', 'Instances')
  const user = page.getByRole('button', { name: /Vũ Gia Huy/ })
  const back = page.getByRole('button', { name: 'Back', exact: true })
  await expect(back).toBeHidden()
  await user.click()
  await expect(page.getByRole('textbox', { name: 'USER.md — 386246614' })).toBeInViewport({ ratio: 1 })
  await expect(user).toBeHidden()
  await expect(back).toBeFocused()
  await back.press('Enter')
  await expect(user).toBeInViewport({ ratio: 1 })
  await expect(page.getByRole('textbox', { name: /USER.md/ })).toBeHidden()
})

test('creates the file of a new user', async ({ page, backend }) => {
  await openTab(page, 'agent-care', 'Instances')
  const search = page.getByPlaceholder('Search contacts to add...')
  await search.fill('zalo:42')
  await expect(page.getByText('USER.md — zalo:42', { exact: true })).toBeHidden()
  await search.press('Enter')
  const editor = page.getByRole('textbox', { name: 'USER.md — zalo:42' })
  await editor.fill('New here')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('7 instances')).toBeVisible()
  const [sent] = backend.faults.requests('PUT /v1/agents/:id/instances/:userId/files/:name')
  expect(sent?.url).toBe('/v1/agents/agent-care/instances/zalo%3A42/files/USER.md')
})

test("offers no editor when a user's files can't be loaded, and keeps a text that couldn't be saved", async ({
  page,
  backend,
}) => {
  await openTab(page, 'agent-care', 'Instances')
  await page.getByRole('button', { name: /Vũ Gia Huy/ }).click()
  const editor = page.getByRole('textbox', { name: 'USER.md — 386246614' })
  backend.faults.fail('PUT /v1/agents/:id/instances/:userId/files/:name', {
    message: 'Disk full',
    code: 'RESOURCE_EXHAUSTED',
  })
  await editor.fill('Tea only')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Failed to update AI assistant')).toBeVisible()
  await expect(editor).toHaveValue('Tea only')
  await expect(page.getByRole('button', { name: 'Save' })).toBeEnabled()

  // Reconnecting refetches everything.
  const loads = () => backend.faults.requests('GET /v1/agents/:id/instances/:userId/files').length
  const before = loads()
  backend.dropSockets()
  await expect.poll(loads).toBeGreaterThan(before)
  await expect(editor).toHaveValue('Tea only')

  backend.faults.fail('GET /v1/agents/:id/instances/:userId/files', {
    message: 'Files are asleep',
    code: 'NOT_PAIRED',
  })
  await page.getByRole('button', { name: /Nguyễn Thị Mai/ }).click()
  await expect(page.getByRole('alert').filter({ hasText: 'Files are asleep' })).toBeVisible()
  await expect(page.getByText("Couldn't load this user's files")).toBeVisible()
  await expect(page.getByRole('textbox', { name: /USER.md/ })).toBeHidden()
  backend.faults.clear()
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByRole('textbox', { name: /USER.md/ })).toHaveValue(/đậu phộng/)
})

test('assigns a channel to another agent', async ({ page, backend }) => {
  await openTab(page, 'agent-barista', 'Channels')
  await expect(page.getByRole('heading', { name: 'Managed Channels 1' })).toBeVisible()
  await expectAccessible(page)
  await page.getByRole('combobox', { name: /Manager/ }).click()
  await page.getByRole('option', { name: 'Order Desk' }).click()
  await expect(page.getByText('No Managed Channels')).toBeVisible()
  expect(backend.faults.requests('PUT /v1/channels/instances/:id')[0]?.params).toEqual({ agent_id: 'agent-orders' })
})

test.describe('hooks of an agent', () => {
  test.beforeEach(({ page }) =>
    page.addInitScript(() => localStorage.setItem('tavelmir.agentDetail.advancedOpen', '1')),
  )

  const form = (page: Page, name: string) => page.getByRole('dialog', { name })

  test('are created from the card and always belong to the agent', async ({ page, backend }) => {
    await page.goto('/agents/agent-operations')
    await page.getByRole('button', { name: 'Add hook' }).click()
    const dialog = form(page, 'Create Hook')
    await dialog.getByRole('checkbox', { name: 'Store Operations' }).click()
    await dialog.getByRole('checkbox', { name: 'Order Desk' }).click()
    await dialog.getByLabel('Script source', { exact: true }).click()
    await page.getByRole('option', { name: 'Allow all' }).click()
    await dialog.getByRole('button', { name: 'Save' }).click()
    await expect(dialog).toBeHidden()
    expect(backend.faults.requests('hooks.create')[0]?.params).toEqual({
      name: '',
      agent_ids: ['agent-orders', 'agent-operations'],
      event: 'pre_tool_use',
      handler_type: 'script',
      scope: 'agent',
      timeout_ms: 5000,
      on_timeout: 'block',
      priority: 100,
      enabled: true,
      config: { source: expect.stringContaining('function handle') },
    })
    await expect(page.getByRole('tabpanel', { name: 'Hooks' }).getByRole('listitem')).toHaveCount(1)
    await expectAccessible(page)
  })

  test('are edited, switched and deleted', async ({ page, backend }) => {
    await page.goto('/agents/agent-care')
    await page.getByRole('tab', { name: 'Hooks' }).click()
    const row = page.getByRole('listitem').filter({ hasText: 'Giữ giảm giá' })
    await row.getByRole('button', { name: 'Edit' }).click()
    await form(page, 'Edit Hook').getByLabel('Name', { exact: true }).fill('Giữ giảm giá dưới 30 %')
    await form(page, 'Edit Hook').getByRole('button', { name: 'Save' }).click()
    await expect(row).toContainText('dưới 30 %')
    expect(backend.faults.requests('hooks.update')[0]?.params.updates).toHaveProperty('config', {
      prompt_template: expect.any(String),
      provider: 'lotus-ai',
      model: 'atlas-small',
      max_invocations_per_turn: 3,
    })
    await row.getByRole('switch').click()
    await expect(row.getByRole('switch')).not.toBeChecked()
    await row.getByRole('button', { name: 'Delete' }).click()
    await form(page, 'Delete').getByRole('button', { name: 'Delete' }).click()
    await expect(row).toBeHidden()

    await page.getByRole('tab', { name: 'AI Assistant' }).click()
    const card = page.getByRole('region', { name: 'Hooks' })
    await card.getByRole('heading').click()
    await card.getByRole('button', { name: 'View 1 hook' }).click()
    await expect(page.getByText('Report order changes to the till system')).toBeVisible()
  })

  test("with invalid headers aren't saved, and their dialog stays open", async ({ page, backend }) => {
    const stored = backend.stateOf(hooks).hooks.find(({ id }) => id === 'hook-orders-log')
    Object.assign(stored?.config ?? {}, { headers: ['X-Branch'] })
    await page.goto('/agents/agent-care')
    await page.getByRole('tab', { name: 'Hooks' }).click()
    await page.getByRole('listitem').filter({ hasText: 'Report order' }).getByRole('button', { name: 'Edit' }).click()
    const dialog = form(page, 'Edit Hook')
    await dialog.getByLabel('Name', { exact: true }).fill('Tell the till')
    await dialog.getByRole('button', { name: 'Save' }).click()
    await expect(page.getByText('Invalid headers JSON format. Please check again.')).toBeVisible()
    await expect(dialog.getByLabel('Name', { exact: true })).toHaveValue('Tell the till')
    expect(backend.faults.requests('hooks.update')).toHaveLength(0)
  })
})
