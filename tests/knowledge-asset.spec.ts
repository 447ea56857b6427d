import { chat } from '../backend/areas/chat'
import { OPERATIONS_KEY } from '../backend/samples/conversations'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'
import { OPERATIONS } from './conversation'

test('adds a file of a conversation to the knowledge base once', async ({ page, backend }) => {
  const conversation = backend.stateOf(chat).conversations.get(OPERATIONS_KEY)
  if (!conversation) throw new Error('The sample conversation is gone')
  conversation.messages = conversation.messages.filter(({ media_refs = [] }) =>
    media_refs.some(({ file_name }) => file_name === 'opening-hours.csv'),
  )

  await page.goto(OPERATIONS)
  const add = page.getByRole('button', { name: 'Add to knowledge' })
  await expect(add).toBeVisible()
  // Opening a conversation doesn't fetch the sources.
  expect(backend.faults.requests('GET /v1/knowledge/sources')).toHaveLength(0)
  // The list of sources shows whether the file was added before. Without it, the dialog must not open.
  const reads = () => backend.faults.requests('GET /v1/knowledge/sources').length
  backend.faults.fail('GET /v1/knowledge/sources', { code: 'INTERNAL', message: 'no list' })
  await add.click()
  await expect(page.getByText('Could not add this asset to knowledge.')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  backend.faults.clear()
  backend.faults.fail('POST /v1/knowledge/sources', { code: 'provider_billing', message: 'no credit' }, { times: 1 })
  const failed = reads()
  await add.click()
  const dialog = page.getByRole('dialog', { name: 'Add file to knowledge' })
  await dialog.getByRole('button', { name: 'Close' }).last().click()
  await add.click()
  await expect(dialog).toBeVisible()
  expect(reads()).toBe(failed + 1)
  await dialog.getByLabel('Title').fill('Opening hours')
  await dialog.getByRole('radio', { name: 'Allow chat channels' }).click()
  await expectAccessible(page)
  await dialog.getByRole('button', { name: 'Add to knowledge' }).click()
  await expect(dialog.getByRole('alert')).toContainText('Could not add the file')

  // "Retry" sends the same values.
  await dialog.getByRole('button', { name: 'Retry' }).click()
  const registered = page.getByRole('dialog', { name: 'Update existing knowledge' })
  await expect(registered.getByText('The file is registered and processing continues.')).toBeVisible()
  await expect(registered.getByRole('button', { name: 'Update existing' })).toBeDisabled()
  const sent = { title: 'Opening hours', delivery_policy: 'external_allowed', source_kind: 'attachment' }
  expect(backend.faults.requests('POST /v1/knowledge/sources').map(({ params }) => params)).toEqual([
    expect.objectContaining(sent),
    expect.objectContaining(sent),
  ])
})
