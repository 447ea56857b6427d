import type { Page } from '@playwright/test'
import { agents } from '../backend/areas/agents'
import { expect, test } from './app'

const region = (page: Page, name: string) => page.getByRole('region', { name, exact: true })

test('saves memory, subagents and tool permissions, and stores null for a section that is switched off', async ({
  page,
  backend,
}) => {
  await page.addInitScript(() => localStorage.setItem('tavelmir.agentDetail.advancedOpen', '1'))
  await page.goto('/agents/agent-operations')
  const memory = region(page, 'Memory')
  const subagents = region(page, 'Subagents')
  const tools = region(page, 'Tool Permissions')
  const save = async () => {
    await page.getByRole('button', { name: 'Save Changes' }).click()
    await expect(page.getByText('AI assistant updated')).toBeVisible()
    await page.reload()
  }

  await memory.getByRole('switch', { name: 'Verbose Logging' }).click()
  await memory.getByLabel('Min Score', { exact: true }).pressSequentially('0.05')
  await memory.getByLabel('Threshold', { exact: true }).fill('7')
  await expect(subagents.getByLabel('Max Concurrent', { exact: true })).toHaveValue('4')
  await subagents.getByLabel('Max Concurrent', { exact: true }).fill('')
  await expect(subagents.getByPlaceholder('8')).toBeVisible()
  await subagents.getByLabel('Max Spawn Depth', { exact: true }).click()
  await page.getByRole('option', { name: '5' }).click()
  await subagents.getByLabel('Model Override', { exact: true }).fill('house-blend-7b')
  await expect(tools.getByRole('button', { name: 'Full Access' })).toHaveAttribute('aria-pressed', 'true')
  await tools.getByText('Advanced Technical Settings').click()
  await tools.getByLabel('Explicit Deny', { exact: true }).fill('group:web')
  await page.keyboard.press('Enter')
  await expect(tools.getByRole('switch', { name: 'Web Search & Fetch' })).not.toBeChecked()
  await expect(tools.getByText('Customized', { exact: true })).toBeVisible()
  await tools.getByRole('button', { name: 'Customer Care & Sales' }).click()
  await region(page, 'Media & Web').getByRole('button', { name: 'Select all' }).click()
  await save()

  await expect(memory.getByRole('switch', { name: 'Verbose Logging' })).toBeChecked()
  await expect(memory.getByLabel('Min Score', { exact: true })).toHaveValue('0.05')
  await expect(memory.getByLabel('Threshold', { exact: true })).toHaveValue('7')
  await expect(subagents.getByLabel('Max Concurrent', { exact: true })).toHaveValue('')
  await expect(subagents.getByLabel('Max Spawn Depth', { exact: true })).toHaveText('5')
  await expect(subagents.getByLabel('Model Override', { exact: true })).toHaveValue('house-blend-7b')
  await expect(region(page, 'Media & Web').getByText('2/2')).toBeVisible()
  await expect(region(page, 'System Operations (Caution)').getByText('0/5')).toBeVisible()

  await subagents.getByRole('switch', { name: 'Subagents' }).click()
  await expect(subagents.getByText('Using system defaults')).toBeVisible()
  await save()
  await expect(subagents.getByRole('switch', { name: 'Subagents' })).not.toBeChecked()
  const stored = backend.stateOf(agents).agents.find(({ id }) => id === 'agent-operations')
  expect(stored).toMatchObject({
    memory_config: { min_score: 0.05, dreaming: { threshold: 7, verbose_log: true } },
    subagents_config: null,
  })
})

