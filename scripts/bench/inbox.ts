import { inboxPath } from '@/foundation/routes'
import type { Bench, Measurement } from '../bench'
import { CONVERSATIONS, LONG_CONVERSATION, MESSAGES, openBusyInbox } from '../busy-inbox'

/** How soon a conversation shows, and what one with all its messages loaded costs the page. */
export async function measure(bench: Bench): Promise<Measurement[]> {
  const { page, longestTask, receive } = await openBusyInbox(bench)
  const rows = page.getByRole('region', { name: 'Conversations' }).getByRole('listitem').getByRole('button')
  await rows.first().waitFor()

  // From the answer with the messages to the next picture that shows them.
  const waits: number[] = []
  for (const index of [1, 2, 3, 5, 7, 8]) {
    const wait = await rows.nth(index).evaluate(async (row) => {
      performance.clearResourceTimings()
      ;(row as HTMLElement).click()
      for (;;) {
        await new Promise((done) => requestAnimationFrame(done))
        const answers = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
        const answer = answers.find(({ name }) => name.includes('/messages?'))
        if (answer && document.querySelector('[data-message-side]')) return performance.now() - answer.responseEnd
      }
    })
    waits.push(wait)
  }

  await page.goto(inboxPath(LONG_CONVERSATION))
  const messages = page.getByRole('region', { name: 'Messages' })
  await messages.locator('[data-message-side]').first().waitFor()
  await messages.evaluate(async (scroller) => {
    while (!scroller.textContent?.includes('Message 0.')) {
      scroller.scrollTop = 0
      await new Promise((done) => setTimeout(done, 30))
    }
  })

  const scrolling = await longestTask(async () => {
    await messages.hover()
    for (let turn = 0; turn < 30; turn += 1) await page.mouse.wheel(0, 700)
  })
  const field = page.getByRole('textbox', { name: 'Reply to customer' })
  const typing = await longestTask(() => field.pressSequentially('Dạ em chào chị, em gửi ngay ạ.'))
  const receiving = await longestTask(async () => {
    for (let count = 0; count < 5; count += 1) {
      receive(`One more ${count}`)
      await page.waitForTimeout(300)
    }
  })
  await page.close()

  const median = waits.sort((a, b) => a - b)[Math.floor(waits.length / 2)] ?? 0
  return [
    { name: `A conversation of ${CONVERSATIONS} shows after its answer`, value: median, unit: 'ms', limit: 100 },
    { name: `Longest task while scrolling ${MESSAGES} messages`, value: scrolling, unit: 'ms', limit: 50 },
    { name: 'Longest task while typing beside them', value: typing, unit: 'ms', limit: 50 },
    { name: 'Longest task while receiving more', value: receiving, unit: 'ms', limit: 50 },
  ]
}
