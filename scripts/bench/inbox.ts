import { inboxPath } from '../../app/renderer/foundation/routes'
import { customerWrites, inbox } from '../../backend/areas/inbox'
import { plainTalk } from '../../backend/samples/inbox'
import { longestTask } from '../../tests/main-thread'
import { signIn } from '../../tests/sign-in'
import type { Bench, Measurement } from '../bench'

const CONVERSATIONS = 5000
const MESSAGES = 2000
const LONG = 'talk-regular'

/** A day at a busy shop: thousands of conversations, and one that has gone on for years with all of it loaded. */
export async function measure({ browser, backend }: Bench): Promise<Measurement[]> {
  const state = backend.stateOf(inbox)
  for (let index = state.talks.length; index < CONVERSATIONS; index += 1) state.talks.push(plainTalk(index))
  const long = state.talks.find(({ id }) => id === LONG)
  if (!long) throw new Error(`The samples have no conversation "${LONG}"`)
  const end = Date.parse(long.messages.at(-1)?.created_at ?? '')
  long.messages = Array.from({ length: MESSAGES }, (_, index) => ({
    id: `long-${index}`,
    role: index % 2 ? 'assistant' : 'user',
    content: `Message ${index}. ${'Cà phê sữa đá ít đường. '.repeat(1 + (index % 4))}`,
    created_at: new Date(end - (MESSAGES - index) * 60_000).toISOString(),
  }))

  const page = await browser.newPage({ baseURL: backend.url, locale: 'en-US', viewport: { width: 1360, height: 860 } })
  await signIn(page, backend, 'owner')
  await page.goto('/customer-inbox')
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

  await page.goto(inboxPath(LONG))
  const messages = page.getByRole('region', { name: 'Messages' })
  await messages.locator('[data-message-side]').first().waitFor()
  await messages.evaluate(async (scroller) => {
    while (!scroller.textContent?.includes('Message 0.')) {
      scroller.scrollTop = 0
      await new Promise((done) => setTimeout(done, 30))
    }
  })

  const scrolling = await longestTask(page, async () => {
    await messages.hover()
    for (let turn = 0; turn < 30; turn += 1) await page.mouse.wheel(0, 700)
  })
  const field = page.getByRole('textbox', { name: 'Reply to customer' })
  const typing = await longestTask(page, () => field.pressSequentially('Dạ em chào chị, em gửi ngay ạ.'))
  const receiving = await longestTask(page, async () => {
    const call = { state, send: (event: string, payload: unknown) => backend.send(event, payload) }
    for (let count = 0; count < 5; count += 1) {
      customerWrites(call, LONG, `One more ${count}`)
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
