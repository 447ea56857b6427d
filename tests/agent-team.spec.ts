import type { Page } from '@playwright/test'
import { agentSummon } from '../backend/areas/agent-summon'
import { agents } from '../backend/areas/agents'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

async function fillBrief(page: Page) {
  await page.getByLabel('Business name').fill('Lotus Coffee')
  await page.getByLabel('Project / brand name').fill('Lotus Beans')
  await page.getByLabel('Execution AI service').click()
  await page.getByRole('option', { name: 'Lotus AI' }).click()
}

const role = (page: Page, name: string) => page.getByRole('button', { name: new RegExp(`^${name} .* (ON|OFF)$`) })

test('previews and creates a team', async ({ page, backend }) => {
  backend.stateOf(agentSummon).stepMs = 200
  // Loads the list of agents first, so that it has to be refetched after the import.
  await page.goto('/agents')
  await page.getByRole('button', { name: 'Import AI assistant' }).click()
  const preview = page.getByRole('button', { name: 'Preview' })
  const create = page.getByRole('button', { name: 'Create AI Assistants' })
  await fillBrief(page)
  await expect(create).toBeEnabled()
  await page.getByLabel('Business name').fill('  ')
  await expect(create).toBeDisabled()
  await page.getByLabel('Business name').fill('Lotus Coffee')
  await page.getByRole('button', { name: 'Clear all' }).click()
  await expect(page.getByText('0 roles selected')).toBeVisible()
  await expect(preview).toBeDisabled()

  for (const name of ['CEO', 'QA', 'CTO']) await role(page, name).click()
  await page.getByRole('button', { name: 'Edit QA' }).click()
  await page.getByLabel('Display name').fill('Kiểm thử')
  await page.getByLabel('Tone').click()
  await page.getByRole('option', { name: 'Warm professional' }).click()
  await role(page, 'QA').click()
  await role(page, 'QA').click()
  await preview.click()
  await expect(page.getByText('3 AI assistants will be created')).toBeVisible()
  await expect(page.getByText('Kiểm thử')).toBeVisible()
  await expectAccessible(page)

  await create.click()
  await expect(page.getByText('Keep this page open until the operation completes.')).toBeVisible()
  await expect(page.getByRole('heading', { name: 'AI assistant import complete' })).toBeVisible()
  await expect(page.getByText('3 AI assistants created')).toBeVisible()
  await expectAccessible(page)
  const [previewed, executed] = backend.faults.requests('POST /v1/agents/summon-batch')
  const plain = { notes: '', provider_override: '', model_override: '' }
  expect(executed?.params).toEqual({
    business_name: 'Lotus Coffee',
    project_name: 'Lotus Beans',
    industry: '',
    language: 'vi',
    tone: 'warm_professional',
    goal: '',
    free_text_brief: '',
    default_provider: 'lotus-ai',
    default_model: '',
    roles: [
      { role_key: 'ceo', display_name: '', ...plain },
      { role_key: 'cto', display_name: '', ...plain },
      { role_key: 'qa', display_name: 'Kiểm thử', ...plain },
    ],
    mode: 'execute',
  })
  expect(previewed?.params).toEqual({ ...executed?.params, mode: 'preview' })

  await page.getByRole('link', { name: 'Back to list' }).click()
  await expect(page.getByText('17 of 17 AI assistants')).toBeVisible()
})

test('deletes a partly created team, even if one of its agents is already deleted', async ({ page, backend }) => {
  Object.assign(backend.stateOf(agentSummon), { stepMs: 50, failure: { after: 2, detail: 'The AI service is busy' } })
  await page.goto('/agents/summon')
  await fillBrief(page)
  await page.getByRole('button', { name: 'Select all' }).click()
  await page.getByRole('button', { name: 'Create AI Assistants' }).click()
  await expect(page.getByText('The AI service is busy')).toBeVisible()
  await expect(page.getByText(/created successfully \(2 items\)/)).toBeVisible()
  await expect(page.getByText('lotus-beans-cto · CTO · created')).toBeVisible()
  await expectAccessible(page)

  backend.faults.fail('DELETE /v1/agents/:id', { message: 'Still at work', code: 'RESOURCE_EXHAUSTED' }, { times: 1 })
  const deleteAll = page.getByRole('button', { name: 'Delete everything' })
  await deleteAll.click()
  await expect(page.getByText('Still at work')).toBeVisible()
  expect(backend.stateOf(agents).agents).toHaveLength(15)
  await deleteAll.click()

  // Returns to the form with its values.
  await expect(page.getByLabel('Project / brand name')).toHaveValue('Lotus Beans')
  await expect(page.getByText('16 roles selected')).toBeVisible()
  expect(backend.stateOf(agents).agents).toHaveLength(14)
  expect(backend.faults.requests('DELETE /v1/agents/:id')).toHaveLength(4)
})

