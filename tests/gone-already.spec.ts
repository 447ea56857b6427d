import type { Page } from '@playwright/test'
import { cronPath, customerConnectionPath, hookPath, ROUTES } from '../app/renderer/foundation/routes'
import { expect, test } from './app'

interface Deletion {
  at: string
  /** What is asked of the server. */
  call: string
  open: (page: Page) => Promise<void>
}

const press = (name: string) => (page: Page) =>
  page.getByRole('main').getByRole('button', { name, exact: true }).click()
const pressIn = (row: string, name: string) => (page: Page) =>
  page
    .getByRole('main')
    .getByRole('listitem')
    .or(page.getByRole('row'))
    .filter({ hasText: row })
    .getByRole('button', { name })
    .click()

/** Over REST and over the gateway, in lists and on a record's page. */
const DELETIONS: Record<string, Deletion> = {
  'a channel in the list': {
    at: ROUTES.CHANNELS,
    call: 'DELETE /v1/channels/instances/:id',
    open: pressIn('Lotus Club', 'Delete'),
  },
  'a channel on its page': {
    at: customerConnectionPath('channel-lotus-club'),
    call: 'DELETE /v1/channels/instances/:id',
    open: press('Delete Channel Instance'),
  },
  'a hook': { at: hookPath('hook-orders-log'), call: 'hooks.delete', open: press('Delete') },
  'a task': { at: cronPath('job-review-answers'), call: 'cron.delete', open: press('Delete Scheduled Task') },
  'a credential': {
    at: ROUTES.CLI_CREDENTIALS,
    call: 'DELETE /v1/cli-credentials/:id',
    open: pressIn('stockctl', 'Delete'),
  },
}

for (const [name, { at, call, open }] of Object.entries(DELETIONS))
  test(`deleting ${name} that a colleague has deleted works`, async ({ page, backend }) => {
    backend.steering.fail(call, { code: 'NOT_FOUND', message: 'no rows', status: 404 })
    await page.goto(at)
    await open(page)
    const question = page.getByRole('dialog')
    const remove = question.getByRole('button', { name: 'Delete' })
    if (await remove.isDisabled())
      await question.getByRole('textbox').fill(await question.locator('strong').innerText())
    await remove.click()
    await expect(question).toBeHidden()
    expect(backend.steering.calls(call)).toHaveLength(1)
    await expect(page.getByText(/no rows|try again/i)).toBeHidden()
  })
