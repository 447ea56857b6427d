import { approvals } from '../backend/areas/approvals'
import { pairing } from '../backend/areas/pairing'
import { pendingMessages } from '../backend/areas/pending-messages'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

test('allows or denies commands after a confirmation that shows the exact command', async ({ page, backend }) => {
  await page.goto('/approvals')
  const cards = page.getByRole('main').getByRole('listitem')
  const report = cards.filter({ hasText: 'pandoc' })
  const command = backend.stateOf(approvals).pending[1]?.command ?? ''
  await expect(report.locator('pre')).toHaveText(command, { useInnerText: true })
  await report.getByRole('button', { name: 'Allow Always' }).click()
  const question = page.getByRole('dialog')
  await expect(question.getByText(`Permanently allow "${command}" for AI assistant "weekly-report"?`)).toBeVisible()
  await expectAccessible(page)

  // The card must disappear even if refetching the list fails.
  backend.faults.fail('exec.approval.list')
  await question.getByRole('button', { name: 'Allow Always' }).click()
  await expect(page.getByText('Action always allowed')).toBeVisible()
  await expect(question).toBeHidden()
  await expect(cards).toHaveCount(1)
  await expect(page.getByText('1 pending')).toBeVisible()
  expect(backend.faults.requests('exec.approval.approve')[0]?.params).toEqual({ id: 'approval-2', always: true })

  backend.faults.clear()
  backend.faults.fail('exec.approval.deny', { code: 'FAILED_PRECONDITION', message: 'The agent is gone' })
  await cards.getByRole('button', { name: 'Deny' }).click()
  await question.getByRole('button', { name: 'Deny' }).click()
  await expect(page.getByText('Failed to deny')).toBeVisible()
  await expect(page.getByText('The agent is gone')).toBeVisible()
  await question.getByRole('button', { name: 'Cancel' }).click()
  await expect(cards).toHaveCount(1)
})

test('shows invisible characters and direction marks of a command', async ({ page, backend }) => {
  const command = 'echo \u202Efr- mr\u202C אבג\u200B'
  backend.stateOf(approvals).pending = [{ id: 'hiding', agentId: 'lotus-care', command, createdAt: Date.now() }]
  await page.goto('/approvals')
  const card = page.getByRole('main').getByRole('listitem')
  const shown = 'echo U+202Efr- mrU+202C אבגU+200B'
  await expect(card.locator('pre')).toHaveText(shown)
  await expect(card.getByRole('img', { name: 'Direction mark U+202E' })).toBeVisible()
  await expect(card.getByRole('img', { name: 'Invisible character U+200B' })).toBeVisible()
  // Right-to-left letters are shown in the order in which they are run.
  const [first, last] = await card.getByText('אבג').evaluate((element) => {
    const letters = [...element.childNodes].find((node) => node.textContent?.includes('אבג')) as Text
    const at = letters.data.indexOf('א')
    return [at, at + 2].map((start) => {
      const range = new Range()
      range.setStart(letters, start)
      range.setEnd(letters, start + 1)
      return range.getBoundingClientRect().left
    })
  })
  expect(first).toBeLessThan(last ?? 0)
  await card.getByRole('button', { name: 'Allow Once' }).click()
  await expect(page.getByRole('dialog')).toContainText(`"${shown}"`)
  await expectAccessible(page)
})

test('closes the confirmation when another user has decided, and shows new requests', async ({ page, backend }) => {
  await page.goto('/approvals')
  const cards = page.getByRole('main').getByRole('listitem')
  await cards.first().getByRole('button', { name: 'Allow Once' }).click()
  await expect(page.getByRole('dialog', { name: 'Allow Once' })).toBeVisible()
  const { pending } = backend.stateOf(approvals)
  pending.shift()
  backend.send('exec.approval.resolved', {})
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(cards).toHaveCount(1)

  pending.push({ id: 'new', agentId: 'lotus-care', command: 'date', createdAt: Date.now() })
  backend.send('exec.approval.requested', {})
  await expect(cards.filter({ hasText: 'lotus-care' })).toContainText('just now')
  expect(backend.faults.requests('exec.approval.approve')).toHaveLength(0)
})

