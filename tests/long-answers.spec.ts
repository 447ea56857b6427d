import { longAnswer } from '../scripts/bench-page/answer'
import { expect, test } from './app'
import { openConversation, timeline } from './conversation'
import { longestTask } from './main-thread'

// The pictures of a recording would take longer than what is measured here.
test.use({ trace: 'off' })
// It measures close to the limit, where a collection of garbage or a busy machine adds some milliseconds.
test.describe.configure({ retries: 3 })

test('an answer as long as a book chapter opens without a task above 50 ms', async ({ page, backend }) => {
  // Everything has been loaded and used before.
  await openConversation(page, backend, [{ content: longAnswer(4_000) }])
  await expect(timeline(page).locator('.katex').first()).toBeVisible()
  await expect(timeline(page).locator('.hljs-keyword').first()).toBeVisible()
  await page.getByRole('button', { name: /^Recipe/ }).click()
  await expect(timeline(page).locator('.katex').first()).toBeVisible()

  const answer = { role: 'assistant', content: longAnswer(100_000), created_at: '2025-03-03T08:00:00Z' }
  backend.steering.answer('chat.history', { messages: [answer], hasMore: false })
  const open = async () => {
    await page.getByRole('button', { name: /^May I refund/ }).click()
    // Without locators, whose search among so many elements is a long task itself.
    await page.waitForFunction(
      () => document.querySelectorAll('.markdown:not([aria-busy=true]) > .md-group').length > 30,
    )
  }
  expect(await longestTask(page, open)).toBeLessThan(50)
})
