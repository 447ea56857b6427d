import type { Page } from '@playwright/test'
import { agents } from '../backend/areas/agents'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

const nameField = (page: Page) => page.getByRole('textbox', { name: 'Display Name' })
const saveAll = (page: Page) => page.getByRole('button', { name: 'Save Changes', exact: true })

test('edits an agent and saves it with one request', async ({ page, backend }) => {
  await page.goto('/agents/agent-orders')
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Optional emoji icon' }).click()
  await page.getByRole('textbox', { name: 'Icon' }).fill('')
  await page.getByRole('textbox', { name: 'Icon' }).fill('ok 🥤🧾')
  await nameField(page).fill('Order Bar')
  await page.getByLabel('Expertise Summary').fill('')
  await page.getByLabel('Status', { exact: true }).click()
  await page.getByRole('option', { name: 'Inactive' }).click()
  await page.getByText('Advanced settings', { exact: true }).click()
  await page.getByLabel('Monthly budget (USD)').fill('12.34')
  await page.getByRole('switch', { name: 'Subagents' }).click()
  await page.getByLabel('Max Concurrent', { exact: true }).fill('3')
  await page.getByRole('switch', { name: 'Tool Permissions' }).click()
  await expectAccessible(page)
  await saveAll(page).click()

  await expect(page.getByText('AI assistant updated')).toBeVisible()
  await expect(page.getByRole('heading', { name: 'Order Bar' })).toBeVisible()
  const puts = backend.faults.requests('PUT /v1/agents/:id')
  expect(puts.map(({ params }) => params)).toEqual([
    {
      emoji: '🥤',
      display_name: 'Order Bar',
      frontmatter: null,
      status: 'inactive',
      is_default: false,
      budget_monthly_cents: 1234,
      memory_config: {},
      subagents_config: { maxConcurrent: 3 },
      tools_config: {},
    },
  ])
  await page.reload()
  await expect(page.getByLabel('Monthly budget (USD)')).toHaveValue('12.34')
})

test('keeps unsaved edits through refetches, disconnections and failed saves', async ({ page, backend }) => {
  const agent = backend.stateOf(agents).agents.find(({ id }) => id === 'agent-orders')
  if (!agent) throw new Error('The sample agent is gone')
  await page.goto('/agents/agent-orders')
  await nameField(page).fill('Typed')
  const pinned = page.getByRole('combobox', { name: 'Add a skill...' })
  await pinned.click()
  await page.getByRole('option', { name: 'Order lookup' }).click()

  // A save of another section updates the record's `updated_at`.
  await page.getByLabel('How the assistant should work').fill('Be quick.')
  await page.getByRole('button', { name: 'Save changes', exact: true }).click()
  const lastSave = () => backend.faults.requests('PUT /v1/agents/:id').at(-1)?.params
  await expect.poll(lastSave).toEqual({ custom_instructions: 'Be quick.' })
  await expect(page.getByRole('button', { name: 'Save changes', exact: true })).toBeHidden()

  // Another user changes the same agent: fields without edits show the new values.
  Object.assign(agent, { display_name: 'Theirs', frontmatter: 'By them', updated_at: new Date().toISOString() })
  backend.send('health', {})
  await expect(page.getByLabel('Expertise Summary')).toHaveValue('By them')
  await expect(page.getByRole('heading', { name: 'Theirs' })).toBeVisible()
  await expect(nameField(page)).toHaveValue('Typed')

  // Edits survive a change of tabs, a disconnection and a rejected save.
  await page.getByRole('tab', { name: 'Permissions' }).click()
  await page.getByRole('tab', { name: 'AI Assistant' }).click()
  await backend.stop()
  await expect(nameField(page)).toBeHidden()
  await backend.listen()
  await expect(nameField(page)).toHaveValue('Typed')
  backend.faults.fail('PUT /v1/agents/:id', { code: 'RESOURCE_EXHAUSTED', message: 'Try later' }, { times: 1 })
  await saveAll(page).click()
  await expect(page.getByText('Try later')).toBeVisible()
  await expect(nameField(page)).toHaveValue('Typed')

  // Text typed during a save isn't part of that request, and stays in the field.
  const releaseSave = backend.faults.hold('PUT /v1/agents/:id')
  await saveAll(page).click()
  await expect(saveAll(page)).toBeDisabled()
  await nameField(page).fill('Typed later')
  await releaseSave()
  await expect(page.getByRole('heading', { name: 'Typed', exact: true })).toBeVisible()
  await expect(saveAll(page)).toBeEnabled()
  await expect(nameField(page)).toHaveValue('Typed later')

  // "Save Changes" also saves the sections that have their own button.
  await expect(page.getByText('(1/10)')).toBeVisible()
  expect(agent.other_config).toEqual({ purpose: 'customer_service', pinned_skills: ['order-lookup'] })
  await page.getByLabel('How the assistant should work').fill('Be kind.')
  await page.getByRole('button', { name: 'Remove Order lookup' }).click()
  await saveAll(page).click()
  for (const name of ['Save', 'Save changes'])
    await expect(page.getByRole('button', { name, exact: true })).toBeHidden()
  await expect.poll(() => agent.custom_instructions).toBe('Be kind.')
  expect(agent).toMatchObject({ custom_instructions: 'Be kind.', other_config: { purpose: 'customer_service' } })
  expect(agent.other_config).not.toHaveProperty('pinned_skills')
})

