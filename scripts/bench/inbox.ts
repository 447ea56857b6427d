import type { Page } from '@playwright/test'
import { inboxPath } from '../../app/renderer/foundation/routes'
import { customerWrites, inbox } from '../../backend/areas/inbox'
import { ordinaryConversation } from '../../backend/samples/inbox'
import type { Bench, Measurement } from '../bench'
import { measureLongTask } from '../long-task'

const CONVERSATIONS = 5000
const MESSAGES = 2000
const LONG_CONVERSATION = 'talk-regular'

/** Measures an inbox with thousands of conversations, and a conversation with thousands of loaded messages. */
export async function measure({ backend, openPage }: Bench): Promise<Measurement[]> {
  const state = backend.stateOf(inbox)
  for (let index = state.conversations.length; index < CONVERSATIONS; index += 1)
    state.conversations.push(ordinaryConversation(index))
  const long = state.conversations.find(({ id }) => id === LONG_CONVERSATION)
  if (!long) throw new Error(`The samples have no conversation "${LONG_CONVERSATION}"`)
  const end = Date.parse(long.messages.at(-1)?.created_at ?? '')
  long.messages = Array.from({ length: MESSAGES }, (_, index) => ({
    id: `long-${index}`,
    role: index % 2 ? 'assistant' : 'user',
    content: `Message ${index}. ${'Cà phê sữa đá ít đường. '.repeat(1 + (index % 4))}`,
    created_at: new Date(end - (MESSAGES - index) * 60_000).toISOString(),
  }))

  const list = await openPage('/customer-inbox')
  const choosing = await measureChoosing(list)
  await list.close()

  const page = await openPage(inboxPath(LONG_CONVERSATION))
  const messages = page.getByRole('region', { name: 'Messages' })
  await messages.locator('[data-message-side]').first().waitFor()
  await messages.evaluate(async (scroller) => {
    while (!scroller.textContent?.includes('Message 0.')) {
      scroller.scrollTop = 0
      await new Promise((done) => setTimeout(done, 30))
    }
  })
  const scroll = async () => {
    await messages.hover()
    for (let turn = 0; turn < 30; turn += 1) await page.mouse.wheel(0, 700)
  }
  const field = page.getByRole('textbox', { name: 'Reply to customer' })
  const call = { state, send: (event: string, payload: unknown) => backend.send(event, payload) }
  const receive = async () => {
    customerWrites(call, LONG_CONVERSATION, 'One more thing')
    await page.waitForTimeout(600)
  }
  return [
    choosing,
    await measureLongTask(page, `scrolling ${MESSAGES} messages of a customer`, scroll),
    await measureLongTask(page, 'typing a reply beside them', () => field.pressSequentially('Dạ em gửi ngay ạ.')),
    await measureLongTask(page, 'receiving one more', receive),
  ]
}

/** Measures the time from the response with the messages to the first frame that shows them. */
async function measureChoosing(page: Page): Promise<Measurement> {
  const rows = page.getByRole('region', { name: 'Conversations' }).getByRole('listitem').getByRole('button')
  await rows.first().waitFor()
  const times: number[] = []
  for (const index of [1, 2, 3, 5, 7, 8]) {
    const time = await rows.nth(index).evaluate(async (row) => {
      performance.clearResourceTimings()
      ;(row as HTMLElement).click()
      for (;;) {
        await new Promise((done) => requestAnimationFrame(done))
        const responses = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
        const response = responses.find(({ name }) => name.includes('/messages?'))
        if (response && document.querySelector('[data-message-side]')) return performance.now() - response.responseEnd
      }
    })
    times.push(time)
  }
  return {
    name: `Showing one of ${CONVERSATIONS} conversations after its response`,
    // The fastest one, because other load on the machine can only slow it down.
    value: Math.min(...times),
    unit: 'ms',
    limit: 100,
    details: [`${times.map((time) => time.toFixed(0)).join(', ')} ms for ${times.length} conversations`],
  }
}