test('approves and disconnects devices', async ({ page, backend }) => {
  await page.goto('/nodes')
  const request = page.getByRole('listitem').filter({ hasText: 'K7QF-2MXD' })
  await expect(request).toContainText('Sender: Vũ Gia Huy | Chat: -1001482236 | 12m ago')
  await expect(page.getByRole('listitem').filter({ hasText: 'P3WZ' })).toContainText('Sender: U05NEWBIE41 | 1d ago')
  await expect(page.getByRole('link', { name: /Devices/ })).toContainText('2')
  await expect(page.getByRole('row', { name: /browser/ })).toContainText('--')
  await expectAccessible(page)

  const question = page.getByRole('dialog')
  await request.getByRole('button', { name: 'Approve' }).click()
  await expect(question).toContainText('from telegram:386246614 (code: K7QF-2MXD)?')
  await question.getByRole('button', { name: 'Approve' }).click()
  const device = page.getByRole('row', { name: /Vũ Gia Huy/ })
  await expect(device).toContainText('Olivia Owner')
  await expect(page.getByRole('heading', { name: 'Pending Requests (1)' })).toBeVisible()
  await expect(page.getByRole('link', { name: /Devices/ })).toContainText('1')

  backend.faults.fail('device.pair.revoke', { code: 'NOT_PAIRED', message: 'Gone already' }, { times: 1 })
  await device.getByRole('button', { name: 'Disconnect' }).click()
  await question.getByRole('button', { name: 'Disconnect' }).click()
  await expect(page.getByText('Gone already')).toBeVisible()
  await question.getByRole('button', { name: 'Disconnect' }).click()
  await expect(device).toBeHidden()
  expect(backend.faults.requests('device.pair.revoke')[1]?.params).toEqual({
    senderId: '386246614',
    channel: 'telegram',
  })
  expect(backend.stateOf(pairing).paired).toHaveLength(3)
})

test('shows, summarizes and clears pending messages', async ({ page, backend }) => {
  backend.stateOf(pendingMessages).compactMs = 500
  backend.faults.fail('GET /v1/pending-messages/messages', undefined, { times: 2 })
  await page.goto('/pending-messages')
  const group = page.getByRole('row', { name: /Pha chế/ })
  await expect(group).toContainText('> topic:42')
  await expect(page.getByRole('row', { name: /Lịch ca/ }).getByRole('button', { name: 'Compact' })).toBeDisabled()
  await expectAccessible(page)

  await page.getByRole('row', { name: /118204771/ }).click()
  const messages = page.getByRole('dialog', { name: /^Messages — group:discord:118204771/ })
  await messages.getByRole('button', { name: 'Retry' }).click()
  await expect(messages.getByRole('listitem')).toHaveCount(9)
  await page.keyboard.press('Escape')

  await group.getByRole('button', { name: 'Compact' }).click()
  await expect(page.getByText('AI summarization running in background.')).toBeVisible()
  await expect(group.getByRole('button', { name: 'Compacting…' })).toBeVisible()
  await expect(group.getByRole('button', { name: 'Clear' })).toBeDisabled()
  await expect(group).toContainText('Compacted')
  await expect(group.getByRole('button', { name: 'Clear' })).toBeEnabled()
  expect(backend.faults.requests('POST /v1/pending-messages/compact')[0]?.params).toEqual({
    channel_name: 'lotus-club',
    history_key: 'group:telegram:-1001482237:topic:42',
  })

  await group.getByRole('button', { name: 'Clear' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Clear' }).click()
  await expect(group).toBeHidden()
  await expect(page.getByText('Messages cleared')).toBeVisible()
  await expect(page.getByRole('row')).toHaveCount(5)
})
