import { expectAccessible } from './accessibility'
import { expect, test } from './app'

test('a click in a chart filters the whole screen, and loading errors are shown', async ({ page, backend }) => {
  await page.goto('/usage')
  await expect(page.getByRole('heading', { name: 'Top AI Models' })).toBeVisible()
  await expect(page.getByRole('img').or(page.locator('.recharts-surface')).first()).toBeVisible()
  await expectAccessible(page)
  const queries = () =>
    backend.faults.requests('GET /v1/usage/timeseries').map(({ url }) => new URL(url, backend.url).searchParams)

  // The export must wait for the selected period. Otherwise it would save the data of the previous one.
  const release = backend.faults.hold('GET /v1/usage/timeseries')
  await page.getByRole('button', { name: '7 days' }).click()
  await expect(page.getByRole('button', { name: 'Export CSV' })).toHaveAttribute('aria-busy')
  await release()
  await expect.poll(() => queries().at(-1)?.get('period')).toBe('7d')
  expect(queries().at(-1)?.get('group_by')).toBe('hour')
  await page.getByRole('button', { name: /^atlas-small: / }).click()
  await expect.poll(() => queries().at(-1)?.get('model')).toBe('atlas-small')
  await expect(page.getByRole('row', { name: /atlas-small/ }).first()).toHaveAttribute('data-selected')
  const filter = page.getByRole('button', { name: /^Remove the filter/ })
  await filter.press('Enter')
  await expect(filter).toHaveCount(0)
  await expect(page.locator('main :focus')).toBeAttached()

  // The clicked button of a donut chart must stay, because a second click removes the filter.
  const slice = page.getByRole('button', { name: /^lotus-ai: / })
  await slice.press('Enter')
  await expect(slice).toHaveAttribute('aria-pressed', 'true')
  await expect(slice).toBeFocused()
  await slice.press('Enter')
  await expect(slice).toHaveAttribute('aria-pressed', 'false')
  await expect(slice).toBeFocused()

  const saving = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export CSV' }).click()
  expect((await saving).suggestedFilename()).toMatch(/^usage-7d-\d{4}-\d\d-\d\d\.csv$/)

  backend.faults.fail('GET /v1/usage/summary')
  await page.getByRole('button', { name: '30 days' }).click()
  await expect(page.getByText('Unable to load usage data. Please try again later.')).toBeVisible({ timeout: 15_000 })
  await expect(page.getByRole('main')).toContainText('Requests—Tokens—Cost—')
})

test('treats omitted values as empty, and finds an agent by its key', async ({ page, backend }) => {
  backend.faults.respond('GET /v1/usage/summary', { current: { requests: 3, cost: null }, previous: null })
  backend.faults.respond('GET /v1/usage/breakdown', { rows: [{ key: 'lotus-ai', llm_call_count: 2 }] })
  backend.faults.respond('GET /v1/usage/timeseries', { points: null })
  backend.faults.respond('usage.get', { records: [{ agentId: 'order-desk', model: null }], total: null })
  await page.goto('/usage')
  await expect(page.getByText('No data for selected period')).toHaveCount(4)
  await expect(page.getByRole('row', { name: /^lotus-ai/ })).toContainText('$0.00')
  await page.getByRole('button', { name: 'order-desk' }).click()
  await expect(page.getByRole('combobox', { name: 'AI Assistant' })).toHaveText('Order Desk')
})

test('keeps the selected range when the data is refetched, even with fewer days', async ({ page, backend }) => {
  const respondWithRequests = (request_count: number, length = 20) =>
    backend.faults.respond('GET /v1/usage/timeseries', {
      points: Array.from({ length }, (_, day) => ({ bucket_time: `2026-05-${day + 10}T00:00:00Z`, request_count })),
    })
  respondWithRequests(5)
  await page.goto('/usage')
  const start = page.getByRole('slider').first()
  const whole = await start.getAttribute('aria-valuenow')
  for (let press = 0; press < 5; press += 1) await start.press('ArrowRight')
  await expect(start).not.toHaveAttribute('aria-valuenow', whole ?? '')
  const zoomedStart = (await start.getAttribute('aria-valuenow')) ?? ''

  respondWithRequests(6)
  backend.send('agent', { type: 'run.completed' })
  await expect(page.getByRole('table', { name: 'Request Volume & Errors' })).toContainText('Requests: 6')
  await expect(start).toHaveAttribute('aria-valuenow', zoomedStart)

  respondWithRequests(7, 4)
  backend.send('agent', { type: 'run.completed' })
  await expect(start).toHaveAccessibleName(/^From May 10, .* to May 13, /)
})

test('shows one row per provider of a model, in any order', async ({ page, backend }) => {
  const rows = ['north', 'south', 'east'].map((provider, index) => ({ key: 'atlas', provider, llm_call_count: index }))
  backend.faults.respond('GET /v1/usage/breakdown', { rows })
  await page.goto('/usage')
  const services = page
    .getByRole('table')
    .filter({ hasText: 'Avg Duration' })
    .last()
    .getByRole('cell', { name: /th|east/ })
  await expect(services).toHaveText(['east', 'south', 'north'])
  await page.getByRole('button', { name: 'AI Calls', exact: true }).click()
  await expect(services).toHaveText(['north', 'south', 'east'])
})

test('on a phone the axis labels of a chart are complete, and a select sorts the models', async ({ page, backend }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  const points = [{ bucket_time: '2026-05-10T00:00:00Z', input_tokens: 178_000_000, request_count: 2_345_678 }]
  backend.faults.respond('GET /v1/usage/timeseries', { points })
  const rows = ['quick', 'slow'].map((key, index) => ({ key, llm_call_count: 2 - index, avg_duration_ms: index + 1 }))
  backend.faults.respond('GET /v1/usage/breakdown', { rows })
  await page.goto('/usage')
  for (const text of ['180.0M', '2,400,000']) {
    const figure = page.locator('svg text', { hasText: text }).first()
    await figure.scrollIntoViewIfNeeded()
    expect(
      await figure.evaluate((one) => {
        const [figure, chart] = [one, one.closest('svg')].map((part) => part?.getBoundingClientRect().left ?? 0)
        return (figure ?? 0) - (chart ?? 0)
      }),
    ).toBeGreaterThanOrEqual(0)
  }

  // A single day has a bar, too.
  const bar = page.getByRole('img', { name: 'Request Volume & Errors' }).locator('.recharts-line-dots path')
  expect((await bar.boundingBox())?.height).toBeGreaterThan(100)

  const models = page.getByRole('button', { name: /^(quick|slow)$/ })
  await expect(models).toHaveText(['quick', 'slow'])
  await page.getByRole('combobox', { name: 'Sort by' }).click()
  await page.getByRole('option', { name: 'Avg Duration' }).click()
  await expect(models).toHaveText(['slow', 'quick'])
  await page.getByRole('button', { name: 'Reverse the order' }).click()
  await expect(models).toHaveText(['quick', 'slow'])
})

test('with forced colours, the legend of a chart still shows the colours', async ({ page }) => {
  await page.emulateMedia({ forcedColors: 'active' })
  await page.goto('/usage')
  for (const name of ['Token Usage Over Time', 'AI Model Distribution']) {
    const marks = page.getByRole('region', { name }).locator('li [aria-hidden], ul[aria-hidden] li span')
    const colours = () => marks.evaluateAll((all) => all.map((mark) => getComputedStyle(mark).backgroundColor))
    await expect.poll(async () => new Set(await colours()).size, name).toBeGreaterThan(1)
  }
})
