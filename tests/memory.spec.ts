import { memory } from '../backend/areas/memory'
import { expectAccessible } from './accessibility'
import { expect, settled, test } from './app'

const documents = '/v1/agents/:id/memory/documents/*path'

test('a document is corrected while the answer for another is late, and nothing is replaced unasked', async ({
  page,
  backend,
}) => {
  await page.goto('/memory')
  await expect(page.getByRole('button', { name: 'shop/allergens.md' })).toBeVisible()
  await expectAccessible(page)

  const release = backend.steering.hold(`GET ${documents}`, { times: 1 })
  await page.getByRole('button', { name: 'shop/allergens.md' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).first().click()
  await page.getByRole('button', { name: 'shop/opening-hours.md' }).click()
  const content = page.getByRole('dialog').getByRole('textbox', { name: 'Content' })
  await expect(content).toHaveValue(/Every day from 7:00/)
  await content.fill('Every day from 6:00')
  await release()
  await settled(page)
  await expect(content).toHaveValue('Every day from 6:00')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  const stored = () => backend.stateOf(memory).documents.find(({ path }) => path === 'shop/opening-hours.md')?.content
  expect(stored()).toBe('Every day from 6:00')

  await page.getByRole('combobox', { name: 'AI Assistant' }).click()
  await page.getByRole('option').nth(1).click()
  await page.getByRole('button', { name: 'Create' }).click()
  const form = page.getByRole('dialog', { name: 'Create Memory Document' })
  await form.getByLabel('Path').fill(' shop/opening-hours.md ')
  await form.getByLabel('Content').fill('Closed')
  await form.getByRole('button', { name: 'Create' }).click()
  const question = page.getByRole('dialog', { name: 'Replace the document?' })
  await expect(question).toBeVisible()
  expect(stored()).toBe('Every day from 6:00')
  backend.steering.fail('POST /v1/agents/:id/memory/index', {}, { times: 1 })
  await question.getByRole('button', { name: 'Replace' }).click()
  await expect(form).toContainText('Could not create the memory document.')
  await form.getByRole('button', { name: 'Create' }).click()
  await expect(form).toBeHidden()
  expect(stored()).toBe('Closed')
})

test('nothing is written over documents that could not be read', async ({ page, backend }) => {
  await page.goto('/memory')
  await page.getByRole('combobox', { name: 'AI Assistant' }).click()
  await page.getByRole('option', { name: 'Order Desk' }).click()
  await page.getByRole('button', { name: 'Create' }).click()
  const form = page.getByRole('dialog', { name: 'Create Memory Document' })
  backend.steering.fail('GET /v1/agents/:id/memory/documents', {})
  await form.getByRole('combobox', { name: 'AI Assistant' }).click()
  await page.getByRole('option', { name: 'Customer Care' }).click()
  await form.getByLabel('Path').fill('shop/opening-hours.md')
  await form.getByLabel('Content').fill('Closed')
  await form.getByRole('button', { name: 'Create' }).click()
  await expect(form).toContainText('Could not create the memory document.')
  expect(backend.steering.calls(`PUT ${documents}`)).toHaveLength(0)
  backend.steering.clear()
  await form.getByRole('button', { name: 'Create' }).click()
  await expect(page.getByRole('dialog', { name: 'Replace the document?' })).toBeVisible()
})

test('a document is saved while its former text is still being indexed', async ({ page, backend }) => {
  const release = backend.steering.hold('POST /v1/agents/:id/memory/index')
  await page.goto('/memory')
  const row = page.getByRole('row', { name: /opening-hours\.md/ })
  await row.getByRole('button', { name: 'Re-index' }).click()
  await row.getByRole('button', { name: 'shop/opening-hours.md' }).click()
  await page.getByRole('dialog').getByRole('textbox', { name: 'Content' }).fill('Every day from 6:00')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await release()
})

test('a note about one person is not stored for everybody', async ({ page, backend }) => {
  await page.goto('/memory')
  await page.getByRole('combobox', { name: 'AI Assistant' }).click()
  await page.getByRole('option').nth(1).click()
  await page.getByRole('button', { name: 'Create' }).click()
  const form = page.getByRole('dialog', { name: 'Create Memory Document' })
  await form.getByLabel('Path').fill('people/lan.md')
  await form.getByLabel('Content').fill('Likes it sweet')
  for (const scope of ['Custom', 'Existing scope']) {
    await form.getByRole('button', { name: scope }).click()
    await form.getByRole('button', { name: 'Create' }).click()
    await expect(form).toContainText('Say whom it is about, or choose Global')
  }
  expect(backend.steering.calls(`PUT ${documents}`)).toHaveLength(0)
  await form.getByRole('combobox', { name: 'Existing scope' }).click()
  await page.getByRole('option').first().click()
  await form.getByRole('button', { name: 'Create' }).click()
  await expect(form).toBeHidden()
  const stored = backend.stateOf(memory).documents.find(({ path }) => path === 'people/lan.md')
  expect(stored?.user_id).toBeTruthy()
})

test('what an agent remembers is found by its words', async ({ page, backend }) => {
  await page.goto('/memory')
  await page.getByRole('combobox', { name: 'AI Assistant' }).click()
  await page.getByRole('option').nth(1).click()
  await page.getByRole('button', { name: 'Search', exact: true }).click()
  await page.getByPlaceholder('Enter search query...').fill('egg')
  backend.steering.fail('POST /v1/agents/:id/memory/search', {}, { times: 1 })
  await page.keyboard.press('Enter')
  await expect(page.getByRole('dialog')).toContainText('Search failed')
  await expect(page.getByRole('dialog')).not.toContainText('No results')
  await page.getByRole('dialog').getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByRole('dialog')).toContainText('87%')
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()

  await page.getByRole('tab', { name: 'Episodic Memory' }).click()
  await page.getByRole('button', { name: 'Show full summary' }).first().click()
  await expect(page.getByText('four egg coffees')).toBeVisible()
  await page.getByPlaceholder('Search episodic memory...').fill('no such thing')
  await page.keyboard.press('Enter')
  await expect(page.getByText('0 results')).toBeVisible()
  await page.getByRole('button', { name: 'Clear' }).click()
  await expect(page.getByText('How refunds are made')).toBeVisible()
})

test('documents are indexed together and deleted one by one, also those of which little is known', async ({
  page,
  backend,
}) => {
  const { documents } = backend.stateOf(memory)
  const careDocuments = () => backend.stateOf(memory).documents.filter(({ agent_id }) => agent_id === 'agent-care')
  Object.assign(documents.find(({ path }) => path === 'people/minh.md') ?? {}, { hash: null, updated_at: null })
  await page.goto('/memory')
  const row = page.getByRole('row', { name: /minh\.md/ })
  await expect(row).toBeVisible()
  await page.getByRole('combobox', { name: 'AI Assistant' }).click()
  await page.getByRole('option').nth(1).click()
  await page.getByRole('button', { name: 'Index All' }).click()
  await expect(page.getByText('All documents indexed')).toBeVisible()
  expect(careDocuments().every(({ isIndexed }) => isIndexed)).toBe(true)

  await row.getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(row).toHaveCount(0)
  expect(careDocuments().map(({ path }) => path)).not.toContain('people/minh.md')
})
