import { customerWrites, inbox } from '../backend/areas/inbox'
import { plainTalk } from '../backend/samples/inbox'
import { longestTask } from '../tests/main-thread'
import { signIn } from '../tests/sign-in'
import type { Bench } from './bench'

export const CONVERSATIONS = 5000
export const MESSAGES = 2000
export const LONG_CONVERSATION = 'talk-regular'

/** Opens the inbox of a busy shop: thousands of conversations, and one that has gone on for years. */
export async function openBusyInbox({ browser, backend }: Bench) {
  const state = backend.stateOf(inbox)
  for (let index = state.talks.length; index < CONVERSATIONS; index += 1) state.talks.push(plainTalk(index))
  const long = state.talks.find(({ id }) => id === LONG_CONVERSATION)
  if (!long) throw new Error(`The samples have no conversation "${LONG_CONVERSATION}"`)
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
  return {
    page,
    longestTask: (act: () => Promise<unknown>) => longestTask(page, act),
    receive: (text: string) =>
      customerWrites({ state, send: (event, payload) => backend.send(event, payload) }, LONG_CONVERSATION, text),
  }
}
