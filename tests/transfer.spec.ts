import { expectAccessible } from './accessibility'
import { expect, test } from './app'

test('exports an agent, and imports it with another key', async ({ page, backend }) => {
  await page.clock.install()
  await page.goto('/import-export')
  await page.getByRole('combobox', { name: 'Agent' }).first().click()
  await page.getByRole('option').first().click()
  await page.getByRole('button', { name: 'Complete' }).click()
  await expect(page.getByText('43 docs')).toBeVisible()
  await page.getByRole('tab', { name: 'Import', exact: true }).filter({ visible: true }).click()
  await page.clock.fastForward('01:01')
  await page.getByRole('tab', { name: 'Export', exact: true }).filter({ visible: true }).click()
  await expect.poll(() => backend.faults.requests('GET /v1/agents/:id/export/preview')).toHaveLength(2)
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Export', exact: true }).click()
  await expect(page.getByText('Export complete')).toBeVisible()
  const exportUrl = new URL(backend.faults.requests('GET /v1/agents/:id/export')[0]?.url ?? '', backend.url)
  expect(exportUrl.searchParams.get('sections')).toBe('config,context_files,memory,cron,workspace')
  const saving = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Download' }).click()
  const download = await saving

  await page.getByRole('tab', { name: 'Import', exact: true }).first().click()
  const panel = page.getByRole('tabpanel', { name: 'Import', exact: true })
  const file = { name: download.suggestedFilename(), mimeType: 'application/gzip', buffer: await contentOf(download) }
  await panel.locator('input[type=file]').setInputFiles({ ...file, buffer: Buffer.from('no archive') })
  await expect(panel.getByText('Import Failed')).toBeVisible()
  await panel.locator('input[type=file]').setInputFiles(file)
  await expect(panel.getByText(/Agent: .+ · v1/)).toBeVisible()

  // The server reports that the key is taken. The archive is kept for another attempt.
  await panel.getByRole('button', { name: 'Import', exact: true }).click()
  await expect(panel.getByText(/already exists/)).toBeVisible()
  await panel.getByRole('button', { name: 'Import', exact: true }).click()
  await panel.locator('input[type=file]').setInputFiles(file)
  await panel.getByLabel('Display name').fill('Trợ lý Hà Nội')
  await expect(panel.getByLabel('Agent Key')).toHaveValue('tro-ly-ha-noi')
  await panel.getByRole('button', { name: 'Import', exact: true }).click()
  await panel.getByRole('link', { name: 'Open agent' }).click()
  await expect(page.getByRole('heading', { name: 'Trợ lý Hà Nội' })).toBeVisible()
  await page.getByRole('link', { name: 'AI Assistants' }).first().click()
  await expect(page.getByText(/^15 of 15 /)).toBeVisible()
  await expect(page.getByRole('main').getByText('Trợ lý Hà Nội')).toBeVisible()
})

async function contentOf(download: { createReadStream: () => Promise<NodeJS.ReadableStream> }): Promise<Buffer> {
  const parts: Buffer[] = []
  for await (const part of await download.createReadStream()) parts.push(Buffer.from(part))
  return Buffer.concat(parts)
}

test('imported skills can be exported immediately', async ({ page, backend }) => {
  const preview = 'GET /v1/skills/export/preview'
  backend.faults.respond(preview, { custom_skills: 0 }, { times: 1 })
  await page.goto('/import-export?tab=skills-mcp')
  await expect(page.getByText('No custom skills to export.')).toBeVisible()
  const panels = page.getByRole('tabpanel').filter({ visible: true })
  await page.getByRole('tab', { name: 'Import' }).filter({ visible: true }).click()
  await panels
    .locator('input[type=file]')
    .first()
    .setInputFiles({ name: 'skills.tar.gz', mimeType: 'application/gzip', buffer: Buffer.from('') })
  await page.getByRole('button', { name: 'Import Skills' }).click()
  await expect.poll(() => backend.faults.requests(preview).length).toBe(2)
  await page.getByRole('tab', { name: 'Export' }).filter({ visible: true }).click()
  await expect(page.getByText('No custom skills to export.')).toBeHidden()
  await expect(page.getByRole('button', { name: 'Export Skills' })).toBeEnabled()
})

test("skips existing skills, and doesn't offer an empty export", async ({ page, backend }) => {
  backend.faults.respond('GET /v1/mcp/export/preview', { servers: 0, agent_grants: 0 })
  await page.goto('/import-export?tab=skills-mcp')
  await page.getByRole('button', { name: 'Export Skills' }).click()
  const saving = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Download' }).click()
  const download = await saving
  expect(download.suggestedFilename()).toBe('skills-export.tar.gz')
  await page.getByRole('tab', { name: 'MCP Servers' }).first().click()
  await expect(page.getByRole('button', { name: 'Export MCP Servers' })).toBeDisabled()

  await page.goto('/import-export?tab=skills-mcp&inner=import')
  const panel = page.getByRole('tabpanel', { name: 'Skills', exact: true }).filter({ visible: true })
  await panel.locator('input[type=file]').setInputFiles(await download.path())
  await panel.getByRole('button', { name: 'Import Skills' }).click()
  await expect(panel.getByText('Skills skipped (already exist)')).toBeVisible()
})
