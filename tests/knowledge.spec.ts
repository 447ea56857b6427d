import type { Page } from '@playwright/test'
import { knowledge } from '../backend/areas/knowledge'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

const menu = (year: number) => ({ name: `menu-${year}.txt`, mimeType: 'text/plain', buffer: Buffer.from('Latte') })
const source = (page: Page, title: string) => page.getByRole('dialog', { name: title, exact: true })
const card = (page: Page, title: string) => page.getByRole('listitem').filter({ hasText: title })

test("a finished upload doesn't interrupt a note that is being written", async ({ page, backend }) => {
  await page.goto('/knowledge')
  await page.getByRole('button', { name: 'Add source' }).click()
  const composer = page.getByRole('dialog', { name: 'Add a source' })
  const file = page.getByRole('dialog', { name: 'Add file to knowledge' })
  await composer.getByRole('tab', { name: 'Upload file' }).click()
  const release = backend.faults.hold('POST /v1/media/upload')
  const dropped = await page.evaluateHandle(() => {
    const data = new DataTransfer()
    for (const name of ['menu.txt', 'prices.txt', 'map.txt']) data.items.add(new File([name], name))
    return data
  })
  await composer.getByRole('button', { name: 'Choose a file' }).dispatchEvent('drop', { dataTransfer: dropped })
  await expect(page.getByText('Left out: prices.txt, map.txt')).toBeVisible()
  await composer.getByRole('tab', { name: 'Write note' }).click()
  await composer.getByLabel('Content').pressSequentially('Closed on ')
  await release()
  await settled(page)
  await page.keyboard.type('Monday')
  await expect(file).toBeHidden()
  await expect(composer.getByLabel('Content')).toHaveValue('Closed on Monday')
  await composer.getByLabel('Title').fill('Opening hours')
  // Once the note is saved, the uploaded file can still be added.
  await composer.getByRole('button', { name: 'Add source' }).click()
  await expect(file.getByLabel('Title')).toHaveValue('menu.txt')
  await file.getByRole('button', { name: 'Add to knowledge' }).click()
  await file.getByRole('button', { name: 'Close' }).last().click()
  await expect(composer).toBeHidden()
  await expect(card(page, 'Opening hours')).toBeVisible()
  await expect(card(page, 'menu.txt')).toBeVisible()
})

test('neither "Cancel" nor Escape discards a file that was uploaded while a note was open', async ({
  page,
  backend,
}) => {
  await page.goto('/knowledge')
  await page.getByRole('button', { name: 'Add source' }).click()
  const composer = page.getByRole('dialog', { name: 'Add a source' })
  await composer.getByRole('tab', { name: 'Upload file' }).click()
  const release = backend.faults.hold('POST /v1/media/upload')
  await page.locator('input[type=file]').setInputFiles(menu(2026))
  await composer.getByRole('tab', { name: 'Write note' }).click()
  await release()
  await settled(page)
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Keep editing' }).click()
  await composer.getByRole('button', { name: 'Cancel' }).click()
  const file = page.getByRole('dialog', { name: 'Add file to knowledge' })
  await expect(file.getByLabel('Title')).toHaveValue('menu-2026.txt')
  // Once the user has seen the file, it can be discarded.
  await file.getByRole('button', { name: 'Close' }).last().click()
  await composer.getByRole('button', { name: 'Cancel' }).click()
  await expect(composer).toBeHidden()
})

