import type { Page } from '@playwright/test'
import { cronPath, customerConnectionPath, hookPath, ROUTES } from '../app/renderer/foundation/routes'
import { expect, settled, test } from './app'

interface Deletion {
  at: string
  /** The method or route that deletes the record. */
  call: string
  open: (page: Page) => Promise<void>
  hasNoConfirmation?: true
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

/** Covers HTTP and the gateway, lists and detail pages. */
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
  'an API key': { at: ROUTES.API_KEYS, call: 'POST /v1/api-keys/:id/revoke', open: pressIn('Reports', 'Revoke') },
  // Areas with a trash have their own error when the record is in it already.
  'a source of the knowledge base': {
    at: ROUTES.KNOWLEDGE,
    call: 'DELETE /v1/knowledge/sources/:id',
    open: pressIn('Thẻ thành viên', 'Move to Trash'),
  },
  'a product': {
    at: ROUTES.PRODUCT_CATALOG,
    call: 'DELETE /v1/product-catalog/products/:id',
    async open(page) {
      await pressIn('Salt coffee', 'More actions')(page)
      await page.getByRole('menuitem', { name: 'Move to Trash' }).click()
    },
    hasNoConfirmation: true,
  },
  'a product in the trash': {
    at: ROUTES.PRODUCT_CATALOG,
    call: 'POST /v1/product-catalog/products/:id/purge',
    async open(page) {
      await press('Trash')(page)
      await pressIn('Pumpkin latte', 'Purge permanently')(page)
    },
    hasNoConfirmation: true,
  },
}

for (const [name, { at, call, open, hasNoConfirmation }] of Object.entries(DELETIONS))
  test(`deleting ${name} that a colleague has already deleted shows no error`, async ({ page, backend }) => {
    backend.steering.answer(call, async (_: unknown, answer: () => unknown) => {
      await answer()
      return answer()
    })
    await page.goto(at)
    await open(page)
    const question = page.getByRole('dialog')
    if (!hasNoConfirmation) {
      const remove = question.getByRole('button', { name: /^(Delete|Revoke|Move to Trash)$/ })
      if (await remove.isDisabled())
        await question.getByRole('textbox').fill(await question.locator('strong').innerText())
      await remove.click()
    }
    await expect(question).toBeHidden()
    await expect.poll(() => backend.steering.calls(call)).toHaveLength(1)
    await settled(page)
    await expect(page.locator('[data-variant=destructive]')).toBeHidden()
  })
