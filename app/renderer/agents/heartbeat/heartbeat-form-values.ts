import type { HeartbeatConfig, HeartbeatSettings } from './use-heartbeat'

export const SHORTEST_INTERVAL = 5

export interface HeartbeatFormValues {
  enabled: boolean
  /** In minutes. An emptied number field holds NaN. */
  intervalMin: number
  ackMaxChars: number
  maxRetries: number
  isolatedSession: boolean
  lightContext: boolean
  activeHoursStart: string
  activeHoursEnd: string
  timezone: string
  channel: string
  chatId: string
  /** A provider's name. Missing until the user touches it: the stored one holds, whose name may still be loading. */
  hbProvider?: string
  hbModel: string
  /** Missing until the user touches it: the loaded text holds. */
  checklist?: string
}

/** What a group of fields shows and reports. */
export interface FieldsProps {
  values: HeartbeatFormValues
  onChange: (changes: Partial<HeartbeatFormValues>) => void
}

/** What the form starts with: the stored record, or the values of a new heartbeat. */
export function toHeartbeatFormValues(config: HeartbeatConfig | undefined, defaultZone: string): HeartbeatFormValues {
  return {
    enabled: config?.enabled ?? false,
    intervalMin: config ? Math.round(config.intervalSec / 60) : 30,
    ackMaxChars: config?.ackMaxChars ?? 300,
    maxRetries: config?.maxRetries ?? 2,
    isolatedSession: config?.isolatedSession ?? false,
    lightContext: config?.lightContext ?? false,
    activeHoursStart: config?.activeHoursStart ?? '',
    activeHoursEnd: config?.activeHoursEnd ?? '',
    timezone: config?.timezone || defaultZone,
    channel: config?.channel ?? '',
    chatId: config?.chatId ?? '',
    hbModel: config?.model ?? '',
  }
}

/** What is sent. Texts go as entered; an empty one is left out. */
export function toHeartbeatSettings(values: HeartbeatFormValues): HeartbeatSettings {
  const { enabled, ackMaxChars, maxRetries, isolatedSession, lightContext } = values
  const texts = {
    activeHoursStart: values.activeHoursStart,
    activeHoursEnd: values.activeHoursEnd,
    timezone: values.timezone,
    channel: values.channel,
    chatId: values.chatId,
    model: values.hbModel,
    providerName: values.hbProvider,
  }
  return {
    enabled,
    intervalSec: Math.round(atLeastShortest(values.intervalMin) * 60),
    ackMaxChars,
    maxRetries,
    isolatedSession,
    lightContext,
    ...Object.fromEntries(Object.entries(texts).filter(([, text]) => text)),
  }
}

/** The interval that holds for what was typed; for nothing readable the shortest. */
export function atLeastShortest(minutes: number): number {
  return Math.max(SHORTEST_INTERVAL, minutes || 0)
}

export type NumberFieldName = 'intervalMin' | 'ackMaxChars' | 'maxRetries'

/** The number fields that keep the form from being saved. */
export function refusedNumbers(values: HeartbeatFormValues): NumberFieldName[] {
  const least = { intervalMin: SHORTEST_INTERVAL, ackMaxChars: 0, maxRetries: 0 }
  return (Object.keys(least) as NumberFieldName[]).filter((name) => !(values[name] >= least[name]))
}