test('"Cancel" in another tab returns to an unsaved note', async ({ page, backend }) => {
  await page.goto('/knowledge')
  await page.getByRole('button', { name: 'Add source' }).click()
  const composer = page.getByRole('dialog', { name: 'Add a source' })
  const content = composer.getByLabel('Content')
  const cancel = composer.getByRole('button', { name: 'Cancel' })
  await content.fill('Closed on Monday')
  backend.faults.hold('POST /v1/media/upload')
  await composer.getByRole('tab', { name: 'Upload file' }).click()
  await cancel.click()
  await expect(content).toHaveValue('Closed on Monday')
  await composer.getByRole('tab', { name: 'Upload file' }).click()
  await page.locator('input[type=file]').setInputFiles(menu(2026))
  await composer.getByRole('tab', { name: 'Choose saved files' }).click()
  await cancel.click()
  await expect(content).toBeVisible()
  await expect(content).toHaveValue('Closed on Monday')
  // Each input is discarded in its own tab.
  await cancel.click()
  await expect(composer.getByText('menu-2026.txt')).toBeVisible()
  await cancel.click()
  await expect(composer).toBeHidden()
})

test('adds a file, finds it, updates it, moves it to the trash and restores it', async ({ page, backend }) => {
  backend.stateOf(knowledge).stepMs = 300
  backend.faults.fail('POST /v1/media/upload', { message: 'The storage is full' }, { times: 1 })
  await page.goto('/knowledge')
  await page.getByRole('button', { name: 'Add source' }).click()
  const composer = page.getByRole('dialog', { name: 'Add a source' })
  await composer.getByRole('tab', { name: 'Upload file' }).click()
  const upload = page.locator('input[type=file]')
  await upload.setInputFiles(menu(2026))
  await expect(composer.getByRole('alert')).toContainText('Could not save the source')
  await upload.setInputFiles(menu(2026))
  const file = page.getByRole('dialog', { name: 'Add file to knowledge' })
  await file.getByLabel('Title').fill('Autumn menu')
  await file.getByRole('button', { name: 'Add to knowledge' }).click()
  await expect(file.getByText('The file is registered and processing continues.')).toBeVisible()
  await expect(composer).toBeHidden()
  await file.getByRole('button', { name: 'Close' }).last().click()

  await page.getByRole('tab', { name: 'Search' }).click()
  await page.getByRole('searchbox', { name: 'Search the Team library...' }).fill('autumn')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('heading', { name: 'Sources (1)' })).toBeVisible()
  await expect(page.locator('mark').first()).toHaveText('Autumn')
  await page.getByRole('button', { name: 'Autumn menu' }).first().click()
  await source(page, 'Autumn menu').getByRole('tab', { name: 'Processing' }).click()
  await expect(source(page, 'Autumn menu').getByText('Completed').first()).toBeVisible()
  await expectAccessible(page)

  await page.getByRole('tab', { name: 'Versions' }).click()
  await source(page, 'Autumn menu').getByRole('button', { name: 'Update' }).click()
  await upload.setInputFiles(menu(2027))
  const update = page.getByRole('dialog', { name: 'Update existing knowledge' })
  await expect(update.getByLabel('Title')).toHaveValue('Autumn menu')
  // Meanwhile another user has decided that customers must not get the file. The update must keep that decision.
  const { source: menuSource } =
    backend.stateOf(knowledge).sources.find(({ source }) => source.title === 'Autumn menu') ?? {}
  Object.assign(menuSource ?? {}, { current_version_id: 'another', metadata: { delivery_policy: 'never' } })
  const confirm = update.getByRole('button', { name: /^(Update existing|Retry|Try again)/ })
  await confirm.click()
  await expect(page.getByText('Review the latest version and try again.')).toBeVisible()
  await expect(update.getByRole('radio', { name: 'Do not send the original file' })).toBeChecked()
  await confirm.click()
  await expect(page.getByText('Update queued')).toBeVisible()
  await update.getByRole('button', { name: 'Close' }).last().click()
  const versions = source(page, 'Autumn menu').getByRole('listitem')
  await expect(versions).toHaveCount(2)
  // The second version becomes the current one once it has been processed.
  await expect(versions.first()).toContainText('v2Current')
  await versions.last().getByRole('button', { name: 'Restore' }).click()
  await page.getByRole('button', { name: 'Restore now' }).click()
  await expect(versions.first()).toContainText('v3Current')

  await source(page, 'Autumn menu').getByRole('button', { name: 'Move to Trash' }).click()
  await page.getByPlaceholder('Autumn menu').fill('autumn menu')
  await page
    .getByRole('dialog', { name: 'Move source to Trash' })
    .getByRole('button', { name: 'Move to Trash' })
    .click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await page.getByRole('tab', { name: 'Trash' }).click()
  await page.getByRole('searchbox', { name: 'Search deleted sources' }).fill('autumn')
  await expect(page.getByRole('row')).toHaveCount(2)
  await page.getByRole('button', { name: 'Restore' }).click()
  await expect(page.getByText('Trash is empty')).toBeVisible()
  await page.getByRole('tab', { name: 'Library' }).click()
  await expect(card(page, 'Autumn menu')).toBeVisible()
})

