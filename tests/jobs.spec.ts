import type { Page } from '@playwright/test'
import { cron } from '../backend/areas/cron'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

const rows = (page: Page) => page.getByRole('main').getByRole('row')
const row = (page: Page, name: string) => rows(page).filter({ has: page.getByRole('link', { name }) })

test('creates a job, runs it and shows the results', async ({ page, backend }) => {
  await page.goto('/cron')
  await page.getByRole('button', { name: 'New Scheduled Task' }).click()
  const form = page.getByRole('dialog', { name: 'Create Scheduled Task' })
  await form.getByLabel('Display name').fill('Nhắc việc buổi sáng')
  await expect(form.getByLabel('Technical code')).toHaveValue('nhac-viec-buoi-sang')
  await form.getByLabel('Repeat every').fill('')
  await form.getByRole('button', { name: 'Fixed schedule' }).click()
  await form.getByRole('button', { name: 'Create scheduled task' }).click()
  await expect(form.getByRole('alert')).toHaveText('Recurring interval, Repeat every: Required')
  await expect(form.getByText('Required', { exact: true })).toHaveCount(2)

  await form.getByLabel('Task request').fill('List what is due today.')
  await form.getByLabel('Executing AI assistant').click()
  await page.getByRole('option', { name: 'Order Desk' }).click()
  await form.getByRole('button', { name: 'Recurring interval' }).click()
  await form.getByLabel('Repeat every').fill('2')
  await form.getByRole('button', { name: 'Fixed schedule' }).click()
  await form.getByLabel('Schedule mode').click()
  await page.getByRole('option', { name: 'Every week' }).click()
  await form.getByLabel('Day of week').click()
  await page.getByRole('option', { name: 'Sunday' }).click()
  await form.getByRole('switch', { name: 'Deliver output after run' }).click()
  await form.getByLabel('Channel').click()
  await page.getByRole('option', { name: 'lotus-zalo-oa' }).click()
  await form.getByLabel('To (user)').click()
  await page.getByRole('option', { name: 'Nguyễn Văn Hùng' }).click()
  await expectAccessible(page)
  await form.getByRole('button', { name: 'Create scheduled task' }).click()
  await expect(form).toBeHidden()
  expect(backend.faults.requests('cron.create').map(({ params }) => params)).toEqual([
    {
      name: 'nhac-viec-buoi-sang',
      displayName: 'Nhắc việc buổi sáng',
      agentId: 'agent-orders',
      schedule: { kind: 'cron', expr: '0 7 * * 0' },
      payload: { kind: 'agent_turn', message: 'List what is due today.' },
      deliver: true,
      deliveryMode: 'direct',
      deliverChannel: 'lotus-zalo-oa',
      deliverTo: '6021175544',
      deliverPeerKind: 'direct',
      deliveryConversationId: 'conversation-hung',
      wakeHeartbeat: false,
    },
  ])

  const state = backend.stateOf(cron)
  state.runTime = 800
  await page.getByRole('link', { name: 'Nhắc việc buổi sáng' }).click()
  await page.getByRole('tab', { name: 'Run History' }).click()
  await expect(page.getByText('No run history yet.')).toBeVisible()
  await page.getByRole('button', { name: 'Run now' }).click()
  await expect(page.getByRole('button', { name: 'Running...' })).toBeVisible()
  await expect(page.getByRole('listitem').filter({ hasText: 'succeeded' })).toContainText('Notification sent')

  const entry = state.jobs.at(-1)
  if (entry) entry.runError = 'The till is offline\nGET /orders'
  await page.getByRole('button', { name: 'Run now' }).click()
  const failed = page.getByRole('listitem').filter({ hasText: 'failed' })
  await expect(failed).not.toContainText('GET /orders')
  await failed.getByRole('button').click()
  await expect(failed).toContainText('GET /orders')
  await expectAccessible(page)
})

test('keeps search, filter and order in the URL, also on the way back from a job', async ({ page }) => {
  await page.goto('/cron?sort=next_run_asc')
  await expect(page.getByText('1 enabled task is past its scheduled run time.')).toBeVisible()
  await expect(rows(page).nth(1)).toContainText('overdue')
  await page.getByLabel('Filter by enabled state').click()
  await page.getByRole('option', { name: 'Enabled only' }).click()
  await page.getByRole('searchbox').fill('LOTUS CLUB')
  await expect(rows(page)).toHaveCount(2)
  await expect(page).toHaveURL('/cron?q=LOTUS+CLUB&enabled=enabled&sort=next_run_asc')

  await row(page, 'Sunday letter to the club').getByText('Every Sunday at 09:00').click()
  await expect(page.getByRole('heading', { name: 'Sunday letter to the club' })).toBeVisible()
  await page.getByRole('link', { name: 'All scheduled tasks' }).click()
  await expect(page.getByRole('searchbox')).toHaveValue('LOTUS CLUB')
  await page.getByRole('button', { name: 'Clear filters' }).click()
  await expect(rows(page)).toHaveCount(8)
  await expect(page).toHaveURL('/cron')
})

