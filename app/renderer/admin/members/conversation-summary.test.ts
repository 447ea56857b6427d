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
  // Values that the selected mode doesn't use are validated, too.
  [{ messageThreshold: 201, intervalMinutes: 4 }, ['messageThreshold', 'intervalMinutes']],
  [{ dailyBudget: 100_001 }, ['dailyBudget']],
])('validates %j', (changes, wrong) => {
  const { error } = conversationSummarySchema.safeParse({ ...form, ...changes })
  expect(error?.issues.map(({ path }) => path[0]) ?? []).toEqual(wrong)
})

test('sends an emptied budget as no limit', () => {
  const checked = conversationSummarySchema.parse({ ...form, dailyBudget: undefined })
  expect(toConversationSummarySettings(checked).daily_budget).toBe(0)
})
