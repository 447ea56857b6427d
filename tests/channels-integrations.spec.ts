import type { Page } from '@playwright/test'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

const row = (page: Page, text: string) => page.getByRole('main').getByRole('listitem').filter({ hasText: text })

test.use({ signedInAs: 'viewer' })

test('connects an app through its own sign-in', async ({ page, context, backend }) => {
  await page.goto('/mcp')
  await expect(page).toHaveURL(/\/integrations$/)
  await expect(page.getByText('care@lotuscoffee.example is being reused').first()).toBeVisible()
  await expectAccessible(page)

  const canva = row(page, 'Canva')
  const opened = context.waitForEvent('page')
  await canva.getByRole('button', { name: 'Connect', exact: true }).click()
  await expect((await opened).getByText('You are signed in')).toBeVisible()
  await expect(page.getByText('App connection completed.')).toBeVisible({ timeout: 15_000 })
  await expect(canva).toContainText('Connected as: viewer@example.com')
  expect(backend.faults.requests('POST /v1/integrations/composio/connections/:toolkit/connect')[0]?.params).toEqual({
    callback_url: `${backend.url}/v1/integrations/composio/callback`,
  })
})

test('shows how a sign-in ended and why a request failed', async ({ page, backend }) => {
  await page.goto('/integrations')
  backend.faults.respond('POST /v1/integrations/composio/connections/:toolkit/connect', {})
  await row(page, 'TikTok').getByRole('button', { name: 'Connect', exact: true }).click()
  await expect(page.getByText('Unable to start the connection')).toBeVisible()

  await page.evaluate(() => window.postMessage({ type: 'tavelmir:composio-oauth', status: 'failed' }))
  await expect(page.getByText('App connection failed')).toBeVisible()

  await row(page, 'Notion').getByRole('button', { name: 'Refresh' }).click()
  await expect(page.getByText('Unable to refresh status')).toBeVisible()
  const disconnect = row(page, 'Slack').getByRole('button', { name: 'Disconnect' })
  await expect(disconnect).toHaveAccessibleDescription('Slack')
  await disconnect.click()
  await expect(page.getByText('Disconnected this toolkit.').locator('..')).toContainText('Slack')
  await expect(row(page, 'Slack')).toContainText('Not connected')
})