test('keeps a partly created team', async ({ page, backend }) => {
  Object.assign(backend.stateOf(agentSummon), { stepMs: 50, failure: { after: 1, detail: 'The AI service is busy' } })
  await page.goto('/agents')
  await page.getByRole('button', { name: 'Import AI assistant' }).click()
  await fillBrief(page)
  await role(page, 'CTO').click()
  await page.getByRole('button', { name: 'Create AI Assistants' }).click()
  await page.getByRole('button', { name: 'Keep created AI assistants' }).click()
  await expect(page.getByText('15 of 15 AI assistants')).toBeVisible()
})

test("cancels an import, and shows the server's message when one fails", async ({ page, backend }) => {
  backend.stateOf(agentSummon).stepMs = 2000
  await page.goto('/agents/summon')
  await fillBrief(page)
  const create = page.getByRole('button', { name: 'Create AI Assistants' })
  await create.click()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(page.getByText(/^You cancelled .* may have been created: look at the list/)).toBeVisible()
  await expect(page.getByRole('link', { name: 'Back to list' })).toHaveAttribute('href', '/agents')
  await page.getByRole('button', { name: 'Adjust and try again' }).click()
  await expect(page.getByLabel('Business name')).toHaveValue('Lotus Coffee')
  // Cancelling sends nothing to the server, so the first team may still be created.
  const startAgain = page
    .getByRole('dialog', { name: 'Is the last one still running?' })
    .getByRole('button', { name: 'Start Again' })
  await create.click()
  await startAgain.click()
  await page.getByRole('main').getByRole('button', { name: 'Cancel' }).click()
  await page.getByRole('button', { name: 'Reset' }).click()
  await expect(page.getByLabel('Business name')).toHaveValue('')

  await fillBrief(page)
  backend.faults.fail('POST /v1/agents/summon-batch', {
    message: 'The plan allows no more',
    code: 'FAILED_PRECONDITION',
  })
  await page.getByRole('button', { name: 'Preview' }).click()
  await expect(page.getByRole('alert')).toHaveText('The plan allows no more')
  await create.click()
  await startAgain.click()
  await expect(page.getByRole('heading', { name: 'Failed to create AI assistants' })).toBeVisible()
  await expect(page.getByRole('alert')).toHaveText('The plan allows no more')
})

test('shows a warning when the connection ends before the import', async ({ page, backend }) => {
  const begun = 'event: progress\ndata: {"phase":"planning","status":"running"}\n\n'
  backend.faults.respond('POST /v1/agents/summon-batch', () => new Response(begun))
  await page.goto('/agents/summon')
  await fillBrief(page)
  await page.getByRole('button', { name: 'Create AI Assistants' }).click()
  await expect(page.getByRole('heading', { name: 'Import interrupted' })).toBeVisible()
  await expect(page.getByText('Some AI assistants may have been created')).toBeVisible()
  await expect(page.getByRole('link', { name: 'Back to list' })).toHaveAttribute('href', '/agents')
  await page.getByRole('button', { name: 'Adjust and try again' }).click()
  await page.getByRole('button', { name: 'Create AI Assistants' }).click()
  const question = page.getByRole('dialog', { name: 'Is the last one still running?' })
  await expectAccessible(page)
  await question.getByRole('button', { name: 'Cancel' }).click()
  expect(backend.faults.requests('POST /v1/agents/summon-batch')).toHaveLength(1)
  await expect(page.getByLabel('Business name')).toHaveValue('Lotus Coffee')
})

test('warns that the import continues when the user leaves the page', async ({ page, backend }) => {
  backend.stateOf(agentSummon).stepMs = 20_000
  await page.goto('/agents/summon')
  await fillBrief(page)
  await page.getByRole('link', { name: 'Chat', exact: true }).click()
  await page
    .getByRole('dialog', { name: 'Leave without saving?' })
    .getByRole('button', { name: 'Keep editing' })
    .click()
  await page.getByRole('button', { name: 'Create AI Assistants' }).click()
  await page.getByRole('link', { name: 'Chat', exact: true }).click()
  const question = page.getByRole('dialog', { name: 'Leave this page?' })
  await expect(question).toContainText('goes on')
  await expectAccessible(page)
  await question.getByRole('button', { name: 'Leave' }).click()
  await expect(page).toHaveURL('/chat')
})

test('requires an AI service', async ({ page, backend }) => {
  backend.faults.respond('GET /v1/providers', { providers: [] })
  await page.goto('/agents/summon')
  await expect(page.getByText(/This organization has no AI services configured yet/)).toBeVisible()
  await expect(page.getByLabel('Execution AI service')).toBeDisabled()
})

test.describe('as an operator', () => {
  test.use({ signedInAs: 'operator' })

  test('redirects to the chat', async ({ page }) => {
    await page.goto('/agents/summon')
    await expect(page).toHaveURL('/chat')
  })
})
