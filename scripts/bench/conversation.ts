import { expect } from '@playwright/test'
import { chat } from '../../backend/areas/chat'
import { OPERATIONS_KEY, storedMessages } from '../../backend/samples/conversations'
import { operationsExchanges } from '../../backend/samples/operations-exchanges'
import { OPERATIONS, sendMessage, timeline } from '../../tests/conversation'
import type { Bench, Measurement } from '../bench'
import { longAnswer } from '../bench-page/answer'
import { measureLongTask } from '../long-task'

export async function measure(bench: Bench): Promise<Measurement[]> {
  return [...(await measureManyMessages(bench)), await measureLongAnswer(bench)]
}

async function measureManyMessages({ backend, openPage }: Bench): Promise<Measurement[]> {
  const conversation = backend.stateOf(chat).conversations.get(OPERATIONS_KEY)
  if (!conversation) throw new Error('The sample conversation is missing')
  // The libraries for diagrams and formulas take time to start, which doesn't depend on the length.
  const prose = operationsExchanges.filter(({ say }) => !/```|\$/.test(say))
  const exchanges = Array.from({ length: 40 }, () => prose).flat()
  conversation.messages = storedMessages(exchanges, new Date(Date.now() - 3_600_000)).slice(-2000)
  const { messages } = conversation
  backend.faults.respond('chat.history', ({ sessionKey }: { sessionKey: string }) => ({
    messages: sessionKey === OPERATIONS_KEY ? messages : messages.slice(0, 1),
    hasMore: false,
  }))
  const page = await openPage(OPERATIONS)
  const end = timeline(page).getByText('Anything else today?').last()
  await end.waitFor()

  const openOther = async () => {
    await page.getByRole('button', { name: /^Recipe/ }).click()
    await end.waitFor({ state: 'hidden' })
  }
  const open = async () => {
    await page.getByRole('button', { name: /^Running the twelve/ }).click()
    await end.waitFor()
  }
  const scroll = async () => {
    await timeline(page).hover()
    for (let turn = 0; turn < 80; turn++) {
      await page.mouse.wheel(0, turn < 60 ? -400 : 400)
      await page.waitForTimeout(16)
    }
    await timeline(page).evaluate((element) => element.scrollTo(0, element.scrollHeight / 2))
    await page.waitForTimeout(300)
  }
  const status = page.getByRole('main').locator('header').getByRole('status')
  const answer = async () => {
    await sendMessage(page, 'check the stock')
    await expect(status).not.toHaveText('Ready')
    await expect(status).toHaveText('Ready', { timeout: 15_000 })
  }
  return [
    await measureLongTask(page, 'opening a conversation of 2,000 messages', open, openOther),
    await measureLongTask(page, 'scrolling in it', scroll),
    await measureLongTask(page, 'taking an answer in it', answer),
  ]
}

async function measureLongAnswer({ backend, openPage }: Bench): Promise<Measurement> {
  const show = (length: number) => {
    const message = { role: 'assistant', content: longAnswer(length), created_at: '2025-03-03T08:00:00Z' }
    backend.faults.respond('chat.history', { messages: [message], hasMore: false })
  }
  // Loads everything that the long answer needs before it is measured.
  show(4_000)
  const page = await openPage(OPERATIONS)
  for (const part of ['.katex', '.hljs-keyword']) await timeline(page).locator(part).first().waitFor()

  // Locators aren't used here, because searching so many elements is a long task itself.
  const waitForGroups = (min: number, max: number) =>
    page.waitForFunction(
      ([from, to]) => {
        const { length } = document.querySelectorAll('.markdown:not([aria-busy=true]) > .md-group')
        return length >= (from as number) && length <= (to as number)
      },
      [min, max],
    )
  const openShort = async () => {
    show(4_000)
    await page.goto(OPERATIONS)
    await waitForGroups(1, 30)
    show(100_000)
  }
  const open = async () => {
    await page.getByRole('button', { name: /^May I refund/ }).click()
    await waitForGroups(31, Number.POSITIVE_INFINITY)
  }
  return measureLongTask(page, 'opening an answer as long as a book chapter', open, openShort)
}
