import type { Page } from '@playwright/test'
import { strToU8, zipSync } from 'fflate'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

const row = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name })
const archive = (name: string, files: Record<string, string>) => ({
  name,
  mimeType: 'application/zip',
  buffer: Buffer.from(zipSync(Object.fromEntries(Object.entries(files).map(([path, text]) => [path, strToU8(text)])))),
})
const manifest = (name: string, text = '') => `---\nname: ${name}\ndescription: About ${name}\n---\n${text}`

test('uploads, reads, edits, grants and deletes a skill', async ({ page, backend }) => {
  await page.goto('/skills')
  await page.getByRole('tab', { name: 'Custom (5)' }).click()
  await page.getByRole('button', { name: 'Upload' }).click()
  const upload = page.getByRole('dialog', { name: 'Upload Skills' })
  await upload.locator('input[type=file]').setInputFiles([
    archive('team.zip', {
      'latte/SKILL.md': manifest('Latte art', '# Pour slowly'),
      'latte/shapes/heart.md': '# Heart',
      'broken/SKILL.md': 'no front matter',
      'beans/SKILL.md': manifest('Bean guide'),
    }),
    archive('hostile.zip', { 'SKILL.md': manifest('Hostile'), '../../.ssh/keys': '' }),
  ])
  await expect(upload.getByText('3 skills detected')).toBeVisible()
  await expect(upload.getByText('SKILL.md missing YAML frontmatter')).toBeVisible()
  await expect(upload.getByText('ZIP contains paths that lead out of it')).toBeVisible()
  await expect(upload.getByText('2 of 4 valid')).toBeVisible()
  await expectAccessible(page)
  await upload.getByRole('button', { name: 'Upload (2)' }).click()
  await expect(upload.getByText('2 of 2 uploaded successfully')).toBeVisible()
  await upload.getByRole('button', { name: 'Done' }).click()

  // Each skill was uploaded as a separate archive.
  await row(page, 'Latte art').getByRole('button', { name: 'Latte art' }).click()
  const detail = page.getByRole('dialog', { name: 'Latte art' })
  await expect(detail.getByRole('heading', { name: 'Pour slowly' })).toBeVisible()
  await detail.getByRole('tab', { name: 'Files' }).click()
  await detail.getByText('heart.md').click()
  await expect(detail.getByRole('heading', { name: 'Heart' })).toBeVisible()
  await page.keyboard.press('Escape')

  await row(page, 'Latte art').getByRole('button', { name: 'Edit' }).click()
  const edit = page.getByRole('dialog', { name: 'Edit Skill' })
  await edit.getByLabel('Name').fill(' ')
  await expect(edit.getByRole('button', { name: 'Save' })).toBeDisabled()
  await edit.getByLabel('Name').fill('Latte shapes')
  for (const tag of [' Coffee', 'COFFEE ']) {
    await edit.getByLabel('Tags').fill(tag)
    await edit.getByRole('button', { name: 'Add', exact: true }).click()
    await expect(edit.getByLabel('Tags')).toBeFocused()
  }
  await edit.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Skill updated')).toBeVisible()
  expect(backend.faults.requests('PUT /v1/skills/:id')[0]?.params).toEqual({
    name: 'Latte shapes',
    description: 'About Latte art',
    visibility: 'private',
    tags: ['coffee'],
  })

  await page.goto('/agents/agent-orders')
  await page.getByRole('switch', { name: 'Latte shapes' }).click()
  await expect(page.getByText('Skill granted')).toBeVisible()

  await page.goto('/skills')
  await page.getByRole('tab', { name: 'Custom (7)' }).click()
  await row(page, 'Latte shapes').getByRole('button', { name: 'Delete' }).click()
  const deletion = page.getByRole('dialog', { name: 'Delete Skill' })
  await deletion.getByRole('textbox').fill('Latte shapes')
  await deletion.getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByRole('tab', { name: 'Custom (6)' })).toBeVisible()
})