test('keeps the edits of a note that a colleague has changed, and saves them at the second attempt', async ({
  page,
  backend,
}) => {
  await page.goto('/knowledge')
  await card(page, 'Our beans').getByRole('button', { name: 'Update' }).click()
  const composer = page.getByRole('dialog', { name: 'Update Our beans' })
  await expect(composer.getByRole('tab', { name: 'Upload file' })).toBeDisabled()
  const save = composer.getByRole('button', { name: 'Update' })
  await composer.getByLabel('Content').fill('  ')
  await expect(save).toBeDisabled()
  await composer.getByLabel('Content').fill('We roast on Mondays.')
  const stored = backend.stateOf(knowledge).sources.find(({ source: { title } }) => title === 'Our beans')
  if (!stored) throw new Error('The sample note is gone')
  Object.assign(stored.source, { title: 'The beans', current_version_id: 'version-of-a-colleague' })
  backend.dropSockets()
  await expect.poll(() => backend.faults.requests('connect').length).toBe(2)
  await save.click()
  await expect(page.getByText('Review the latest version and try again.')).toBeVisible()
  await expect(composer.getByLabel('Content')).toHaveValue('We roast on Mondays.')
  await save.click()
  await expect(composer).toBeHidden()
  await expect(card(page, 'The beans')).toContainText('Update processing')
  expect(backend.faults.requests('POST /v1/knowledge/sources/:id/versions').at(-1)?.params).toMatchObject({
    action: 'update',
    update_source_id: stored.source.id,
    expected_current_version_id: 'version-of-a-colleague',
    title: 'The beans',
    content: 'We roast on Mondays.',
  })
})

test("the user's own previous edit of a note causes no conflict, even if it is processed later", async ({
  page,
  backend,
}) => {
  const state = backend.stateOf(knowledge)
  state.stepMs = 60_000
  const stored = state.sources.find(({ source: { title } }) => title === 'Our beans')
  const composer = page.getByRole('dialog', { name: 'Update Our beans' })
  const write = async (content: string) => {
    await card(page, 'Our beans').getByRole('button', { name: 'Update' }).click()
    await composer.getByLabel('Content').fill(content)
  }
  await page.goto('/knowledge')
  await write('We roast on Mondays.')
  await composer.getByRole('button', { name: 'Update' }).click()
  await expect(composer).toBeHidden()
  const previous = stored?.source.current_version_id
  await write('We roast on Tuesdays.')
  state.stepMs = 1
  await expect.poll(() => stored?.source.current_version_id).not.toBe(previous)
  await composer.getByRole('button', { name: 'Update' }).click()
  await expect(composer).toBeHidden()
  expect(stored?.versions.at(-1)?.content).toBe('We roast on Tuesdays.')
  await expect(page.getByText('Review the latest version and try again.')).toHaveCount(0)
})