test("the mouse wheel doesn't change the budget, and an invalid amount isn't saved", async ({ page, backend }) => {
  await page.goto('/agents/agent-orders')
  await page.getByText('Advanced settings', { exact: true }).click()
  const budget = page.getByLabel('Monthly budget (USD)')
  await budget.click()
  await page.mouse.wheel(0, 20)
  await expect(budget).toHaveValue('80')
  const errors = { '5e': "This amount can't be read", '-5': 'Enter an amount of 0 or more' }
  for (const [text, error] of Object.entries(errors)) {
    await budget.fill('')
    await budget.pressSequentially(text)
    await page.getByText('Advanced settings', { exact: true }).click()
    await expect(budget).toBeHidden()
    await saveAll(page).click()
    await expect(budget).toBeFocused()
    await expect(page.getByText(error)).toBeVisible()
  }
  expect(backend.faults.requests('PUT /v1/agents/:id')).toEqual([])
})

test("offers nothing to save when an agent couldn't be loaded", async ({ page, backend }) => {
  backend.faults.fail('GET /v1/agents/:id', { code: 'RESOURCE_EXHAUSTED', message: 'Too many requests' })
  await page.goto('/agents/agent-orders')
  await expect(page.getByRole('alert')).toContainText('Too many requests')
  await expect(page.getByRole('button', { name: /save/i })).toHaveCount(0)
  await expect(page.getByRole('textbox')).toHaveCount(0)
  await expectAccessible(page)
  backend.faults.clear()
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(nameField(page)).toHaveValue('Order Desk')
})

test('asks before unsaved edits are lost, but not after a save', async ({ page, backend }) => {
  const question = page.getByRole('dialog', { name: 'Leave without saving?' })
  const stay = question.getByRole('button', { name: 'Keep editing' })
  await page.goto('/agents')
  await page.getByRole('button', { name: 'Open AI assistant night-shift' }).click()
  await expect(page.getByRole('tab')).toHaveText(['AI Assistant', 'Channels', 'Permissions', 'Hooks'])
  await nameField(page).fill('Night owl')
  await page.getByRole('tab', { name: 'Hooks' }).click()
  await page.getByRole('link', { name: 'Chat', exact: true }).click()
  await expectAccessible(page)
  await stay.click()
  await page.goBack()
  await stay.click()
  await expect(page).toHaveURL('/agents/agent-night')
  page.once('dialog', (dialog) => dialog.dismiss())
  await Promise.all([page.waitForEvent('dialog'), page.evaluate(() => setTimeout(() => location.reload()))])

  // Unsaved edits still count while the notice of a lost connection hides the form.
  await backend.stop()
  await expect(page.getByRole('tab')).toHaveCount(0)
  await page.getByRole('link', { name: 'Chat', exact: true }).click()
  await stay.click()
  await backend.listen()

  // A copy doesn't include unsaved edits. It opens on the same tab.
  const duplicate = page.getByRole('button', { name: 'Duplicate' })
  await duplicate.click()
  await expect(page.getByText('night-shift (copy) has been duplicated')).toBeVisible()
  await stay.click()
  await page.getByRole('tab', { name: 'AI Assistant' }).click()
  await expect(nameField(page)).toHaveValue('Night owl')
  await saveAll(page).click()
  await expect(page.getByRole('heading', { name: 'Night owl' })).toBeVisible()
  await page.getByRole('tab', { name: 'Hooks' }).click()
  await duplicate.click()
  await expect(page.getByRole('heading', { name: 'Night owl (copy)' })).toBeVisible()
  await expect(page.getByRole('tab', { name: 'Hooks' })).toHaveAttribute('aria-selected', 'true')

  await page.getByRole('tab', { name: 'AI Assistant' }).click()
  await nameField(page).fill('Gone soon')
  await page.getByRole('button', { name: 'Delete AI Assistant' }).click()
  await page.getByRole('dialog').getByRole('textbox').fill('Night owl (copy)')
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await expect(page).toHaveURL('/agents')

  await page.getByRole('button', { name: 'Open AI assistant Night owl' }).click()
  await nameField(page).fill('Never mind')
  await page.getByRole('link', { name: 'Chat', exact: true }).click()
  await question.getByRole('button', { name: 'Leave' }).click()
  await expect(page).toHaveURL('/chat')

  // Saving and navigating away at once needs no confirmation.
  await page.goBack()
  await nameField(page).fill('Early bird')
  backend.faults.delay('PUT /v1/agents/:id', 400)
  await saveAll(page).click()
  await page.getByRole('link', { name: 'Chat', exact: true }).click()
  await expect(page).toHaveURL('/chat')
})