test('continues an upload after an error, and shows the result of each skill', async ({ page, backend }) => {
  backend.faults.respond(
    'POST /v1/skills/upload',
    { status: 'created', deps_warning: 'Not all there', deps_errors: ['pip', 'npm'] },
    { times: 1 },
  )
  await page.goto('/skills')
  await page.getByRole('tab', { name: 'Custom' }).click()
  await page.getByRole('button', { name: 'Upload' }).click()
  const upload = page.getByRole('dialog', { name: 'Upload Skills' })
  await upload
    .locator('input[type=file]')
    .setInputFiles([
      archive('first.zip', { 'SKILL.md': manifest('First') }),
      archive('core.zip', { 'SKILL.md': manifest('Documents') }),
      archive('third.zip', { 'third/SKILL.md': manifest('Third') }),
      { name: 'damaged.zip', mimeType: 'application/zip', buffer: Buffer.from('PK') },
    ])
  await upload.getByRole('button', { name: 'Upload (4)' }).click()
  await expect(upload.getByText('Not all there: pip; npm')).toBeVisible()
  await expect(upload.getByText('"documents" is a core skill')).toBeVisible()
  await expect(upload.getByText('Not a readable ZIP archive')).toBeVisible()
  await expect(upload.getByText('2 of 4 uploaded successfully')).toBeVisible()
})

test('shows the file that was selected last, even if another one arrives later', async ({ page, backend }) => {
  await page.goto('/skills')
  await page.getByRole('tab', { name: 'Custom' }).click()
  await page.getByRole('button', { name: 'Returns and refunds' }).click()
  const detail = page.getByRole('dialog', { name: 'Returns and refunds' })
  backend.faults.fail('GET /v1/skills/:id/files', { message: 'Disk away' })
  await detail.getByRole('tab', { name: 'Files' }).click()
  await expect(detail.getByRole('alert')).toBeVisible()
  await expect(detail.getByText('No files')).toBeHidden()
  backend.faults.clear()
  await detail.getByRole('button', { name: 'Retry' }).click()
  await detail.getByText('limits.json').click()
  await expect(detail.getByText('refund_limit_vnd')).toBeVisible()

  const files = 'GET /v1/skills/:id/files/:path'
  const release = backend.faults.hold(files, { times: 1 })
  await detail.getByText('SKILL.md').click()
  await detail.getByRole('combobox', { name: 'Version:' }).click()
  await page.getByRole('option', { name: 'v1', exact: true }).click()
  await detail.getByText('old-price-list.csv').click()
  await expect(detail.getByText('Egg coffee')).toBeVisible()
  await release()
  await settled(page)
  await expect(detail.getByText('Egg coffee')).toBeVisible()
  await expectAccessible(page)
})

test('installs missing dependencies, and changes skills for the workspace', async ({ page, backend }) => {
  await page.goto('/skills')
  await expect(row(page, 'Documents')).toContainText('libreoffice, openpyxl, pptxgenjs, +1')
  await expect(row(page, 'Calculator').getByRole('switch')).toBeHidden()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Install openpyxl' }).click()
  await expect(page.getByRole('button', { name: 'Install openpyxl' })).toBeHidden()
  await page.getByRole('button', { name: 'Install libreoffice' }).click()
  await expect(page.getByRole('img', { name: 'Not installed: System packages need an administrator' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Install libreoffice' })).toBeEnabled()

  const research = row(page, 'Web research')
  await research.getByRole('switch').click()
  await expect(research.getByText('Disabled')).toBeVisible()
  await research.getByRole('button', { name: 'Reset to default' }).click()
  await expect(research.getByText('Default')).toBeVisible()
  await expect(research.getByRole('switch')).toBeChecked()

  await page.getByRole('tab', { name: 'Custom' }).click()
  await row(page, 'Allergens').getByRole('button', { name: 'public' }).click()
  await expect(row(page, 'Allergens').getByRole('button', { name: 'private' })).toBeVisible()
  expect(backend.faults.requests('PUT /v1/skills/:id')[0]?.params).toEqual({ visibility: 'private' })

  backend.faults.respond('GET /v1/skills/runtimes', { ready: false, runtimes: [{ name: 'python', available: false }] })
  backend.send('skill.deps.checked', {})
  await expect(page.getByText('ortools', { exact: true }).first()).toBeVisible()
  await page.getByRole('tab', { name: 'Core' }).click()
  await expect(page.getByText('Runtime Prerequisites Missing')).toBeVisible()
  await expect(page.getByText('Missing Dependencies')).toBeHidden()
})
