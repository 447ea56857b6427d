import { eventStream } from '../backend/area'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

test('creates and downloads a system backup, and restores it', async ({ page, backend }) => {
  await page.goto('/backup-restore')
  await page.getByRole('checkbox', { name: 'Leave out the data files' }).check()
  // A backup without the database and the files would be empty.
  await page.getByRole('checkbox', { name: 'Leave out the database' }).check()
  await expect(page.getByRole('button', { name: 'Start Backup' })).toBeDisabled()
  await page.getByRole('checkbox', { name: 'Leave out the database' }).uncheck()
  await page.getByRole('button', { name: 'Start Backup' }).click()
  const saving = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Download Backup' }).click()
  const archive = await (await saving).path()
  expect(backend.faults.requests('GET /v1/system/backup')[0]?.url).toBe('/v1/system/backup?exclude_files=true')

  await page.getByRole('tab', { name: 'System Restore' }).click()
  await page.locator('input[type=file]').first().setInputFiles(archive)
  await page.getByRole('checkbox', { name: 'Restore database' }).uncheck()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Restore', exact: true }).click()
  expect(backend.faults.requests('POST /v1/system/restore')).toHaveLength(0)
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Restore Complete')).toBeVisible()
  await expect(page.getByText('Files extracted')).toBeVisible()
  expect(backend.faults.requests('POST /v1/system/restore')[0]?.url).toBe('/v1/system/restore?stream=true&skip_db=true')
})

test('asks before leaving a running backup, and offers no restore until it ends', async ({ page, backend }) => {
  await page.goto('/backup-restore')
  let finish = () => {}
  backend.faults.respond('GET /v1/system/backup', () =>
    eventStream(async (write) => {
      write('progress', { phase: 'database', status: 'running' })
      await new Promise<void>((resolve) => {
        finish = resolve
      })
      write('complete', {})
    }),
  )
  await page.getByRole('button', { name: 'Start Backup' }).click()
  await expect(page.getByText('Database', { exact: true })).toBeVisible()
  await page.getByRole('tab', { name: 'System Restore' }).click()
  const archive = { name: 'backup.tar.gz', mimeType: 'application/gzip', buffer: Buffer.from('') }
  await page.locator('input[type=file]').first().setInputFiles(archive)
  await expect(page.getByRole('button', { name: 'Restore', exact: true })).toBeDisabled()
  await page.getByRole('tab', { name: 'Organization Backup' }).click()
  await page.getByRole('tab', { name: 'Restore', exact: true }).click()
  await expect(page.getByText('A backup is running. Restore once it is done.').last()).toBeVisible()
  await page.getByRole('link', { name: 'Orders' }).click()
  await expect(page.getByRole('dialog')).toBeVisible()
  finish()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(page).toHaveURL(/backup-restore/)
})

test('offers no download when a backup fails', async ({ page, backend }) => {
  await page.goto('/backup-restore')
  const start = page.getByRole('button', { name: 'Start Backup' })
  backend.faults.respond('GET /v1/system/backup', () =>
    eventStream(async (write) => write('progress', { phase: 'database', status: 'running' })),
  )
  await start.click()
  await expect(page.getByText('The connection ended before the backup was finished.')).toBeVisible()
  backend.faults.respond('GET /v1/system/backup', () =>
    eventStream(async (write) => write('error', { phase: 'database', detail: 'disk is full' })),
  )
  await start.click()
  await page
    .getByRole('dialog', { name: 'Is the last one still running?' })
    .getByRole('button', { name: 'Start Again' })
    .click()
  await expect(page.getByText('disk is full')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Download Backup' })).toHaveCount(0)
})

test("leaves out the database if the server can't restore it, until the user selects it again", async ({
  page,
  backend,
}) => {
  const check = { pg_dump_available: true, psql_available: false, disk_space_ok: true }
  backend.faults.respond('GET /v1/system/backup/preflight', check)
  await page.clock.install()
  await page.goto('/backup-restore?tab=system-restore')
  await page
    .locator('input[type=file]')
    .first()
    .setInputFiles({
      name: 'backup.tar.gz',
      mimeType: 'application/gzip',
      buffer: Buffer.from(''),
    })
  const database = page.getByRole('checkbox', { name: 'Restore database' })
  const dryRun = page.getByRole('checkbox', { name: 'Dry run' })
  await expect(database).toBeDisabled()
  await dryRun.check()
  await expect(database).not.toBeChecked()
  await database.check()
  await dryRun.uncheck()
  await expect(database).not.toBeChecked()

  backend.faults.respond('GET /v1/system/backup/preflight', { ...check, psql_available: true })
  await page.getByRole('tab', { name: 'System Backup' }).click()
  await page.getByRole('button', { name: 'Refresh' }).click()
  await page.getByRole('tab', { name: 'System Restore' }).click()
  await expect(database).toBeEnabled()
  await expect(database).not.toBeChecked()

  backend.faults.respond('GET /v1/system/backup/preflight', check)
  await page.getByRole('tab', { name: 'System Backup' }).click()
  await page.clock.fastForward('01:01')
  await page.getByRole('tab', { name: 'System Restore' }).click()
  await expect(database).toBeDisabled()
})

test('backs up a workspace and restores it as a new one', async ({ page, backend }) => {
  await page.goto('/backup-restore?tab=tenant-backup')
  const panel = page.getByRole('tabpanel', { name: 'Organization Backup' })
  await panel.getByRole('combobox', { name: 'Select organization' }).first().fill('Lotus')
  await page.getByRole('option', { name: 'Lotus Coffee' }).click()
  await panel.getByRole('button', { name: 'Backup Organization' }).click()
  await expect(panel.getByText('Tables backed up')).toBeVisible()
  const saving = page.waitForEvent('download')
  await panel.getByRole('button', { name: 'Download' }).click()
  const archive = await (await saving).path()

  await panel.getByRole('tab', { name: 'Restore' }).click()
  await panel.getByRole('combobox', { name: 'Restore mode' }).click()
  await page.getByRole('option', { name: 'New organization' }).click()
  await panel.getByLabel('New organization slug').fill('lotus-two')
  await panel.locator('input[type=file]').setInputFiles(archive)
  await panel.getByRole('button', { name: 'Restore Organization' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Confirm' }).click()
  await expect(panel.getByText('Organization Restore Complete')).toBeVisible()
  expect(backend.accounts.workspaces.map(({ slug }) => slug)).toContain('lotus-two')
})
