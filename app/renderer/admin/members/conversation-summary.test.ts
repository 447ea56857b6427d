import { expect, test } from 'vitest'
import {
  type ConversationSummaryForm,
  conversationSummarySchema,
  toConversationSummaryForm,
  toConversationSummarySettings,
} from './conversation-summary'

const form = toConversationSummaryForm({
  enabled: true,
  mode: 'message_count',
  message_threshold: 20,
  interval_minutes: 30,
  full_refresh_rounds: 10,
  daily_budget: 100,
})

test.each<[Partial<ConversationSummaryForm>, string[]]>([
  [{}, []],
  [{ dailyBudget: undefined }, []],
  [{ messageThreshold: undefined }, ['messageThreshold']],
  [{ messageThreshold: 2.5 }, ['messageThreshold']],
  [{ messageThreshold: 200, dailyBudget: 100_000 }, []],
  // What the chosen mode doesn't use is stored as well.
  [{ messageThreshold: 201, intervalMinutes: 4 }, ['messageThreshold', 'intervalMinutes']],
  [{ dailyBudget: 100_001 }, ['dailyBudget']],
])('%j', (changes, wrong) => {
  const { error } = conversationSummarySchema.safeParse({ ...form, ...changes })
  expect(error?.issues.map(({ path }) => path[0]) ?? []).toEqual(wrong)
})

test('an emptied budget is sent as no limit', () => {
  const checked = conversationSummarySchema.parse({ ...form, dailyBudget: undefined })
  expect(toConversationSummarySettings(checked).daily_budget).toBe(0)
})