test('saves shared users and the settings for running the agent', async ({ page, backend }) => {
  await page.goto('/agents/agent-operations')
  const dialog = page.getByRole('dialog')
  const reopen = () => page.getByRole('button', { name: 'Advanced', exact: true }).click()
  const save = async () => {
    await dialog.getByRole('button', { name: 'Save settings' }).click()
    await expect(dialog).toBeHidden()
  }

  await reopen()
  const person = dialog.getByLabel('Shared Users', { exact: true })
  const add = dialog.getByRole('button', { name: 'Add user' })
  for (const id of ['telegram:386246614', 'zalo:1', 'zalo:1']) {
    await person.fill(` ${id}`)
    await add.click()
  }
  // A duplicate isn't added, and its text stays in the field for correction.
  await expect(person).toHaveValue(' zalo:1')
  await person.fill('')
  await dialog.getByRole('button', { name: 'Remove zalo:1' }).click()
  await dialog.getByRole('switch', { name: 'Share in DMs' }).click()
  await dialog.getByLabel('Max History Share (0-1)', { exact: true }).pressSequentially('1.5')
  await dialog.getByRole('switch', { name: 'Memory Flush' }).click()
  const pruning = region(page, 'Context Pruning')
  await expect(pruning.getByLabel('Keep Last Assistants', { exact: true })).toHaveValue('5')
  await pruning.getByText('Advanced', { exact: true }).click()
  await pruning.getByLabel('Head Chars', { exact: true }).fill('2000')
  await dialog.getByLabel('Workspace Access', { exact: true }).click()
  await page.getByRole('option', { name: 'ro (read-only)' }).click()
  await save()
  expect(backend.faults.requests('PUT /v1/agents/:id').at(-1)?.params).toEqual({
    workspace_sharing: { shared_dm: true, shared_users: ['telegram:386246614'] },
    compaction_config: { maxHistoryShare: 1.5, memoryFlush: { enabled: false } },
    context_pruning: { mode: 'cache-ttl', keepLastAssistants: 5, softTrim: { headChars: 2000 } },
    sandbox_config: { mode: 'non-main', memory_mb: 1024, workspace_access: 'ro' },
  })

  await reopen()
  await expect(dialog.getByRole('switch', { name: 'Share in DMs' })).toBeChecked()
  await expect(dialog.getByRole('switch', { name: 'Memory Flush' })).not.toBeChecked()
  await expect(dialog.getByLabel('Max History Share (0-1)', { exact: true })).toHaveValue('1.5')
  await expect(dialog.getByLabel('Workspace Access', { exact: true })).toHaveText('ro (read-only)')
  await dialog.getByRole('button', { name: /^Remove / }).click()
  await dialog.getByRole('switch', { name: 'Sandbox' }).click()
  await save()
  await reopen()
  await expect(region(page, 'Sandbox').getByText('Using system defaults')).toBeVisible()
  // Switched on again, it starts with the defaults.
  await dialog.getByRole('switch', { name: 'Sandbox' }).click()
  await expect(dialog.getByLabel('Memory (MB)', { exact: true })).toHaveValue('')
  expect(backend.faults.requests('PUT /v1/agents/:id').at(-1)?.params).toMatchObject({
    workspace_sharing: { shared_dm: true },
    sandbox_config: null,
  })
})

test("adds shared users on Enter, and doesn't save while a search text is left in the field", async ({
  page,
  backend,
}) => {
  await page.goto('/agents/agent-orders')
  await page.getByRole('button', { name: 'Advanced', exact: true }).click()
  const dialog = page.getByRole('dialog')
  const person = dialog.getByLabel('Shared Users', { exact: true })
  await person.fill('zalo:1')
  await person.press('Enter')
  await expect(person).toHaveValue('')
  await page.keyboard.type('oscar')
  await page.getByRole('option', { name: 'Anh Oscar' }).click()
  await expect(person).toHaveValue('')
  // The arrow key selects from results that are still loading, so Enter must not add the search text.
  const release = backend.faults.hold('GET /v1/users/search')
  await person.fill('gia h')
  await person.press('ArrowDown')
  await person.press('Enter')
  await expect(person).toHaveValue('gia h')
  await release()
  const save = dialog.getByRole('button', { name: 'Save settings' })
  await save.click()
  await expect(person).toHaveAccessibleDescription(/isn't on the list yet/)
  await expect(person).toBeFocused()
  expect(backend.faults.requests('PUT /v1/agents/:id')).toEqual([])
  await person.fill('')
  await save.click()
  await expect(dialog).toBeHidden()
  const saved = backend.faults.requests('PUT /v1/agents/:id').map(({ params }) => params.workspace_sharing)
  expect(saved).toEqual([{ shared_users: ['zalo:1', 'zalo:8807770002222'] }])
})

test('treats null lists from the server as empty', async ({ page, backend }) => {
  await page.addInitScript(() => localStorage.setItem('tavelmir.agentDetail.advancedOpen', '1'))
  const agent = backend.stateOf(agents).agents.find(({ id }) => id === 'agent-operations')
  Object.assign(agent ?? {}, {
    tools_config: { profile: null, allow: null, deny: null, alsoAllow: null },
    workspace_sharing: { shared_dm: true, shared_users: null },
    other_config: { pinned_skills: null },
    memory_config: { dreaming: null },
  })
  await page.goto('/agents/agent-operations')
  const fullAccess = page.getByRole('button', { name: 'Full Access' })
  await expect(fullAccess).toHaveAttribute('aria-pressed', 'true')
  await expect(page.getByText('(0/10)')).toBeVisible()
  await page.getByRole('button', { name: 'Advanced', exact: true }).click()
  await page.getByLabel('Shared Users', { exact: true }).fill('zalo:1')
  await page.getByRole('button', { name: 'Add user' }).click()
  await expect(page.getByRole('button', { name: 'Remove zalo:1' })).toBeVisible()
})
