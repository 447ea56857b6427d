import { expectAccessible } from './accessibility'
import { expect, test } from './app'

test('opens, renames, clears and deletes a conversation', async ({ page, backend }) => {
  await page.goto('/sessions')
  for (const number of [2, 3]) {
    await page.getByRole('button', { name: 'Next page' }).click()
    await expect(page.getByText(`Page ${number} of`)).toBeVisible()
  }
  await expectAccessible(page)
  const row = page.getByRole('row').nth(1)
  const name = (await row.getByRole('link').textContent()) ?? ''
  await row.getByRole('link').click()
  const heading = page.getByRole('heading', { level: 1 })
  await expect(heading).toHaveText(name)
  await expect(page.getByRole('region', { name: 'Messages' })).toContainText(/Dạ|Chào/)
  await expectAccessible(page)

  // The URL alone is enough to show the name.
  await page.evaluate(() => history.replaceState(null, ''))
  await page.reload()
  await expect(heading).toHaveText(name)

  backend.faults.fail('sessions.patch', {}, { times: 1 })
  await page.getByRole('button', { name: 'Rename conversation' }).click()
  const field = page.getByRole('textbox', { name: 'Rename conversation' })
  await field.fill(' Regular ')
  await field.press('Enter')
  await expect(page.getByText('Failed to update conversation')).toBeVisible()
  await field.press('Enter')
  await expect(page.getByText('Conversation updated')).toBeVisible()
  expect(backend.faults.requests('sessions.patch').at(-1)?.params.label).toBe(' Regular ')

  await page.getByRole('button', { name: 'Reset' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Reset' }).click()
  await expect(page.getByText('No messages in this conversation')).toBeVisible()
  await page.getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByRole('heading', { name: 'Conversations' })).toBeVisible()
  await expect(page).toHaveURL(/\/sessions$/)
})

test('keeps a new name after a reload', async ({ page }) => {
  await page.goto('/sessions')
  await page.getByRole('link', { name: 'Running the twelve shops' }).click()
  await page.getByRole('button', { name: 'Rename conversation' }).click()
  await page.getByRole('textbox', { name: 'Rename conversation' }).fill('Our shops')
  await page.keyboard.press('Enter')
  const heading = page.getByRole('heading', { level: 1 })
  await expect(heading).toHaveText('Our shops')
  await page.reload()
  await expect(heading).toHaveText('Our shops')
})

test('refetches the transcript once after several runs of the assistant', async ({ page, backend }) => {
  await page.goto('/sessions')
  await page.getByRole('searchbox').fill('twelve shops')
  await page.getByRole('link', { name: 'Running the twelve shops' }).click()
  await expect(page.getByText('Summary:')).toBeVisible()
  await page.getByRole('button', { name: 'Show more' }).click()
  await expect(page.getByRole('button', { name: 'Show less' })).toBeVisible()
  const reads = () => backend.faults.requests('sessions.preview').length
  const before = reads()
  for (const type of ['run.completed', 'run.failed', 'run.completed'])
    backend.send('agent', { type, agentId: 'store-operations' })
  backend.send('agent', { type: 'run.completed', agentId: 'lotus-care' })
  await expect.poll(reads, { timeout: 6000 }).toBe(before + 1)
  await page.waitForTimeout(500)
  expect(reads()).toBe(before + 1)
})

test('filters the activity log by action', async ({ page, backend }) => {
  await page.goto('/activity')
  await page.getByRole('button', { name: 'Next page' }).click()
  await expect(page.getByText('Page 2 of 4')).toBeVisible()
  await page.getByRole('combobox', { name: 'Action' }).click()
  await page.getByRole('option', { name: 'AI Assistant Deleted' }).click()
  await expect(page.getByText('Page 1 of 1')).toBeVisible()
  await expect(page.getByRole('cell', { name: 'agent.deleted' })).toHaveCount(8)
  expect(backend.faults.requests('GET /v1/activity').at(-1)?.url).toBe(
    '/v1/activity?action=agent.deleted&limit=20&offset=0',
  )
  await expectAccessible(page)
})