test('toggles, renames, duplicates and deletes jobs in the list', async ({ page, backend }) => {
  await page.goto('/cron')
  const stock = row(page, 'Stock check')
  backend.faults.fail('cron.toggle', { code: 'INVALID_REQUEST', message: 'The scheduler is busy' })
  await stock.getByRole('switch').click()
  await expect(page.getByText('The scheduler is busy')).toBeVisible()
  await expect(stock.getByRole('switch')).toBeChecked()

  await stock.hover()
  await stock.getByRole('button', { name: 'Rename scheduled task' }).click()
  const field = page.getByRole('textbox', { name: 'Rename scheduled task' })
  await field.fill('Beans')
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(stock).toBeVisible()
  await stock.getByRole('button', { name: 'Rename scheduled task' }).click()
  await field.fill('Beans')
  // Leaving the field saves.
  await page.getByRole('heading', { name: 'Scheduled Tasks' }).click()
  await expect(row(page, 'Beans')).toBeVisible()
  expect(backend.faults.requests('cron.update').map(({ params }) => params)).toEqual([
    { jobId: 'job-stock-check', patch: { displayName: 'Beans' } },
  ])

  await row(page, 'Monthly report').getByRole('button', { name: 'Duplicate' }).click()
  await expect(row(page, 'Monthly report (copy)').getByRole('switch')).not.toBeChecked()
  // The second half of a double click must not duplicate the row that is under the pointer now.
  await page.mouse.down({ clickCount: 2 })
  await page.mouse.up({ clickCount: 2 })
  await row(page, 'Monthly report (copy)').getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await expect(row(page, 'Monthly report (copy)')).toBeHidden()
  expect(backend.faults.requests('cron.create')).toHaveLength(1)
})

test('saves only the edited fields when another user changes the job', async ({ page, backend }) => {
  await page.goto('/cron/job-sunday-letter')
  await expect(page.getByLabel('Day of week')).toHaveText('Sunday')
  await expect(page.getByRole('button', { name: 'Save' })).toBeDisabled()
  await page.getByLabel('Message').fill('Write to the club.')

  // Another user disables the job.
  const entry = backend.stateOf(cron).jobs.find(({ job }) => job.id === 'job-sunday-letter')
  Object.assign(entry?.job ?? {}, { enabled: false, updatedAtMs: Date.now() })
  backend.send('cron', {})
  await expect(page.getByRole('button', { name: 'Enable' })).toBeVisible()
  await page.getByLabel('Timezone').fill('Mars/Olympus')
  await page.getByLabel('Run time').fill('')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByLabel('Timezone')).toHaveAccessibleDescription('Invalid timezone')
  await expect(page.getByLabel('Run time')).toHaveAccessibleDescription('Required')
  await page.getByLabel('Timezone').fill('Asia/Tokyo')
  await page.getByLabel('Run time').fill('09:00')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Scheduled task updated')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Save' })).toBeDisabled()
  expect(backend.faults.requests('cron.update').map(({ params }) => params)).toEqual([
    {
      jobId: 'job-sunday-letter',
      patch: {
        payload: { kind: 'agent_turn', message: 'Write to the club.' },
        schedule: { kind: 'cron', expr: '0 9 * * 0', tz: 'Asia/Tokyo' },
      },
    },
  ])

  backend.faults.fail('cron.run', { code: 'INVALID_REQUEST', message: 'No agent is free' })
  await page.getByRole('button', { name: 'Run now' }).click()
  await expect(page.getByText('No agent is free')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Run now' })).toBeEnabled()

  // Deleting the job discards its unsaved edits, even if the list can't be refetched.
  await page.getByLabel('Message').fill('Write to everybody.')
  backend.faults.fail('cron.list')
  await page.getByRole('button', { name: 'Delete Scheduled Task' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await expect(page).toHaveURL('/cron')
})

test('opens the latest version of a job, and keeps unsaved edits when another user deletes it', async ({
  page,
  backend,
}) => {
  await page.goto('/cron')
  const state = backend.stateOf(cron)
  const entry = state.jobs.find(({ job }) => job.id === 'job-sunday-letter')
  Object.assign(entry?.job ?? {}, { payload: { kind: 'agent_turn', message: 'Changed by a colleague' } })
  await page.getByRole('link', { name: 'Sunday letter to the club' }).click()
  await expect(page.getByLabel('Message')).toHaveValue('Changed by a colleague')

  await page.getByLabel('Message').fill('A long text')
  state.jobs = state.jobs.filter((one) => one !== entry)
  backend.send('cron', {})
  await expect(page.getByText('This task has been deleted')).toBeVisible()
  await expect(page.getByLabel('Message')).toHaveValue('A long text')
  // Without unsaved edits, the list replaces the form.
  await page.getByLabel('Message').fill('Changed by a colleague')
  await expect(page.getByRole('heading', { name: 'Scheduled Tasks' })).toBeVisible()
})

test('suggests a single run ten minutes from now, and keeps the suggestion through a disconnection', async ({
  page,
  backend,
}) => {
  await page.clock.install()
  await page.goto('/cron/job-sunday-letter')
  await expect(page.getByRole('button', { name: 'Run once' })).toBeVisible()
  await page.clock.fastForward('03:00:00')
  await page.getByRole('button', { name: 'Run once' }).click()
  const time = page.getByLabel('Run at')
  const proposed = await time.inputValue()
  const minutes = await page.evaluate((at) => (Date.parse(at) - Date.now()) / 60_000, proposed)
  expect(Math.abs(minutes - 10)).toBeLessThan(1.5)
  await page.clock.fastForward('02:00')
  await backend.stop()
  await expect(time).toBeHidden()
  await backend.listen()
  await expect(time).toBeVisible()
  await settled(page)
  await expect(time).toHaveValue(proposed)
})
