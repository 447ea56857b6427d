import { traces } from '../backend/areas/traces'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

test('follows a running trace down to the step that fails', async ({ page, backend }) => {
  await page.goto('/traces')
  const running = page.getByRole('row').filter({ has: page.getByRole('button', { name: 'Stop run' }) })
  await expect(running).toContainText('Store Operations')
  await expect(running).toContainText('Scheduled task')
  await running.getByRole('button', { name: 'Store Operations' }).click()
  const dialog = page.getByRole('dialog', { name: 'Trace Details' })
  await expect(dialog.getByRole('heading', { name: 'Steps (3)' })).toBeVisible()
  await expect(dialog.getByRole('button', { name: /Order from suppliers/ })).toHaveCount(0)

  // The run continues: a nested step fails.
  const detail = backend.stateOf(traces).traces[0]
  if (!detail?.spans) throw new Error('The running sample trace is missing')
  const step = { status: 'error', created_at: new Date().toISOString(), start_time: new Date().toISOString() }
  detail.spans.push(
    {
      ...step,
      id: 'inner',
      parent_span_id: 'outer',
      span_type: 'tool_call',
      name: 'place_order',
      error: '504 Timeout',
    },
    { ...step, id: 'outer', parent_span_id: detail.spans[0]?.id, span_type: 'agent', name: 'Order from suppliers' },
  )
  backend.send('trace.updated', { trace_ids: [detail.trace.id] })
  await expect(dialog.getByRole('heading', { name: 'Steps (5)' })).toBeVisible()
  await dialog.getByRole('button', { name: 'Hide the steps in it' }).click()
  await dialog.getByRole('button', { name: /place_order.*504 Timeout/ }).click()
  await expect(dialog.getByText('selected error')).toBeVisible()
  await expect(dialog.getByRole('button', { name: /Order from suppliers/ }).first()).toBeVisible()
  await expectAccessible(page)

  await dialog.getByRole('button', { name: 'Stop run' }).click()
  await expect(page.getByText('Run stopped')).toBeVisible()
  expect(backend.faults.requests('chat.abort')[0]?.params).toEqual({
    sessionKey: detail.trace.session_key,
    runId: detail.trace.run_id,
  })
  await expect(dialog.getByRole('button', { name: 'Stop run' })).toHaveCount(0)
  await page.keyboard.press('Escape')
  await expect(running).toHaveCount(0)
})

test('filters errors by tool, and opens their trace', async ({ page, backend }) => {
  await page.goto('/traces')
  await page.getByRole('tab', { name: /^Errors \d+$/ }).click()
  await expect(page.getByText('Top failing tool')).toBeVisible()
  await expectAccessible(page)
  const tool = page.getByRole('combobox', { name: 'Filter by tool name' })
  await tool.fill('  place_order ')
  await tool.press('Enter')
  await expect(page.getByRole('row')).toHaveCount(13)
  expect(backend.faults.requests('GET /v1/traces/errors').at(-1)?.url).toContain('tool_name=place_order&')
  await page.getByRole('button', { name: 'View details' }).first().click()
  const dialog = page.getByRole('dialog', { name: 'Trace Details' })
  await expect(dialog.getByText('Error steps in trace (1)')).toBeVisible()

  const download = page.waitForEvent('download')
  await dialog.getByRole('button', { name: 'Export trace' }).click()
  expect((await download).suggestedFilename()).toMatch(/^trace-[0-9a-f]{8}\.json\.gz$/)
  backend.faults.fail('GET /v1/traces/:id/export')
  await dialog.getByRole('button', { name: 'Export trace' }).click()
  await expect(page.getByText("The trace couldn't be exported")).toBeVisible()
})

test('opens a trace by URL, and the one that delegated it', async ({ page, backend }) => {
  const all = backend.stateOf(traces)
  await page.goto('/traces')
  await page.getByRole('row').nth(1).waitFor()
  await expectAccessible(page)
  const delegated = all.traces.find(({ trace }) => trace.parent_trace_id)?.trace
  await page.goto(`/traces/${delegated?.id}`)
  const dialog = page.getByRole('dialog', { name: 'Trace Details' })
  await dialog.getByRole('button', { name: delegated?.parent_trace_id?.slice(0, 8) }).click()
  await expect(dialog).toContainText('Best sellers of the week')
  await expect(page).toHaveTitle(/^.+ · Traces · Tavelmir$/)

  await page.goto('/traces/gone')
  await expect(dialog.getByText('Trace not found.')).toBeVisible()
  await dialog.getByRole('button', { name: 'Close' }).click()
  await expect(page.getByRole('row').nth(1)).toBeVisible()
})
