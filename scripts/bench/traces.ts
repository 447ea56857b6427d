import type { TraceDetail, TraceSpan } from '../../app/renderer/operations/traces/trace'
import type { Bench, Measurement } from '../bench'
import { measureLongTask } from '../long-task'

/** The number of steps of a run that takes hours. */
const STEPS = 5000

export async function measure({ backend, openPage }: Bench): Promise<Measurement[]> {
  backend.faults.respond('GET /v1/traces/:id', longTrace())
  const page = await openPage('/traces')
  const dialog = page.getByRole('dialog', { name: 'Trace Details' })
  const open = async () => {
    await page.getByRole('row').nth(2).getByRole('button').first().click()
    await dialog.getByRole('heading', { name: `Steps (${STEPS.toLocaleString('en')})` }).waitFor()
    await dialog.getByText('Step 3', { exact: true }).waitFor()
  }
  const close = async () => {
    if (await dialog.isVisible()) await page.keyboard.press('Escape')
    await dialog.waitFor({ state: 'hidden' })
  }
  const opening = await measureLongTask(page, `opening a trace of ${STEPS} steps`, open, close)
  const folding = await measureLongTask(page, 'folding its steps', async () => {
    await dialog.getByRole('button', { name: 'Hide the steps in it' }).first().click()
    await dialog.getByText('Step 3', { exact: true }).waitFor({ state: 'hidden' })
    await dialog.getByRole('button', { name: 'Show the steps in it' }).first().click()
    await dialog.getByText('Step 3', { exact: true }).waitFor()
  })
  const scrolling = await measureLongTask(page, 'scrolling through them', async () => {
    await dialog.hover()
    for (let turn = 0; turn < 60; turn++) {
      await page.mouse.wheel(0, turn < 40 ? 900 : -900)
      await page.waitForTimeout(16)
    }
  })
  await close()
  const errors = await measureLongTask(
    page,
    'showing the errors of all traces',
    async () => {
      await page.getByRole('tab', { name: /^Errors/ }).click()
      await page.getByRole('columnheader', { name: 'Error message' }).waitFor()
    },
    () => page.getByRole('tab', { name: 'Processing Logs' }).click(),
  )
  return [opening, folding, scrolling, errors]
}

function longTrace(): TraceDetail {
  const time = new Date(Date.now() - 3_600_000).toISOString()
  const spans = Array.from({ length: STEPS }, (_, index): TraceSpan => {
    const isModel = index % 2 === 0
    return {
      id: `step-${index}`,
      parent_span_id: index ? `step-${index % 10 === 9 ? index - 1 : 0}` : undefined,
      span_type: isModel ? 'llm_call' : 'tool_call',
      name: `Step ${index}`,
      status: index % 500 === 7 ? 'error' : 'completed',
      error: index % 500 === 7 ? '504 Gateway Timeout' : undefined,
      created_at: time,
      start_time: time,
      duration_ms: 400 + index,
      input_tokens: isModel ? 4000 + index : undefined,
      output_tokens: isModel ? 120 : undefined,
      input_preview: `{"step":${index}}`,
      output_preview: 'done',
    }
  })
  return { trace: { id: 'long', status: 'completed', start_time: time, created_at: time, span_count: STEPS }, spans }
}
