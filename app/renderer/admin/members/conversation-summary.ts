import { z } from 'zod'
import { translator } from '@/foundation/texts/translator'

/** When conversations of the workspace are summarized automatically. */
export interface ConversationSummarySettings {
  enabled: boolean
  /** After a number of new messages, or after a time without any. */
  mode: 'message_count' | 'interval'
  message_threshold: number
  interval_minutes: number
  /** After this many rounds, the whole conversation is summarized again. */
  full_refresh_rounds: number
  /** 0 means no limit. */
  daily_budget: number
  /** Whether the workspace has settings of its own. Only sent by the server. */
  source?: 'product_default' | 'tenant_override'
}

/** The number fields, in the order of the form. */
export const SUMMARY_NUMBERS = [
  { name: 'messageThreshold', min: 1, max: 200, mode: 'message_count' },
  { name: 'intervalMinutes', min: 5, max: 10_080, mode: 'interval' },
  { name: 'fullRefreshRounds', min: 1, max: 100 },
  { name: 'dailyBudget', min: 0, max: 100_000 },
] as const

type SummaryNumber = (typeof SUMMARY_NUMBERS)[number]['name']

/** The values of the form. A number is undefined while its field is empty. */
export interface ConversationSummaryForm extends Record<SummaryNumber, number | undefined> {
  enabled: boolean
  mode: ConversationSummarySettings['mode']
}

/** The numbers of the other mode are validated, too, because they are also saved. An empty budget means no limit. */
export const conversationSummarySchema = z.object({
  enabled: z.boolean(),
  mode: z.enum(['message_count', 'interval']),
  messageThreshold: numberOf('messageThreshold'),
  intervalMinutes: numberOf('intervalMinutes'),
  fullRefreshRounds: numberOf('fullRefreshRounds'),
  dailyBudget: numberOf('dailyBudget').default(0),
})

export type CheckedConversationSummary = z.output<typeof conversationSummarySchema>

function numberOf(name: SummaryNumber) {
  const { min = 0, max = 0 } = SUMMARY_NUMBERS.find((one) => one.name === name) ?? {}
  const error = () => {
    const field = translator.t(`config:runtime.conversationSummary.${name}.label`)
    return translator.t('config:runtime.conversationSummary.validationRange', { field, min, max })
  }
  return z.number({ error }).int({ error }).min(min, { error }).max(max, { error })
}

export function toConversationSummaryForm(settings: ConversationSummarySettings): ConversationSummaryForm {
  return {
    enabled: settings.enabled,
    mode: settings.mode,
    messageThreshold: settings.message_threshold,
    intervalMinutes: settings.interval_minutes,
    fullRefreshRounds: settings.full_refresh_rounds,
    dailyBudget: settings.daily_budget,
  }
}

export function toConversationSummarySettings(checked: CheckedConversationSummary): ConversationSummarySettings {
  return {
    enabled: checked.enabled,
    mode: checked.mode,
    message_threshold: checked.messageThreshold,
    interval_minutes: checked.intervalMinutes,
    full_refresh_rounds: checked.fullRefreshRounds,
    daily_budget: checked.dailyBudget,
  }
}
