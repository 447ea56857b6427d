import { z } from 'zod'
import { translator } from '@/foundation/texts/translator'

/** When the workspace has conversations summarized by itself. */
export interface ConversationSummarySettings {
  enabled: boolean
  /** After so many new messages, or after so long a silence. */
  mode: 'message_count' | 'interval'
  message_threshold: number
  interval_minutes: number
  /** After so many rounds the whole conversation is summarized anew. */
  full_refresh_rounds: number
  /** 0 for no limit. */
  daily_budget: number
  /** Whether the workspace has a policy of its own. Only in answers. */
  source?: 'product_default' | 'tenant_override'
}

/** In the order in which they are shown. */
export const SUMMARY_NUMBERS = [
  { name: 'messageThreshold', min: 1, max: 200, mode: 'message_count' },
  { name: 'intervalMinutes', min: 5, max: 10_080, mode: 'interval' },
  { name: 'fullRefreshRounds', min: 1, max: 100 },
  { name: 'dailyBudget', min: 0, max: 100_000 },
] as const

type SummaryNumber = (typeof SUMMARY_NUMBERS)[number]['name']

/** The editable copy. A number field may be empty on the way to another number. */
export interface ConversationSummaryForm extends Record<SummaryNumber, number | undefined> {
  enabled: boolean
  mode: ConversationSummarySettings['mode']
}

/** The numbers of the other mode are checked too, since they are stored as well. An empty budget is none. */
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
