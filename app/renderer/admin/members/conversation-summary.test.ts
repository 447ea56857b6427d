import { expect, test } from 'vitest'
import {
  type ConversationSummaryForm,
  DEFAULT_CONVERSATION_SUMMARY_SETTINGS,
  toConversationSummaryForm,
  toConversationSummarySettings,
  wrongSummaryNumber,
} from './conversation-summary'

const form = toConversationSummaryForm(DEFAULT_CONVERSATION_SUMMARY_SETTINGS)

test.each<[Partial<ConversationSummaryForm>, string | undefined]>([
  [{}, undefined],
  [{ dailyBudget: '' }, undefined],
  [{ messageThreshold: '' }, 'messageThreshold'],
  [{ messageThreshold: '2.5' }, 'messageThreshold'],
  [{ messageThreshold: '200', dailyBudget: '100000' }, undefined],
  [{ messageThreshold: '201', intervalMinutes: '4' }, 'messageThreshold'],
  [{ intervalMinutes: '4' }, 'intervalMinutes'],
  [{ dailyBudget: '100001' }, 'dailyBudget'],
])('%j', (changes, wrong) => {
  expect(wrongSummaryNumber({ ...form, ...changes })?.name).toBe(wrong)
})

test('an emptied budget is sent as no limit', () => {
  expect(toConversationSummarySettings({ ...form, dailyBudget: '' }).daily_budget).toBe(0)
})