test('grants skills optimistically, and undoes the change when the server rejects it', async ({ page, backend }) => {
  await page.goto('/agents/agent-orders')
  const allergens = page.getByRole('switch', { name: 'Allergens' })
  await expect(page.getByText('(1/7)')).toBeVisible()
  await page.getByRole('searchbox', { name: 'Filter skills...' }).fill('gluten')
  await expect(page.getByRole('switch', { name: 'Order lookup' })).toBeHidden()
  await allergens.click()
  await expect(page.getByText('Skill granted')).toBeVisible()
  await expect(page.getByText('(2/7)')).toBeVisible()
  await expect(allergens).toBeFocused()

  backend.faults.fail('DELETE /v1/skills/:skillId/grants/agent/:agentId', { code: 'FORBIDDEN', message: 'Not yours' })
  await allergens.click()
  await expect(page.getByText('Failed to revoke skill')).toBeVisible()
  await expect(allergens).toBeChecked()

  // The refetch after the first change must not undo the optimistic second one.
  await page.getByRole('searchbox').fill('')
  const releaseFirst = backend.faults.hold('POST /v1/skills/:skillId/grants/agent', { times: 1 })
  const releaseSecond = backend.faults.hold('POST /v1/skills/:skillId/grants/agent', { times: 1 })
  const first = page.getByRole('switch', { name: 'Returns and refunds' })
  const second = page.getByRole('switch', { name: 'Zalo tone of voice' })
  await first.click()
  await second.click()
  await releaseFirst()
  await expect(first).not.toHaveAttribute('aria-busy')
  await settled(page)
  expect(await second.isChecked()).toBe(true)
  await releaseSecond()
  await expect(page.getByText('(4/7)')).toBeVisible()
})

