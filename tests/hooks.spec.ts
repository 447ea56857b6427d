import type { Page } from '@playwright/test'
import { hookPath } from '../app/renderer/foundation/routes'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

const rows = (page: Page) => page.getByRole('main').getByRole('listitem')
const row = (page: Page, text: string) => rows(page).filter({ hasText: text })

test('creates a hook once it is complete', async ({ page, backend }) => {
  await page.goto('/hooks')
  await page.getByRole('button', { name: 'Create hook' }).click()
  const form = page.getByRole('dialog', { name: 'Create Hook' })
  await expect(form.getByLabel('Name', { exact: true })).toBeFocused()
  await form.getByLabel('Name', { exact: true }).fill('Ask before refunds')
  await form.getByRole('radio', { name: 'prompt' }).click()
  await form.getByLabel('Prompt Template').fill('Is this refund fair?')
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(form.getByText('Prompt hooks require a matcher or if_expr')).toBeInViewport()
  expect(backend.faults.requests('hooks.create')).toHaveLength(0)

  // A condition can replace the matcher. The error disappears before the next attempt to save.
  await form.getByText('Advanced filters').click()
  await form.getByLabel('Condition (CEL)').fill('tool_input.amount > 100')
  await expect(form.getByText('Prompt hooks require a matcher or if_expr')).toBeHidden()
  await expectAccessible(page)
  await form.getByRole('button', { name: 'Save' }).click()

  await expect(page.getByText('Hook created')).toBeVisible()
  await expect(form).toBeHidden()
  await expect(row(page, 'Ask before refunds')).toBeVisible()
  expect(backend.faults.requests('hooks.create')[0]?.params).toEqual({
    name: 'Ask before refunds',
    agent_ids: [],
    event: 'pre_tool_use',
    handler_type: 'prompt',
    scope: 'tenant',
    if_expr: 'tool_input.amount > 100',
    timeout_ms: 5000,
    on_timeout: 'block',
    priority: 100,
    enabled: true,
    config: { prompt_template: 'Is this refund fair?', model: '', max_invocations_per_turn: 5 },
  })
})

test('keeps the entered values when the server rejects them', async ({ page, backend }) => {
  backend.faults.fail('hooks.update', { code: 'INVALID_REQUEST', message: 'Too many hooks on this event' })
  await page.goto('/hooks')
  await row(page, 'Stop destructive commands').getByRole('button', { name: 'Edit' }).click()
  const form = page.getByRole('dialog', { name: 'Edit Hook' })
  await form.getByLabel('Name', { exact: true }).fill('Stop everything')
  await form.getByLabel('Matcher (regex)').fill('')
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Too many hooks on this event')).toBeVisible()
  await expect(form.getByLabel('Name', { exact: true })).toHaveValue('Stop everything')

  backend.faults.clear()
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(row(page, 'Stop everything')).not.toContainText('^(exec|bash)$')
  await page.getByRole('button', { name: 'Create hook' }).click()
  await expect(page.getByRole('dialog', { name: 'Create Hook' }).getByLabel('Name', { exact: true })).toHaveValue('')
})

test('shows the error of a field that belongs to another handler type', async ({ page }) => {
  await page.goto('/hooks')
  // An old hook that ran a command opens as an HTTP call, which requires a URL.
  await row(page, 'session_start').getByRole('button', { name: 'Edit' }).click()
  const form = page.getByRole('dialog', { name: 'Edit Hook' })
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(form.getByText('Enter the address that the hook calls')).toBeInViewport()
  await form.getByLabel('URL').fill('till')
  await form.getByRole('radio', { name: 'script' }).click()
  const script = form.getByLabel('Script source (JavaScript)')
  await script.fill('function handle() {\n  // ours\n}')
  for (const starter of ['Allow all', 'Block by keyword']) {
    await form.getByLabel('Script source', { exact: true }).click()
    await page.getByRole('option', { name: starter }).click()
  }
  await expect(script).toHaveValue(/rm -rf/)
  // The script was replaced without a confirmation, so the user must be able to undo that.
  await script.click()
  await page.keyboard.press('ControlOrMeta+z')
  await page.keyboard.press('ControlOrMeta+z')
  await expect(script).toHaveValue('function handle() {\n  // ours\n}')
  await page.keyboard.press('ControlOrMeta+Shift+z')
  await expect(script).toHaveValue('function handle(event) {\n  return { decision: "allow" };\n}\n')
  await form.getByRole('button', { name: 'Save' }).click()
  await expect(form.getByRole('alert')).toHaveText(/^URL \(handler type http\): Enter a full address/)
})

test('a built-in hook can only be switched on and off', async ({ page, backend }) => {
  await page.goto('/hooks')
  const hook = row(page, 'Mask e-mail addresses')
  await expect(hook.getByRole('button', { name: 'Delete' })).toBeDisabled()
  await hook.getByRole('button', { name: 'Edit' }).click()
  const form = page.getByRole('dialog')
  await expect(form.getByText('only the enabled toggle can be changed')).toBeVisible()
  for (const name of ['Name', 'Matcher (regex)', 'Timeout (ms)', 'Priority'])
    await expect(form.getByLabel(name, { exact: true })).toBeDisabled()
  await form.getByRole('switch', { name: 'Enabled' }).click()
  await form.getByRole('button', { name: 'Save toggle' }).click()
  await expect(hook.getByRole('switch')).not.toBeChecked()
  expect(backend.faults.requests('hooks.update')).toHaveLength(0)
})

