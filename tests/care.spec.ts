import type { Page } from '@playwright/test'
import { careCampaignPath, inboxPath } from '../app/renderer/foundation/routes'
import { care } from '../backend/areas/care'
import { expectAccessible } from './accessibility'
import { expect, test } from './app'

const UPDATE = 'PUT /v1/customer-care/campaigns/:id'
const step = (page: Page, number: number) => page.getByRole('group', { name: `Message timeline ${number}` })

test('creates a care sequence, enables it and attaches it to a conversation', async ({ page, backend }) => {
  await page.goto('/customers/care-campaigns')
  await page.getByRole('button', { name: 'Create sequence' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Create sequence' }).click()
  await expect(dialog.getByText('Please enter a sequence name')).toBeVisible()
  await dialog.getByLabel('Sequence name').fill('Price follow-up')
  await expectAccessible(page)
  await page.keyboard.press('Enter')

  await expect(page.getByRole('heading', { name: 'Price follow-up' })).toBeVisible()
  await page.getByRole('button', { name: 'Add first message' }).click()
  await page.getByRole('button', { name: 'Add message' }).first().click()
  const save = page.getByRole('button', { name: 'Save changes' }).first()
  await step(page, 2).getByRole('spinbutton').fill('1')
  // Enter in a field doesn't submit the form.
  await page.keyboard.press('Enter')
  await expect(step(page, 1).getByText('Please enter content for message #1')).toBeHidden()
  await save.click()
  await expect(page.getByText('Please review sequence details before saving')).toBeVisible()
  await expect(step(page, 1).getByText('Please enter content for message #1')).toBeVisible()
  await expect(step(page, 2).getByText('Timing for message 2 must be after message 1')).toBeVisible()
  expect(backend.faults.requests(UPDATE)).toHaveLength(0)

  await step(page, 1).getByRole('textbox').fill('Hello')
  await step(page, 1).getByRole('button', { name: '@name' }).click()
  await expect(step(page, 1).getByRole('textbox')).toHaveValue('Hello @name')
  await step(page, 2).getByRole('button', { name: 'AI generated' }).click()
  await step(page, 2).getByRole('textbox').fill('Ask about the price')
  await step(page, 2).getByRole('combobox').click()
  await page.getByRole('option', { name: 'Days' }).click()
  await page.getByRole('switch', { name: 'Toggle sequence status' }).click()
  await expectAccessible(page)
  await save.click()
  await expect(page.getByText('Đã cập nhật kịch bản')).toBeVisible()
  expect(backend.faults.requests(UPDATE)[0]?.params).toMatchObject({
    isEnabled: true,
    steps: [
      { stepIndex: 0, delaySeconds: 14_400, messageType: 'static', content: 'Hello @name' },
      { stepIndex: 1, delaySeconds: 86_400, messageType: 'agent_prompt', content: 'Ask about the price' },
    ],
  })

  await page.goto(inboxPath('talk-wedding'))
  await page.getByRole('button', { name: 'Attach campaign' }).click()
  await dialog.getByRole('button', { name: /^Price follow-up/ }).click()
  await dialog.getByRole('button', { name: 'Apply campaign' }).click()
  await expect(page.getByText('Progress: step 1/2')).toBeVisible()
})

test('asks before unsaved messages are lost, but not when the sequence is deleted', async ({ page }) => {
  await page.goto(careCampaignPath('care-quote'))
  await step(page, 3).getByRole('button', { name: 'Delete this message' }).click()
  await page.getByRole('link', { name: 'Cancel / Back' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: /stay|keep/i }).click()
  await expect(step(page, 2)).toBeVisible()
  await page.getByRole('button', { name: 'Delete this sequence' }).click()
  await dialog.getByRole('button', { name: 'Delete sequence' }).click()
  await expect(page).toHaveURL(/care-campaigns$/)
  await expect(page.getByText('Đã xóa kịch bản')).toBeVisible()
  await expect(page.getByRole('link', { name: 'Nhắc lại báo giá' })).toHaveCount(0)
})

test('enables and opens sequences in the list', async ({ page, backend }) => {
  await page.goto('/customers/care-campaigns')
  const row = page.getByRole('row', { name: /Sinh nhật/ })
  backend.faults.fail(UPDATE, undefined, { times: 1 })
  await row.getByRole('switch').click()
  await expect(page.getByText('Không thể cập nhật kịch bản')).toBeVisible()
  await expect(row.getByRole('switch')).not.toBeChecked()
  // A colleague's change since the list was loaded must not be overwritten.
  const campaign = backend.stateOf(care).campaigns.find(({ id }) => id === 'care-birthday')
  Object.assign(campaign ?? {}, { name: 'Sinh nhật khách quen' })
  await row.getByRole('switch').click()
  await expect(row.getByText('Active', { exact: true })).toBeVisible()
  await expect(row.getByRole('link', { name: 'Sinh nhật khách quen' })).toBeVisible()
  await expectAccessible(page)
  await row.getByText('0 messages').click()
  await expect(page.getByText('No messages in this sequence')).toBeVisible()
  await page.goto(careCampaignPath('nothing'))
  await expect(page.getByText('Sequence not found')).toBeVisible()
})
