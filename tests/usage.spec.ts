import { expectAccessible } from './accessibility'
import { expect, test } from './app'

test('one click narrows the whole screen, and a failure is told', async ({ page, backend }) => {
  await page.goto('/usage')
  await expect(page.getByRole('heading', { name: 'Top AI Models' })).toBeVisible()
  await expect(page.getByRole('img').or(page.locator('.recharts-surface')).first()).toBeVisible()
  await expectAccessible(page)
  const queries = () =>
    backend.steering.calls('GET /v1/usage/timeseries').map(({ address }) => new URL(address, backend.url).searchParams)

  await page.getByRole('button', { name: '7 days' }).click()
  await expect.poll(() => queries().at(-1)?.get('period')).toBe('7d')
  expect(queries().at(-1)?.get('group_by')).toBe('hour')
  await page.getByRole('button', { name: /^atlas-small: / }).click()
  await expect.poll(() => queries().at(-1)?.get('model')).toBe('atlas-small')
  await expect(page.getByRole('row', { name: /atlas-small/ }).first()).toHaveAttribute('data-selected')

  const saving = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export CSV' }).click()
  expect((await saving).suggestedFilename()).toMatch(/^usage-7d-\d{4}-\d\d-\d\d\.csv$/)

  backend.steering.fail('GET /v1/usage/summary')
  await page.getByRole('button', { name: '30 days' }).click()
  await expect(page.getByText('Unable to load usage data. Please try again later.')).toBeVisible({ timeout: 15_000 })
})
