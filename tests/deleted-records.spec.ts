import type { Page } from '@playwright/test'
import { cronPath, customerConnectionPath, hookPath, ROUTES } from '../app/renderer/foundation/routes'
import { expect, settled, test } from './app'

interface Deletion {
  path: string
  /** The method or route that deletes the record. */
  request: string
  open: (page: Page) => Promise<void>
  hasNoConfirmation?: true
}

const clickButton = (name: string) => (page: Page) =>
  page.getByRole('main').getByRole('button', { name, exact: true }).click()
const clickInRow = (row: string, name: string) => (page: Page) =>
  page
    .getByRole('main')
    .getByRole('listitem')
    .or(page.getByRole('row'))
    .filter({ hasText: row })
    .getByRole('button', { name })
    .click()

/** Covers HTTP and the gateway, lists and detail pages. */
const DELETIONS: Record<string, Deletion> = {
  'a channel in the list': {
    path: ROUTES.CHANNELS,
    request: 'DELETE /v1/channels/instances/:id',
    open: clickInRow('Lotus Club', 'Delete'),
  },
  'a channel on its page': {
    path: customerConnectionPath('channel-lotus-club'),
    request: 'DELETE /v1/channels/instances/:id',
    open: clickButton('Delete Channel Instance'),
  },
  'a hook': { path: hookPath('hook-orders-log'), request: 'hooks.delete', open: clickButton('Delete') },
  'a task': {
    path: cronPath('job-review-answers'),
    request: 'cron.delete',
    open: clickButton('Delete Scheduled Task'),
  },
  'a credential': {
    path: ROUTES.CLI_CREDENTIALS,
    request: 'DELETE /v1/cli-credentials/:id',
    open: clickInRow('stockctl', 'Delete'),
  },
  'an API key': {
    path: ROUTES.API_KEYS,
    request: 'POST /v1/api-keys/:id/revoke',
    open: clickInRow('Reports', 'Revoke'),
  },
  // Areas with a trash have their own error when the record is in it already.
  'a source of the knowledge base': {
    path: ROUTES.KNOWLEDGE,
    request: 'DELETE /v1/knowledge/sources/:id',
    open: clickInRow('Thẻ thành viên', 'Move to Trash'),
  },
  'a product': {
    path: ROUTES.PRODUCT_CATALOG,
    request: 'DELETE /v1/product-catalog/products/:id',
    async open(page) {
      await clickInRow('Salt coffee', 'More actions')(page)
      await page.getByRole('menuitem', { name: 'Move to Trash' }).click()
    },
    hasNoConfirmation: true,
  },
  'a product in the trash': {
    path: ROUTES.PRODUCT_CATALOG,
    request: 'POST /v1/product-catalog/products/:id/purge',
    async open(page) {
      await clickButton('Trash')(page)
      await clickInRow('Pumpkin latte', 'Purge permanently')(page)
    },
    hasNoConfirmation: true,
  },
}

for (const [name, { path, request, open, hasNoConfirmation }] of Object.entries(DELETIONS))
  test(`deleting ${name} that a colleague has already deleted shows no error`, async ({ page, backend }) => {
    backend.faults.respond(request, async (_: unknown, handle: () => unknown) => {
      await handle()
      return handle()
    })
    await page.goto(path)
    await open(page)
    const question = page.getByRole('dialog')
    if (!hasNoConfirmation) {
      const remove = question.getByRole('button', { name: /^(Delete|Revoke|Move to Trash)$/ })
      if (await remove.isDisabled())
        await question.getByRole('textbox').fill(await question.locator('strong').innerText())
      await remove.click()
    }
    await expect(question).toBeHidden()
    await expect.poll(() => backend.faults.requests(request)).toHaveLength(1)
    await settled(page)
    await expect(page.locator('[data-variant=destructive]')).toBeHidden()
  })
