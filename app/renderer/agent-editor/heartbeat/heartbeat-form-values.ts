import { z } from 'zod'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { isValidTimezone } from '@/foundation/format/time-zones'
import type { TextKey } from '@/foundation/texts/translator'
import { translator } from '@/foundation/texts/translator'
import type { HeartbeatConfig, HeartbeatSettings } from './use-heartbeat'

export const MIN_INTERVAL = 5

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
  /**
   * The name of a provider. Undefined until the user selects one: the record only contains the id of the stored
   * provider, and its name may still be loading.
   */
  hbProvider?: string
  hbModel: string
  /** Undefined until the user edits it. Until then the field shows the loaded text. */
  checklist?: string
}

/** A chat belongs to its channel, and a model to its provider. A merge takes both from the same version. */
export const HEARTBEAT_LINKED_FIELDS = [
  ['channel', 'chatId'],
  ['hbProvider', 'hbModel'],
] as const

/** The props of each group of fields. */
export interface HeartbeatFieldsProps {
  form: UseFormReturn<HeartbeatFormValues>
}

export const heartbeatFormSchema = z.object({
  enabled: z.boolean(),
  intervalMin: atLeast(MIN_INTERVAL, 'intervalTooShort'),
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

/** Translates the message when the error occurs, in the language of that moment. */
function message(name: ConfigText) {
  return () => translator.t(`agents:heartbeat.config.${name}`)
}

function atLeast(minimum: number, text: ConfigText) {
  return z.number({ error: message(text) }).min(minimum, { error: message(text) })
}

function timeOfDay() {
  return z.string().refine((text) => !text.trim() || parseTimeOfDay(text), { error: message('invalidTime') })
}

/**
 * Converts "8", "8:00", "8h" and "8am" to "08:00", the only format that the platform accepts. Returns undefined for
 * other texts.
 */
export function parseTimeOfDay(text: string): string | undefined {
  const parts = /^(\d{1,2})(?:[:.h](\d{2})?)?(am|pm)?$/i.exec(text.replaceAll(/\s/g, ''))
  if (!parts) return
  const [, hours, minutes = '00', half] = parts
  const hour = half ? (Number(hours) % 12) + (half.toLowerCase() === 'pm' ? 12 : 0) : Number(hours)
  if (hour > 23 || Number(minutes) > 59) return
  return `${String(hour).padStart(2, '0')}:${minutes}`
}

/** The initial values of the form, from the stored record or for a new heartbeat. */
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

/** The settings to save over the `stored` ones. Empty texts are omitted. */
export function toHeartbeatSettings(values: HeartbeatFormValues, stored?: HeartbeatConfig): HeartbeatSettings {
  const { enabled, ackMaxChars, maxRetries, isolatedSession, lightContext } = values
  const texts = {
    activeHoursStart: parseTimeOfDay(values.activeHoursStart),
    activeHoursEnd: parseTimeOfDay(values.activeHoursEnd),
    timezone: values.timezone,
    channel: values.channel,
    chatId: values.chatId,
    model: values.hbModel,
    providerName: values.hbProvider,
  }
  return {
    enabled,
    // A stored interval may include seconds, which the form doesn't show.
    intervalSec:
      stored && values.intervalMin === minutesOf(stored)
        ? stored.intervalSec
        : Math.round(raiseToMinimum(values.intervalMin) * 60),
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

/** The shortest interval replaces anything shorter, also an empty field. NaN, for an invalid number, stays NaN. */
export function raiseToMinimum(minutes: number | undefined): number {
  return Math.max(MIN_INTERVAL, minutes ?? 0)
}
