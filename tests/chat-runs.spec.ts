import { chat } from '../backend/areas/chat'
import { expectAccessible } from './accessibility'
import { recordAnnouncements } from './announcements'
import { expect, test } from './app'
import { CARE, OPERATIONS, openConversation, sendMessage, timeline } from './conversation'
import { signIn } from './sign-in'

test.beforeEach(({ backend }) => {
  backend.stateOf(chat).pace = 0.2
})

test('continues an answer after a disconnection', async ({ page, backend }) => {
  backend.stateOf(chat).pace = 1
  await page.goto(CARE)
  await sendMessage(page, 'go on forever')
  await expect(page.getByText('3 cups', { exact: true })).toBeVisible()
  backend.dropSockets()
  await expect(page.getByText('…', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Stop generation' }).click()
  await expect(page.getByText('Ready')).toBeVisible()
  // The history fills the gap, and doesn't duplicate the user's message.
  await expect(page.getByText('…', { exact: true })).toHaveCount(0)
  for (const text of ['3 cups', 'go on forever']) await expect(page.getByText(text, { exact: true })).toHaveCount(1)
})

test('reports an answer that was interrupted by a restart of the backend', async ({ page, backend }) => {
  await page.goto(CARE)
  await sendMessage(page, 'go on forever')
  await expect(page.getByText('3 cups', { exact: true })).toBeVisible()
  await backend.stop()
  for (const conversation of backend.stateOf(chat).conversations.values()) conversation.run = null
  await backend.listen()
  await expect(page.getByText('The AI assistant was interrupted before it could answer.')).toBeVisible({
    timeout: 15_000,
  })
  await expect(page.getByText('Ready')).toBeVisible()
})

test('an answer continues while another screen is open, and is complete in the end', async ({ page, backend }) => {
  const cups = (count: number) => page.getByText(`${count} cups`, { exact: true })
  backend.stateOf(chat).pace = 1
  const openOther = () => page.getByRole('button', { name: /^Running the twelve shops/ }).click()
  await page.goto(CARE)
  await sendMessage(page, 'go on forever')
  await expect(cups(3)).toBeVisible()
  await openOther()
  await expect(page.getByText('Ready')).toBeVisible()
  await expect(cups(3)).toHaveCount(0)
  await page.goBack()
  await expect(cups(3)).toHaveCount(1)
  await expect(page.getByText('…', { exact: true })).toHaveCount(1)

  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(cups(3)).toHaveCount(0)
  await page.goBack()
  await expect(cups(3)).toHaveCount(1)
  await expect(page.getByText('…', { exact: true })).toHaveCount(2)

  await openOther()
  await expect(page.getByText('Ready')).toBeVisible()
  for (const { run } of backend.stateOf(chat).conversations.values()) run?.stop()
  await page.goBack()
  await expect(page.getByText('Ready')).toBeVisible()
  await expect(page.getByText('…', { exact: true })).toHaveCount(0)
  await expect(cups(3)).toHaveCount(1)
  await expect(page.getByText('go on forever', { exact: true })).toHaveCount(1)
})

test('keeps the partial text of a failed answer, and shows the error', async ({ page, backend }) => {
  await page.goto(CARE)
  await sendMessage(page, 'go on forever')
  await expect(page.getByText('3 cups', { exact: true })).toBeVisible()
  const run = [...backend.stateOf(chat).conversations.values()].find((conversation) => conversation.run)?.run
  run?.fail('overloaded')
  const notice = 'The service is busy right now.'
  await expect(timeline(page).getByText(notice)).toBeVisible()
  await expect(page.getByRole('status').getByText('The answer failed')).toBeAttached()
  await sendMessage(page, 'explain why')
  await expect(page.getByText('Because of the road works')).toBeVisible()
  await expect(page.getByText('Ready')).toBeVisible()
  const texts = await timeline(page).innerText()
  const positions = ['3 cups', notice, 'explain why', 'Because of'].map((text) => texts.indexOf(text))
  expect(positions).toEqual(positions.toSorted((a, b) => a - b))
  expect(positions[0]).toBeGreaterThan(0)
})

test('announces how each answer ended, even a very short one', async ({ page, backend }) => {
  const { readAnnouncements, expectAnnounced } = await recordAnnouncements(page)
  const ends = async () => (await readAnnouncements()).filter((text) => text.startsWith('The answer '))
  backend.stateOf(chat).pace = 0.05
  await page.goto(CARE)
  for (const count of [1, 2]) {
    await sendMessage(page, 'go crash')
    await expect.poll(ends).toEqual(Array(count).fill('The answer failed'))
  }
  backend.stateOf(chat).pace = 1
  await sendMessage(page, 'go on forever')
  await page.getByRole('button', { name: 'Stop generation' }).click()
  await expectAnnounced('The answer has ended')
})

test('answers messages that are sent in quick succession one after the other', async ({ page, backend }) => {
  // On a slow connection all messages are sent before the first run begins, and the last run ends before its status
  // arrives.
  for (const method of ['chat.send', 'chat.session.status']) backend.faults.delay(method, 1500)
  await page.setViewportSize({ width: 1360, height: 2400 })
  await page.goto(CARE)
  for (const message of ['explain why', 'check the stock', 'go crash']) await sendMessage(page, message)
  await expect(page.getByText('The service is busy right now.')).toBeVisible({ timeout: 30_000 })
  await expect(page.getByText('Ready')).toBeVisible()
  for (const text of [
    'explain why',
    'Because of the road works',
    'check the stock',
    'Everything is in stock',
    'go crash',
  ])
    await expect(page.getByText(text)).toHaveCount(1)
})

test('shows the same conversation to two users', async ({ page, backend, browser }) => {
  const other = await browser.newPage({ baseURL: backend.url })
  await signIn(other, backend, 'admin')
  await Promise.all([page.goto(CARE), other.goto(CARE)])
  await expect(other.getByText('Both are sent.')).toBeVisible()
  await sendMessage(page, 'check the stock')
  for (const tab of [page, other]) {
    await expect(tab.getByText('Everything is in stock but one thing')).toHaveCount(1)
    await expect(tab.getByText('Ready')).toBeVisible()
    await expect(tab.getByText('check the stock', { exact: true })).toHaveCount(1)
    await expect(tab.getByText('Query Stock')).toHaveCount(1)
  }
  await other.close()
})

test('a task waits for an approval, and then continues', async ({ page, backend }) => {
  await page.goto(OPERATIONS)
  await sendMessage(page, 'plan the opening')
  const card = page.getByRole('region', { name: 'Execution task' }).last()
  await expect(card.getByText('Progress: Awaiting approval')).toBeVisible({ timeout: 15_000 })

  backend.faults.fail('execution.tasks.get', { message: 'The disk is full' }, { times: 1 })
  await card.getByRole('button', { name: 'View details' }).click()
  const dialog = page.getByRole('dialog', { name: 'Execution task details' })
  await dialog.getByRole('button', { name: 'Retry' }).click()
  await expect(dialog.getByText('Pay 6.1 million VNĐ to two suppliers').first()).toBeVisible()
  await expect(dialog.getByRole('button', { name: 'Resume task' })).toHaveCount(0)
  await expect(dialog.getByText('Task blocked')).toBeVisible()
  await expectAccessible(page)

  backend.faults.fail('execution.tasks.approve', { message: 'The action has changed' }, { times: 1 })
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect(page.getByText('Failed to update execution task')).toBeVisible()
  await dialog.getByRole('button', { name: 'Approve' }).click()
  await expect(page.getByText('Execution task updated')).toBeVisible()
  await expect(dialog.getByText('100%')).toBeVisible({ timeout: 15_000 })
  await expect(dialog.getByRole('button', { name: 'Cancel task' })).toHaveCount(0)
  await page.keyboard.press('Escape')
  await expect(page.getByText('The opening is planned')).toBeVisible()
})

test('denying an approval cancels the task', async ({ page, backend }) => {
  const [approval] = backend.stateOf(chat).tasks.get('task-move')?.detail.approvals ?? []
  if (approval) approval.reason = 'Run re-index 1.5 \u202E; rm -rf /srv'
  await openConversation(page, backend, [{ content: 'A bigger job.', execution_task_refs: [{ task_id: 'task-move' }] }])
  const card = page.getByRole('region', { name: 'Execution task' })
  // Invisible characters must not disguise the command.
  await expect(card.getByText('Run re-index 1.5 U+202E; rm -rf /srv')).toBeVisible()
  await expect(card.getByRole('img', { name: 'Direction mark U+202E' })).toBeVisible()
  await expectAccessible(page)

  const error = { code: 'FAILED_PRECONDITION', message: 'The action has changed' }
  backend.faults.fail('execution.tasks.deny', error, { times: 1 })
  await card.getByRole('button', { name: 'Deny' }).click()
  await expect(page.getByText('The action has changed')).toBeVisible()
  await card.getByRole('button', { name: 'Deny' }).click()
  await expect(card.getByText('Cancelled')).toBeVisible()
  await expect(card.getByRole('button')).toHaveText(['View details'])
  expect(backend.faults.requests('execution.tasks.deny')[1]?.params).toEqual({
    taskId: 'task-move',
    approvalId: approval?.approvalId,
    expectedActionDigest: approval?.actionDigest,
  })
  await card.getByRole('button', { name: 'View details' }).click()
  const dialog = page.getByRole('dialog', { name: 'Execution task details' })
  await expect(dialog.getByText('The approval was denied')).toBeVisible()
  for (const name of ['Approve', 'Deny', 'Cancel task', 'Resume task'])
    await expect(dialog.getByRole('button', { name })).toHaveCount(0)
})

test('resumes a task whose step was stopped, and cancels it', async ({ page, backend }) => {
  const state = backend.stateOf(chat)
  // Slows down the steps, so that one can be stopped.
  state.pace = 2
  await page.goto(OPERATIONS)
  await sendMessage(page, 'plan the opening')
  const card = page.getByRole('region', { name: 'Execution task' }).last()
  await expect(card.getByText('In progress').first()).toBeVisible()
  await page.getByRole('button', { name: 'Stop generation' }).click()
  await expect(card.getByText('Stale')).toBeVisible()

  await card.getByRole('button', { name: 'View details' }).click()
  const dialog = page.getByRole('dialog', { name: 'Execution task details' })
  await dialog.getByRole('button', { name: 'Resume task' }).click()
  await expect(dialog.getByText('Task resumed')).toBeVisible()
  await expect(dialog.getByRole('button', { name: 'Resume task' })).toHaveCount(0)

  await dialog.getByRole('button', { name: 'Cancel task' }).click()
  await expect(dialog.getByText('Cancelled by the user')).toBeVisible()
  await expect(dialog.getByRole('button', { name: 'Cancel task' })).toHaveCount(0)
  await page.keyboard.press('Escape')
  await expect(card.getByText('Cancelled')).toBeVisible()
  await expect(page.getByText('Ready')).toBeVisible()
  expect([...state.tasks.values()].at(-1)?.detail.task.status).toBe('cancelled')
})
