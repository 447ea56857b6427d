import type { Page } from '@playwright/test'
import { heartbeats } from '../backend/areas/heartbeat'
import { providers } from '../backend/areas/providers'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

const settings = (page: Page) => page.getByRole('dialog', { name: /^Heartbeat Configuration/ })
const openSettings = (page: Page) => page.getByRole('button', { name: /^Heartbeat: / }).click()
const checklist = (page: Page) => settings(page).getByRole('textbox', { name: 'Checklist (HEARTBEAT.md)' })
const save = (page: Page) => settings(page).getByRole('button', { name: 'Save' }).click()

test.beforeEach(({ page }) => page.addInitScript(() => localStorage.setItem('tavelmir.agentDetail.advancedOpen', '1')))

test.describe('heartbeat', () => {
  test('is set up, switched off and on', async ({ page, backend }) => {
    await page.goto('/agents/agent-care')
    const card = page.getByRole('region', { name: 'Heartbeat' })
    await card.getByRole('button', { name: 'Setup Heartbeat' }).click()
    const dialog = settings(page)
    const interval = dialog.getByLabel('Interval in minutes')
    await expect(interval).toHaveValue('30')
    await dialog.getByRole('switch', { name: 'Enabled' }).click()
    await interval.fill('')
    await interval.pressSequentially('3')
    await interval.blur()
    await expect(interval).toHaveValue('5')
    await interval.fill('')
    await interval.pressSequentially('30')

    await expect(dialog.getByLabel('Chat ID')).toBeDisabled()
    await dialog.getByLabel('Channel').click()
    await page.getByRole('option', { name: 'operations' }).click()
    await dialog.getByLabel('Chat ID').click()
    await expect(page.getByRole('option')).toHaveCount(4)
    await page.getByRole('option', { name: 'Store alerts (C07ALERTS)' }).click()
    await checklist(page).fill('- Answer what is open')
    await expectAccessible(page)

    await dialog.getByRole('combobox', { name: 'Timezone' }).click()
    await expect(page.getByRole('option', { name: 'Asia/Ho_Chi_Minh (UTC+7)' })).toBeInViewport()
    await dialog.getByRole('combobox', { name: 'Timezone' }).fill('Asia/Hanoy')
    await save(page)
    await expect(page.getByText('Invalid timezone')).toBeVisible()
    expect(backend.faults.requests('heartbeat.set')).toHaveLength(0)
    await dialog.getByRole('combobox', { name: 'Timezone' }).fill('Asia/Tokyo')
    await save(page)
    await expect(dialog).toBeHidden()
    expect(backend.faults.requests('heartbeat.set')[0]?.params).toEqual({
      agentId: 'agent-care',
      enabled: true,
      intervalSec: 1800,
      ackMaxChars: 300,
      maxRetries: 2,
      isolatedSession: false,
      lightContext: false,
      timezone: 'Asia/Tokyo',
      channel: 'operations',
      chatId: 'C07ALERTS',
    })
    expect(backend.stateOf(heartbeats).byAgent['agent-care']?.checklist).toBe('- Answer what is open')

    await expect(card).toContainText('Every 30m')
    await expect(card).toContainText('operations/C07ALERTS')
    await expect(card).toContainText(/Next: 29:\d\d/)
    const toggle = card.getByRole('switch', { name: 'Toggle heartbeat enabled' })
    await toggle.click()
    await expect(toggle).not.toBeChecked()
    await expect(page.getByRole('button', { name: 'Heartbeat: Off' })).toBeVisible()
  })

  test('rejects numbers that are too small and focuses their field', async ({ page, backend }) => {
    await page.goto('/agents/agent-operations')
    await openSettings(page)
    const dialog = settings(page)
    await dialog.getByLabel('Interval in minutes').fill('3')
    await page.keyboard.press('Enter')
    await expect(dialog.getByText('At least 5 minutes')).toBeVisible()
    await dialog.getByLabel('Interval in minutes').fill('30')
    await expect(dialog.getByText('At least 5 minutes')).toBeHidden()

    await dialog.getByText('Advanced Settings').click()
    await dialog.getByLabel('Max Retries').fill('-1')
    await dialog.getByText('Advanced Settings').click()
    await save(page)
    await expect(dialog.getByLabel('Max Retries')).toBeFocused()
    await expect(dialog.getByText('Enter 0 or more')).toBeVisible()
    expect(backend.faults.requests('heartbeat.set')).toHaveLength(0)
  })

  test('treats numbers that are missing in the record as 0', async ({ page, backend }) => {
    backend.faults.respond('heartbeat.get', { heartbeat: { intervalSec: 3600 } })
    await page.goto('/agents/agent-operations')
    await openSettings(page)
    await save(page)
    await expect(settings(page)).toBeHidden()
    expect(backend.faults.requests('heartbeat.set')[0]?.params).toMatchObject({
      enabled: false,
      ackMaxChars: 0,
      maxRetries: 0,
    })
  })

  test('never overwrites a checklist that could not be loaded', async ({ page, backend }) => {
    backend.faults.fail('heartbeat.checklist.get', { message: 'Checklist store is busy' })
    await page.goto('/agents/agent-operations')
    await openSettings(page)
    await expect(settings(page).getByRole('alert')).toContainText('Checklist store is busy')
    await expect(checklist(page)).toBeHidden()
    await save(page)
    await expect(settings(page)).toBeHidden()
    expect(backend.faults.requests('heartbeat.set')).toHaveLength(1)
    expect(backend.faults.requests('heartbeat.checklist.set')).toHaveLength(0)

    await openSettings(page)
    await settings(page).getByRole('alert').waitFor()
    backend.faults.clear()
    await settings(page).getByRole('button', { name: 'Retry' }).click()
    await expect(checklist(page)).toHaveValue(/^# Every half hour/)
  })

  test('keeps the entered values when saving fails', async ({ page, backend }) => {
    await page.goto('/agents/agent-operations')
    await openSettings(page)
    const interval = settings(page).getByLabel('Interval in minutes')
    const previous = await interval.inputValue()
    await interval.fill('77')
    await checklist(page).fill('- New')
    backend.faults.fail('heartbeat.set', { code: 'INVALID_REQUEST', message: 'Too many heartbeats' }, { times: 1 })
    await save(page)
    await expect(page.getByText('Too many heartbeats')).toBeVisible()
    backend.faults.fail('heartbeat.checklist.set', { message: 'Disk full' }, { times: 1 })
    await save(page)
    await expect(page.getByText("The settings are saved, but the checklist isn't")).toBeVisible()
    await expect(checklist(page)).toHaveValue('- New')
    // The settings were saved, so returning to the previous interval is a change again.
    await interval.fill(previous)
    await save(page)
    await expect(settings(page)).toBeHidden()
    const { config, checklist: stored } = backend.stateOf(heartbeats).byAgent['agent-operations'] ?? {}
    expect(stored).toBe('- New')
    expect(config?.intervalSec).toBe(Number(previous) * 60)
  })

  test('sends the chosen or stored provider even if the list of providers arrives late', async ({ page, backend }) => {
    let sendList = () => {}
    const list = new Promise<void>((resolve) => {
      sendList = resolve
    })
    backend.faults.respond('GET /v1/providers', () => list.then(() => backend.stateOf(providers)))
    await page.goto('/agents/agent-operations')
    await openSettings(page)
    const provider = settings(page).getByLabel('Provider', { exact: true })
    await provider.fill('openbridge')
    sendList()
    await expect(provider).toHaveRole('combobox')
    await expect(provider).toHaveText('openbridge')
    await save(page)
    await expect(settings(page)).toBeHidden()

    const release = backend.faults.hold('GET /v1/providers')
    await page.reload()
    await openSettings(page)
    await save(page)
    await release()
    await expect(settings(page)).toBeHidden()
    const sent = backend.faults.requests('heartbeat.set').map(({ params }) => params.providerName)
    expect(sent).toEqual(['openbridge', 'openbridge'])

    backend.faults.fail('GET /v1/providers')
    await page.reload()
    await openSettings(page)
    await save(page)
    await expect(page.getByText("Couldn't load the AI providers. Nothing was saved.")).toBeVisible()
    expect(backend.faults.requests('heartbeat.set')).toHaveLength(2)
  })

  test('refreshes after a run without changing unsaved edits', async ({ page, backend }) => {
    const { config } = backend.stateOf(heartbeats).byAgent['agent-operations'] ?? {}
    const runSoon = () => {
      if (config) config.nextRunAt = new Date(Date.now() + 3000).toISOString()
      return { heartbeat: config }
    }
    backend.faults.respond('heartbeat.get', runSoon, { times: 1 })
    await page.goto('/agents/agent-operations')
    await expect(page.getByRole('region', { name: 'Heartbeat' })).toContainText('Runs: 45')
    await openSettings(page)
    await settings(page).getByLabel('Active From').fill('04:00')
    await expect(page.getByText('Runs: 46')).toBeVisible({ timeout: 10_000 })
    await expect(settings(page).getByLabel('Active From')).toHaveValue('04:00')
    const fetches = backend.faults.requests('heartbeat.get').length
    // The next run is half an hour away: no requests until then.
    await page.waitForTimeout(5500)
    expect(backend.faults.requests('heartbeat.get')).toHaveLength(fetches)
  })

  test('a test run uses the stored settings and keeps unsaved edits', async ({ page, backend }) => {
    await page.goto('/agents/agent-operations')
    const card = page.getByRole('region', { name: 'Heartbeat' })
    await card.getByRole('button', { name: 'Logs' }).click()
    await expect(page.getByRole('dialog').getByText('1–20 of 45')).toBeVisible()
    await page.keyboard.press('Escape')

    await openSettings(page)
    await settings(page).getByLabel('Active From').fill('04:00')
    const testRun = settings(page).getByRole('button', { name: 'Test Run' })
    backend.faults.fail('heartbeat.test', { code: 'FAILED_PRECONDITION', message: 'No worker is free' }, { times: 1 })
    await testRun.click()
    await expect(page.getByText('No worker is free')).toBeVisible()
    await testRun.click()
    await expect(page.getByText('Test run triggered')).toBeVisible()
    await expect(page.getByText('Runs: 46')).toBeVisible()
    await expect(settings(page).getByLabel('Active From')).toHaveValue('04:00')
    expect(backend.faults.requests('heartbeat.set')).toHaveLength(0)

    await settings(page).getByRole('button', { name: 'Cancel' }).click()
    await card.getByRole('button', { name: 'Logs' }).click()
    await expect(page.getByRole('dialog').getByText('1–20 of 46')).toBeVisible()
  })

  test('keeps unsaved edits through a disconnection', async ({ page, backend }) => {
    await page.goto('/agents/agent-operations')
    await openSettings(page)
    await checklist(page).fill('- Half a thou')
    await settings(page).getByLabel('Active From').fill('04:00')
    await backend.stop()
    await expect(settings(page)).toBeHidden()
    await backend.listen()
    await expect(checklist(page)).toHaveValue('- Half a thou')
    await expect(settings(page).getByLabel('Active From')).toHaveValue('04:00')
  })

  test("offers nothing to save when the record couldn't be loaded", async ({ page, backend }) => {
    backend.faults.fail('heartbeat.get', { code: 'RESOURCE_EXHAUSTED', message: 'Ask again later' })
    await page.goto('/agents/agent-operations')
    const card = page.getByRole('region', { name: 'Heartbeat' })
    await expect(card.getByRole('alert')).toContainText('Ask again later')
    await expect(card.getByRole('button', { name: 'Setup Heartbeat' })).toBeHidden()
    await openSettings(page)
    await expect(settings(page).getByRole('alert')).toContainText('Ask again later')
    await expect(settings(page).getByRole('button', { name: 'Save' })).toBeHidden()
    backend.faults.clear()
    await settings(page).getByRole('button', { name: 'Retry' }).click()
    await expect(settings(page).getByLabel('Active From')).toHaveValue('05:30')
  })

  test('paginates its logs', async ({ page, backend }) => {
    await page.goto('/agents/agent-operations')
    await page.getByRole('region', { name: 'Heartbeat' }).getByRole('button', { name: 'Logs' }).click()
    const dialog = page.getByRole('dialog', { name: 'Heartbeat Logs' })
    const next = dialog.getByRole('button', { name: 'Next page' })
    await expect(dialog.getByText('1–20 of 45')).toBeVisible()
    await expect(dialog.getByRole('listitem').nth(1)).toContainText('640↓ 0↑')
    await expect(dialog.getByRole('button', { name: 'Previous page' })).toBeDisabled()
    await expectAccessible(page)

    await dialog.getByRole('listitem').last().scrollIntoViewIfNeeded()
    await next.click()
    await expect(dialog.getByText('21–40 of 45')).toBeVisible()
    await expect(dialog.getByRole('listitem').first()).toBeInViewport()
    backend.faults.fail('heartbeat.logs', { message: 'Logs are being moved' }, { times: 1 })
    await next.click()
    await expect(dialog.getByRole('alert')).toContainText('Logs are being moved')
    await expect(dialog.getByText('21–40 of 45')).toBeVisible()
    await dialog.getByRole('button', { name: 'Retry' }).click()
    await expect(dialog.getByText('41–45 of 45')).toBeVisible()
    await expect(dialog.getByRole('listitem')).toHaveCount(5)
    await expect(next).toBeDisabled()
  })
})
