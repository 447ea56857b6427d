import { expectAccessible } from './accessibility'
import { expect, test } from './app'

const CALLS = ['health', 'status', 'quota.usage', 'cron.list', 'channels.status', 'GET /v1/traces']

test('tells what needs attention, and never that all is well while nothing answers', async ({ page, backend }) => {
  await page.goto('/overview')
  await expect(page.getByRole('heading', { name: 'Attention center' })).toBeVisible()
  await expect(page.getByText('Users nearing usage limit')).toBeVisible()
  await expect(page.getByText('System Operational')).toBeVisible()
  await expectAccessible(page)

  for (const call of CALLS) backend.steering.fail(call)
  await page.reload()
  await expect(page.getByText('Not everything could be loaded.')).toBeVisible({ timeout: 15_000 })
  await expect(page.getByText('All systems are stable')).toHaveCount(0)
  await expect(page.getByText('System Operational')).toHaveCount(0)
  backend.steering.clear()
  // What the sidebar counts holds up nothing here.
  const release = backend.steering.hold('GET /v1/customer-inbox/conversations')
  const refresh = page.getByRole('button', { name: 'Refresh' })
  await refresh.click()
  await expect(page.getByText('System Operational')).toBeVisible()
  await expect(refresh).toBeEnabled()
  await release()

  const answer = backend.steering.hold('health')
  await page.reload()
  await expect(page.getByText('Checking the system…')).toBeVisible()
  await answer()
  await expect(page.getByText('System Operational')).toBeVisible()
})

test('a failed channel is told of though nobody answers how the channels are called', async ({ page, backend }) => {
  backend.steering.answer('channels.status', { channels: { 'channel-lotus-club': { state: 'failed', enabled: true } } })
  backend.steering.fail('channels.list')
  await page.goto('/overview')
  await expect(page.getByText('Channels need attention')).toBeVisible()
  backend.steering.hold('channels.list')
  const refresh = page.getByRole('button', { name: 'Refresh' })
  await refresh.click()
  await expect(refresh).toBeDisabled()
  await expect(refresh).toBeEnabled()
})

test("today's costs are the same here, in the wallet and in the usage", async ({ page }) => {
  await page.goto('/overview')
  const card = page.getByRole('link', { name: 'AI Cost Today' })
  await expect(card).toContainText(/[1-9][\d.]* VNĐ/)
  const [amount = ''] = /[\d.]+(?= VNĐ)/.exec(await card.innerText()) ?? []
  await page.goto('/wallet')
  await expect(page.getByRole('main')).toContainText(`Spent today${amount} VNĐ`)
  await page.goto('/usage')
  await expect(page.getByRole('main')).toContainText(`Cost₫${amount.replaceAll('.', ',')}`)
})

test.describe('for somebody who runs nothing', () => {
  test.use({ signedInAs: 'viewer' })

  test('asks only for what they may see', async ({ page, backend }) => {
    await page.goto('/overview')
    await expect(page.getByText('Tokens Today')).toBeVisible()
    await expect(page.getByRole('link', { name: 'Conversations Today' })).toContainText(/[1-9]/)
    expect(['cron.list', 'channels.status'].flatMap((name) => backend.steering.calls(name))).toEqual([])
  })
})
