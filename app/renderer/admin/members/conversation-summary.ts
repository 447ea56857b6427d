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

export const DEFAULT_CONVERSATION_SUMMARY_SETTINGS: ConversationSummarySettings = {
  enabled: false,
  mode: 'message_count',
  message_threshold: 20,
  interval_minutes: 30,
  full_refresh_rounds: 10,
  daily_budget: 100,
  source: 'product_default',
}

/** The editable copy. Numbers are texts, so that a field can be emptied on the way to another number. */
export interface ConversationSummaryForm {
  enabled: boolean
  mode: ConversationSummarySettings['mode']
  messageThreshold: string
  intervalMinutes: string
  fullRefreshRounds: string
  dailyBudget: string
}

/** In the order in which they are shown and checked. */
export const SUMMARY_NUMBERS = [
  { name: 'messageThreshold', min: 1, max: 200, mode: 'message_count' },
  { name: 'intervalMinutes', min: 5, max: 10_080, mode: 'interval' },
  { name: 'fullRefreshRounds', min: 1, max: 100 },
  { name: 'dailyBudget', min: 0, max: 100_000 },
] as const

export function toConversationSummaryForm(settings: ConversationSummarySettings): ConversationSummaryForm {
  return {
    enabled: settings.enabled,
    mode: settings.mode,
    messageThreshold: String(settings.message_threshold),
    intervalMinutes: String(settings.interval_minutes),
    fullRefreshRounds: String(settings.full_refresh_rounds),
    dailyBudget: String(settings.daily_budget),
  }
}

export function toConversationSummarySettings(form: ConversationSummaryForm): ConversationSummarySettings {
  return {
    enabled: form.enabled,
    mode: form.mode,
    message_threshold: Number(form.messageThreshold),
    interval_minutes: Number(form.intervalMinutes),
    full_refresh_rounds: Number(form.fullRefreshRounds),
    daily_budget: Number(form.dailyBudget),
  }
}

/** The first number that can't be saved. Those of the other mode count too, since they are stored as well. */
export function wrongSummaryNumber(form: ConversationSummaryForm) {
  return SUMMARY_NUMBERS.find(({ name, min, max }) => !isIntegerInRange(form[name], min, max))
}

function isIntegerInRange(text: string, min: number, max: number): boolean {
  const number = Number(text)
  return Number.isInteger(number) && number >= min && number <= max
}