test('shows the guidance in every mode, raw and rendered', async ({ page, backend }) => {
  backend.faults.fail(
    'GET /v1/agents/:key/system-prompt-preview',
    { code: 'NOT_LINKED', message: 'Model not found' },
    { times: 2 },
  )
  await page.goto('/agents/agent-care')
  await page.getByRole('button', { name: 'Assistant Guidance' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByRole('alert')).toContainText('Model not found')
  await dialog.getByRole('button', { name: 'Retry' }).click()
  await expect(dialog.getByText('# Linh – Customer Care')).toBeVisible()
  await dialog.getByRole('tab', { name: 'Task' }).click()
  await expect(dialog.getByText('Work on the task you were given')).toBeVisible()
  await dialog.getByRole('tab', { name: 'Minimal' }).click()
  await expect(dialog).toContainText('<agent_custom_instructions>')
  await dialog.getByRole('button', { name: 'Rendered' }).click()
  const part = dialog.getByRole('region', { name: 'agent custom instructions' })
  await expect(part).toContainText('Greet returning customers by name.')
  await expectAccessible(page)
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Assistant Guidance' }).click()
  await expect(dialog.getByRole('tab', { name: 'Full' })).toHaveAttribute('aria-selected', 'true')
  await expect(dialog.getByRole('button', { name: 'Raw' })).toHaveAttribute('aria-pressed', 'true')
  await dialog.getByRole('button', { name: 'Rendered' }).click()
  await expect(dialog.getByRole('region', { name: 'extra context' })).toContainText('unclosed')
  await expect(dialog.getByRole('region', { name: 'context_file: AGENTS.md' })).toContainText('(empty)')
  await expect(dialog.getByText('cache boundary')).toHaveCount(1)
  await expect(dialog.getByText(/^~[\d,]+ estimated input tokens$/)).toBeVisible()
  const requests = backend.faults.requests('GET /v1/agents/:key/system-prompt-preview').map(({ url }) => url)
  // Reopening the dialog shows the cached response.
  expect(requests.slice(2)).toEqual(
    ['full', 'task', 'minimal'].map((mode) => `/v1/agents/lotus-care/system-prompt-preview?mode=${mode}`),
  )
})

test('saves the advanced settings with one request', async ({ page, backend }) => {
  const state = backend.stateOf(agents)
  const agent = state.agents.find(({ id }) => id === 'agent-night')
  if (agent) agent.context_pruning = { mode: 'off', keepLastAssistants: 2 }
  await page.goto('/agents/agent-night')
  const open = page.getByRole('button', { name: 'Advanced', exact: true })
  await open.click()
  const dialog = page.getByRole('dialog')
  await expect(dialog).toContainText('/srv/tavelmir/lotus-coffee/night-shift')
  await expectAccessible(page)
  await dialog.getByRole('switch', { name: 'Shared Memory' }).click()
  await dialog.getByRole('button', { name: 'Cancel' }).click()
  await expect(dialog).toBeHidden()
  await open.click()
  await expect(dialog.getByRole('switch', { name: 'Shared Memory' })).not.toBeChecked()

  await dialog.getByRole('switch', { name: 'Context Pruning' }).click()
  await dialog.getByRole('switch', { name: 'Sandbox' }).click()
  backend.faults.fail('PUT /v1/agents/:id', { code: 'RESOURCE_EXHAUSTED', message: 'Try later' }, { times: 1 })
  await dialog.getByRole('button', { name: 'Save settings' }).click()
  await expect(page.getByText('Try later')).toBeVisible()
  await dialog.getByRole('button', { name: 'Save settings' }).click()
  await expect(dialog).toBeHidden()
  expect(backend.faults.requests('PUT /v1/agents/:id').at(-1)?.params).toEqual({
    workspace_sharing: {},
    compaction_config: {},
    context_pruning: { mode: 'cache-ttl', keepLastAssistants: 2 },
    sandbox_config: {},
  })

  await open.click()
  await dialog.getByRole('switch', { name: 'Context Pruning' }).click()
  await dialog.getByRole('switch', { name: 'Sandbox' }).click()
  await dialog.getByRole('button', { name: 'Save settings' }).click()
  await expect(dialog).toBeHidden()
  expect(agent).toMatchObject({ context_pruning: { mode: 'off' }, sandbox_config: null })
})

test('explains what every agent can do', async ({ page }) => {
  await page.goto('/agents/agent-care')
  await page.getByRole('button', { name: 'V3' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog).toContainText('8-Step Processing Mode')
  await expectAccessible(page)
  await dialog.getByRole('tab', { name: 'Orchestration' }).click()
  await expect(dialog).toContainText('AI Assistant Delegation')
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'V3' }).click()
  await expect(dialog.getByRole('tab', { name: 'Processing Flow' })).toHaveAttribute('aria-selected', 'true')
})

test('deletes an agent and returns to the list', async ({ page }) => {
  await page.goto('/agents/agent-care')
  const remove = page.getByRole('button', { name: 'Delete AI Assistant' })
  const dialog = page.getByRole('dialog')
  await remove.click()
  await dialog.getByRole('textbox').fill('Linh – Customer Care')
  await dialog.getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByText('The default AI assistant cannot be deleted.')).toBeVisible()
  await expect(dialog.getByRole('textbox')).toHaveValue('Linh – Customer Care')

  await page.goto('/agents/agent-unnamed')
  await expect(page.getByRole('heading', { name: 'Unnamed AI assistant' })).toBeVisible()
  await expect(page.getByText('3b0d6c1e…')).toBeVisible()
  await remove.click()
  await dialog.getByRole('textbox').fill('3b0d6c1e-5a27-4c8e-9f43-1de0a7b6c2f8')
  await dialog.getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByText('13 of 13 AI assistants')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('alert')).toContainText("This couldn't be loaded")
  await expect(saveAll(page)).toHaveCount(0)
})

test.describe('as a viewer', () => {
  test.use({ signedInAs: 'viewer' })

  test('can read the instructions but not change them', async ({ page }) => {
    await page.goto('/agents/agent-unnamed')
    await expect(page.getByLabel('How the assistant should work')).not.toBeEditable()
    await expect(page.getByText('No specific guidance has been added.')).toBeVisible()
  })
})
