import { z } from 'zod'
import type { Form } from '@/foundation/form/use-form'
import { isValidTimezone } from '@/foundation/format/time-zones'
import type { TextKey } from '@/foundation/texts/translator'
import { translator } from '@/foundation/texts/translator'
import type { HeartbeatConfig, HeartbeatSettings } from './use-heartbeat'

export const SHORTEST_INTERVAL = 5

export interface HeartbeatFormValues {
  enabled: boolean
  /** In minutes. */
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

/** A chat is one of its channel, a model one of its provider. */
export const HEARTBEAT_TOGETHER = [
  ['channel', 'chatId'],
  ['hbProvider', 'hbModel'],
] as const

/** What each group of the form's fields takes. */
export interface HeartbeatFieldsProps {
  form: Form<HeartbeatFormValues>
}

export const heartbeatFormSchema = z.object({
  enabled: z.boolean(),
  intervalMin: atLeast(SHORTEST_INTERVAL, 'intervalTooShort'),
  ackMaxChars: atLeast(0, 'tooSmall'),
  maxRetries: atLeast(0, 'tooSmall'),
  isolatedSession: z.boolean(),
  lightContext: z.boolean(),
  activeHoursStart: timeOfDay(),
  activeHoursEnd: timeOfDay(),
  timezone: z.string().refine((zone) => !zone || isValidTimezone(zone), { error: message('invalidTimezone') }),
  channel: z.string(),
  chatId: z.string(),
  hbProvider: z.string().optional(),
  hbModel: z.string(),
  checklist: z.string().optional(),
})

type ConfigText =
  TextKey<'agents'> extends infer Key ? (Key extends `heartbeat.config.${infer Name}` ? Name : never) : never

/** Looked up when the rule fails, in the language of that moment. */
function message(name: ConfigText) {
  return () => translator.t(`agents:heartbeat.config.${name}`)
}

function atLeast(minimum: number, text: ConfigText) {
  return z.number({ error: message(text) }).min(minimum, { error: message(text) })
}

function timeOfDay() {
  return z.string().refine((text) => !text.trim() || readTimeOfDay(text), { error: message('invalidTime') })
}

/** "08:00" for "8", "8:00", "8h" and "8am", which the platform wouldn't read; nothing for what is no time of day. */
export function readTimeOfDay(text: string): string | undefined {
  const parts = /^(\d{1,2})(?:[:.h](\d{2})?)?(am|pm)?$/i.exec(text.replaceAll(/\s/g, ''))
  if (!parts) return
  const [, hours, minutes = '00', half] = parts
  const hour = half ? (Number(hours) % 12) + (half.toLowerCase() === 'pm' ? 12 : 0) : Number(hours)
  if (hour > 23 || Number(minutes) > 59) return
  return `${String(hour).padStart(2, '0')}:${minutes}`
}

/** What the form starts with: the stored record, or the values of a new heartbeat. */
export function toHeartbeatFormValues(config: HeartbeatConfig | undefined, defaultZone: string): HeartbeatFormValues {
  return {
    enabled: config?.enabled ?? false,
    intervalMin: config ? minutesOf(config) : 30,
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

/** What is sent, over what is `stored`. An empty text is left out. */
export function toHeartbeatSettings(values: HeartbeatFormValues, stored?: HeartbeatConfig): HeartbeatSettings {
  const { enabled, ackMaxChars, maxRetries, isolatedSession, lightContext } = values
  const texts = {
    activeHoursStart: readTimeOfDay(values.activeHoursStart),
    activeHoursEnd: readTimeOfDay(values.activeHoursEnd),
    timezone: values.timezone,
    channel: values.channel,
    chatId: values.chatId,
    model: values.hbModel,
    providerName: values.hbProvider,
  }
  return {
    enabled,
    // A stored interval needn't be whole minutes.
    intervalSec:
      stored && values.intervalMin === minutesOf(stored)
        ? stored.intervalSec
        : Math.round(atLeastShortest(values.intervalMin) * 60),
    ackMaxChars,
    maxRetries,
    isolatedSession,
    lightContext,
    ...Object.fromEntries(Object.entries(texts).filter(([, text]) => text)),
  }
}

function minutesOf({ intervalSec }: HeartbeatConfig): number {
  return Math.round(intervalSec / 60)
}

/** The interval that holds for what was typed, for nothing the shortest. What can't be read stays so. */
export function atLeastShortest(minutes: number | undefined): number {
  return Math.max(SHORTEST_INTERVAL, minutes ?? 0)
}
