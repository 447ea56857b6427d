import { setTimeout as wait } from 'node:timers/promises'
import type { Page } from '@playwright/test'
import { inboxPath } from '../app/renderer/foundation/routes'
import { apiKeys } from '../backend/areas/api-keys'
import { cron } from '../backend/areas/cron'
import { heartbeats } from '../backend/areas/heartbeat'
import { customerWrites, inbox } from '../backend/areas/inbox'
import type { LocalBackend } from '../backend/server'
import { expect, test } from './app'

const MINUTE = 60_000
/** In minutes. */
const DAY = 24 * 60
const after = (minutes: number) => new Date(Date.now() + minutes * MINUTE).toISOString()
const minutesFromNow = (time: string | null | undefined) => (Date.parse(time ?? '') - Date.now()) / MINUTE

/** Places that compare a time with the server's. Each page is loaded anew, so it doesn't know the server's time yet. */
const CHECKS: Record<string, (page: Page, backend: LocalBackend) => Promise<void>> = {
  "a task that is due in five minutes isn't overdue": async (page, backend) => {
    for (const { job } of backend.stateOf(cron).jobs) if (job.state) job.state.nextRunAtMs = Date.now() + 5 * MINUTE
    await page.goto('/cron')
    await expect(page.getByRole('row', { name: 'Sunday letter to the club' })).toBeVisible()
    await expect(page.getByText(/past (its|their) scheduled run time/)).toBeHidden()
  },
  'suggests a single run in ten minutes': async (page) => {
    // Users can't click two buttons before the first response arrives.
    const firstResponse = page.waitForResponse('**/v1/**')
    await page.goto('/cron')
    await firstResponse
    await page.getByRole('button', { name: 'New Scheduled Task' }).click()
    await page.getByRole('dialog').getByRole('button', { name: 'Run once' }).click()
    const time = await page.getByLabel('Run at').evaluate((field: HTMLInputElement) => new Date(field.value).toJSON())
    const minutes = minutesFromNow(time)
    expect(Math.abs(minutes - 10)).toBeLessThan(1.5)
  },
  'suggests a single run of a stored task in ten minutes': async (page) => {
    await page.goto('/cron/job-sunday-letter')
    // Clicks before any response contains the server's time.
    await page.getByRole('button', { name: 'Run once' }).click()
    const field = page.getByLabel('Run at')
    const minutes = async () =>
      minutesFromNow(await field.evaluate((input: HTMLInputElement) => new Date(input.value).toJSON()))
    await expect.poll(async () => Math.abs((await minutes()) - 10)).toBeLessThan(1.5)
    await page.getByRole('button', { name: 'Fixed schedule' }).click()
    await expect(page.getByRole('button', { name: 'Save' })).toBeDisabled()
  },
  'a new message of a customer is from "just now"': async (page, backend) => {
    await page.goto(inboxPath('talk-wedding'))
    const call = { state: backend.stateOf(inbox), send: backend.send.bind(backend) }
    customerWrites(call, 'talk-sour-coffee', 'Hello?')
    const row = page.getByRole('region', { name: 'Conversations' }).getByRole('button', { name: /^Chị Mai/ })
    await expect(row).toContainText('Hello?')
    await expect(row.getByText('just now', { exact: true })).toBeVisible()
  },
  "an API key expires by the server's time": async (page, backend) => {
    const [first, second] = backend.stateOf(apiKeys).keys
    Object.assign(first ?? {}, { name: 'Ends soon', expires_at: after(5) })
    Object.assign(second ?? {}, { name: 'Has ended', expires_at: after(-5) })
    await page.goto('/api-keys')
    await expect(page.getByRole('row', { name: /Ends soon/ })).toContainText('Active')
    await expect(page.getByRole('row', { name: /Has ended/ })).toContainText('Expired')
    await expect(page.getByRole('row', { name: /Has ended/ })).toContainText('5m ago')
  },
  'counts down to the next heartbeat': async (page, backend) => {
    const { config } = backend.stateOf(heartbeats).byAgent['agent-operations'] ?? {}
    if (config) config.nextRunAt = after(25)
    await page.goto('/agents/agent-operations')
    await expect(page.getByRole('region', { name: 'Heartbeat' })).toContainText(/Next: 24:\d\d/)
  },
  'the overview was updated just now': async (page) => {
    await page.goto('/overview')
    const updated = page.getByText(/^Updated \d/)
    const minutesAgo = async () => {
      const time = (await updated.innerText()).replace('Updated ', '')
      const minutes = minutesFromNow(
        await page.evaluate((at) => new Date(`${new Date().toDateString()} ${at}`).toJSON(), time),
      )
      // Around midnight, the page's date may differ from the server's.
      return Math.abs(minutes - Math.round(minutes / DAY) * DAY)
    }
    await expect.poll(minutesAgo).toBeLessThan(1)
  },
  "today's usage includes the last minutes": async (page, backend) => {
    await page.goto('/usage')
    const minutesLeft = () => {
      const { url = '' } = backend.faults.requests('GET /v1/usage/timeseries').at(-1) ?? {}
      return Math.abs(minutesFromNow(new URL(url, backend.url).searchParams.get('to')))
    }
    await expect.poll(minutesLeft).toBeLessThan(1)
  },
}

for (const [name, minutes] of Object.entries({ fast: 10, slow: -10 }))
  test.describe(`with a clock that is ten minutes ${name}`, () => {
    test.beforeEach(({ page }) => page.clock.install({ time: Date.now() + minutes * MINUTE }))
    test.beforeEach(({ page }) =>
      page.addInitScript(() => localStorage.setItem('tavelmir.agentDetail.advancedOpen', '1')),
    )
    // The gateway's responses contain no time. Here they arrive before the first HTTP response.
    test.beforeEach(({ page }) =>
      page.route('**/v1/**', async (route) => {
        await wait(1000)
        await route.continue().catch(() => {})
      }),
    )
    for (const [title, check] of Object.entries(CHECKS)) test(title, ({ page, backend }) => check(page, backend))
  })