test('toggles, filters and deletes hooks', async ({ page, backend }) => {
  await page.goto('/hooks')
  const hook = row(page, 'Report order changes')
  await hook.getByRole('switch', { name: 'Enable/Disable' }).click()
  await expect(page.getByText('Hook toggled')).toBeVisible()
  await expect(hook.getByRole('switch')).not.toBeChecked()
  await expect(page).toHaveURL(/\/hooks$/)

  backend.faults.fail('hooks.toggle', { code: 'INVALID_REQUEST', message: 'Switched off by the platform' })
  await hook.getByRole('switch').click()
  await expect(page.getByText('Switched off by the platform')).toBeVisible()
  await expect(hook.getByRole('switch')).not.toBeChecked()

  await page.getByRole('searchbox').fill('MCP__')
  await expect(rows(page)).toHaveCount(1)
  await page.getByRole('combobox', { name: 'Scope' }).click()
  await page.getByRole('option', { name: 'global' }).click()
  await expect(page.getByText('No hooks configured yet')).toBeVisible()

  await page.goto('/hooks/hook-orders-log')
  await page.getByRole('button', { name: 'Delete' }).click()
  const question = page.getByRole('dialog', { name: 'Delete' })
  await expect(question).toContainText('Delete hook for "post_tool_use"? This cannot be undone.')
  await question.getByRole('button', { name: 'Delete' }).click()
  await expect(page).toHaveURL(/\/hooks$/)
  await expect(row(page, 'Stop destructive commands')).toBeVisible()
  await expect(hook).toBeHidden()
})

test('tests a hook with a sample event, and remembers the input', async ({ page, backend }) => {
  await page.goto('/hooks/hook-destructive')
  await page.getByRole('tab', { name: 'Test' }).click()
  const tool = page.getByLabel('Tool name')
  const input = page.getByLabel('Tool input (JSON)')
  await expect(tool).toHaveValue('bash')

  page.once('dialog', (question) => question.accept())
  await tool.fill('run a')
  await page.getByRole('option', { name: 'Run a command' }).click()
  await expect(tool).toHaveValue('exec')
  await expect(input).toHaveValue('{\n  "command": ""\n}')

  await input.fill('{"command": ')
  await page.getByRole('button', { name: 'Run hook' }).click()
  await expect(page.getByText('Tool input must be valid JSON')).toBeVisible()
  expect(backend.faults.requests('hooks.test')).toHaveLength(0)

  await input.fill('{"command":   "rm -rf /"}')
  await page.getByRole('button', { name: 'Run hook' }).click()
  await expect(page.getByText('destructive command', { exact: true })).toBeVisible()
  await expectAccessible(page)

  // Leaving the field accepts the typed text.
  await tool.fill('my_own_tool')
  await page.getByRole('button', { name: 'Run hook' }).click()
  await expect(page.getByText(/doesn't match my_own_tool/)).toBeVisible()
  expect(backend.faults.requests('hooks.test')[1]?.params.sampleEvent).toEqual({
    toolName: 'my_own_tool',
    toolInput: { command: 'rm -rf /' },
  })

  await page.reload()
  await page.getByRole('tab', { name: 'Test' }).click()
  await expect(tool).toHaveValue('my_own_tool')
  await expect(input).toHaveValue('{"command":   "rm -rf /"}')
})

test('retries a list that failed to load', async ({ page, backend }) => {
  backend.faults.fail('hooks.list')
  await page.goto('/hooks/hook-destructive')
  await page.getByRole('button', { name: 'Retry' }).waitFor()
  backend.faults.clear()
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByRole('heading', { name: 'pre_tool_use' })).toBeVisible()
  await page.getByRole('tab', { name: 'History' }).click()
  await expect(page.getByRole('row').filter({ hasText: 'Timeout' })).toContainText('5000ms')

  await page.goto('/hooks/gone')
  await expect(page.getByText('Hook not found.')).toBeVisible()
  await page.getByRole('link', { name: 'Back', exact: true }).click()
  await expect(row(page, 'Stop destructive commands')).toBeVisible()
  await expectAccessible(page)
})

test.describe('as an operator', () => {
  test.use({ signedInAs: 'operator' })

  test('redirects to the chat', async ({ page }) => {
    await page.goto('/hooks')
    await expect(page).toHaveURL('/chat')
  })
})

test('on a phone the menu of a read-only hook fits into the window', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await page.goto(hookPath('hook-builtin-redact'))
  await page.getByRole('button', { name: 'Actions' }).click()
  await expect(page.getByRole('menu')).toBeInViewport({ ratio: 1 })
  const { width = 0 } = (await page.getByRole('menu').boundingBox()) ?? {}
  expect(width).toBeGreaterThan(0)
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(390)
})