test('filters, paginates and switches views, and leaves a page that no longer exists', async ({ page }) => {
  await page.goto('/knowledge')
  await page.getByRole('button', { name: 'Table View' }).click()
  const rows = page.getByRole('row')
  await expect(rows).toHaveCount(21)
  await page.getByRole('button', { name: 'Next page' }).click()
  await expect(page.getByText('Page 2')).toBeVisible()
  await page.getByRole('combobox', { name: 'Status' }).click()
  await page.getByRole('option', { name: 'Failed' }).click()
  await expect(rows).toHaveCount(3)
  await page.getByRole('searchbox', { name: 'Find on this page' }).fill('nothing')
  await expect(page.getByText('No sources match these filters')).toBeVisible()
  await page.getByRole('button', { name: 'Clear filters' }).click()
  await expect(rows).toHaveCount(21)
  await expectAccessible(page)

  await page.getByRole('tab', { name: 'Trash' }).click()
  await expect(page.getByRole('row', { name: 'Old catalogue entry' })).toContainText('Managed by Product Catalog')
  await page.getByRole('button', { name: 'Next page' }).click()
  await expect(rows).toHaveCount(2)
  await page.getByRole('button', { name: 'Restore' }).click()
  await expect(rows).toHaveCount(21)
})

test('treats omitted fields of a source as empty', async ({ page, backend }) => {
  const bare = { id: 'source-1', source_kind: 'text', status: 'active' }
  backend.faults.respond('GET /v1/knowledge/sources', {
    sources: [bare, { ...bare, id: 'b', canonical_ref: 'note/b' }],
  })
  backend.faults.respond('POST /v1/knowledge/search', { chunks: [{ chunk: { id: 'c', source_id: 'b' } }] })
  backend.faults.respond('GET /v1/knowledge/trash', { sources: [bare] })
  await page.goto('/knowledge')
  await expect(page.getByRole('button', { name: 'note/b' })).toBeVisible()
  await page.getByRole('searchbox', { name: 'Find on this page' }).fill('nothing')
  await expect(page.getByText('No sources match these filters')).toBeVisible()
  await page.getByRole('tab', { name: 'Search' }).click()
  await page.getByRole('searchbox', { name: 'Search the Team library...' }).fill('beans')
  await page.keyboard.press('Enter')
  await expect(page.getByText('0% match')).toBeVisible()
  await page.getByRole('tab', { name: 'Trash' }).click()
  await expect(page.getByRole('row', { name: /Untitled source/ })).toBeVisible()
})

test('merges possible duplicates after a confirmation, and dismisses them immediately', async ({ page, backend }) => {
  await page.goto('/knowledge')
  await page.getByRole('tab', { name: 'Review' }).click()
  backend.faults.fail('POST /v1/knowledge/review/merge', {}, { times: 1 })
  await card(page, 'Arabica Cầu Đất').getByRole('button', { name: 'Merge' }).click()
  const confirm = page.getByRole('button', { name: 'Confirm merge' })
  await confirm.click()
  await expect(page.getByText('Review action failed')).toBeVisible()
  await confirm.click()
  await expect(page.getByText('Entities merged')).toBeVisible()
  await expect(card(page, 'Arabica Cầu Đất')).toHaveCount(0)
  await card(page, 'chị Mai (Huế)').getByRole('button', { name: 'Dismiss' }).click()
  await expect(card(page, 'chị Mai (Huế)')).toHaveCount(0)
  await expectAccessible(page)
})

test.describe('as a viewer', () => {
  test.use({ signedInAs: 'viewer' })
  test('can read everything but change nothing', async ({ page }) => {
    await page.goto('/knowledge')
    await expect(page.getByRole('tab')).toHaveText(['Library', 'Search'])
    await expect(card(page, 'Franchise contract 2025').getByRole('button')).toHaveText(['Franchise contract 2025', ''])
    await page.getByRole('button', { name: 'Franchise contract 2025' }).click()
    await page.getByRole('tab', { name: 'Processing' }).click()
    await expect(page.getByText('Processing needs attention')).toBeVisible()
    for (const name of ['Add source', 'Retry', 'Move to Trash', 'Update'])
      await expect(page.getByRole('button', { name })).toHaveCount(0)
  })
})
