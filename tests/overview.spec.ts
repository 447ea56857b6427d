import { expectAccessible } from './accessibility'
import { expect, test } from './app'

const REQUESTS = ['health', 'status', 'quota.usage', 'cron.list', 'channels.status', 'GET /v1/traces']

test("shows what needs attention, and doesn't claim that all is well when requests fail", async ({ page, backend }) => {
  await page.goto('/overview')
  await expect(page.getByRole('heading', { name: 'Attention center' })).toBeVisible()
  await expect(page.getByText('Users nearing usage limit')).toBeVisible()
  await expect(page.getByText('System Operational')).toBeVisible()
  await expectAccessible(page)

  for (const call of REQUESTS) backend.faults.fail(call)
  await page.reload()
  await expect(page.getByText('Not everything could be loaded.')).toBeVisible({ timeout: 15_000 })
  await expect(page.getByText('All systems are stable')).toHaveCount(0)
  await expect(page.getByText('System Operational')).toHaveCount(0)
  backend.faults.clear()
  // The overview's refresh must not wait for the sidebar's unread counter.
  const release = backend.faults.hold('GET /v1/customer-inbox/conversations')
  const refresh = page.getByRole('button', { name: 'Refresh' })
  await refresh.click()
  await expect(page.getByText('System Operational')).toBeVisible()
  await expect(refresh).toBeEnabled()
  await release()

  const releaseHealth = backend.faults.hold('health')
  await page.reload()
  await expect(page.getByText('Checking the system…')).toBeVisible()
  await releaseHealth()
  await expect(page.getByText('System Operational')).toBeVisible()
})

test("reports a failed channel even if the names of the channels can't be loaded", async ({ page, backend }) => {
  backend.faults.respond('channels.status', { channels: { 'channel-lotus-club': { state: 'failed', enabled: true } } })
  backend.faults.fail('channels.list')
  await page.goto('/overview')
  await expect(page.getByText('Channels need attention')).toBeVisible()
  backend.faults.hold('channels.list')
  const refresh = page.getByRole('button', { name: 'Refresh' })
  await refresh.click()
  await expect(refresh).toBeDisabled()
  await expect(refresh).toBeEnabled()
})

test("today's costs are the same on the dashboard, in the wallet and in the usage", async ({ page }) => {
  await page.goto('/overview')
  const card = page.getByRole('link', { name: 'AI Cost Today' })
  await expect(card).toContainText(/[1-9][\d.]* VNĐ/)
  const [amount = ''] = /[\d.]+(?= VNĐ)/.exec(await card.innerText()) ?? []
  await page.goto('/wallet')
  await expect(page.getByRole('main')).toContainText(`Spent today${amount} VNĐ`)
  await page.goto('/usage')
  await expect(page.getByRole('main')).toContainText(`Cost₫${amount.replaceAll('.', ',')}`)
})

test.describe('as a viewer', () => {
  test.use({ signedInAs: 'viewer' })

  test('requests only what the user may see', async ({ page, backend }) => {
    await page.goto('/overview')
    await expect(page.getByText('Tokens Today')).toBeVisible()
    await expect(page.getByRole('link', { name: 'Conversations Today' })).toContainText(/[1-9]/)
    expect(['cron.list', 'channels.status'].flatMap((name) => backend.faults.requests(name))).toEqual([])
  })
})
