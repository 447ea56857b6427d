import { type DateLike, NAMED_SYSTEM_ZONE, TIME_FORMATS, type TimeFormat } from '../format/dates'
import { resolveTimezone } from '../format/time-zones'
import { useUiStore } from '../session/ui-store'
import type { Language } from '../texts/translator'

/**
 * Formats dates within a text, in the user's language and time zone: `localTime(created_at, 'smart')`. For a date on
 * its own use `LocalTime`. Wrap relative times ("5m ago") in `useTickingText`, which keeps them up to date.
 */
export function useLocalTime(zone?: FixedZone): LocalTimeFormat {
  return useUiStore(({ language, timezone }) => formatFor(language, timezone, zone))
}

/**
 * A zone other than the user's preference. If "system" differs from the preference, the text includes the zone's name.
 */
export type FixedZone = 'system' | 'UTC'

export type LocalTimeFormat = (date: DateLike, form?: TimeFormat) => string

/** Cached, so that components receive the same function on every render. */
const formats = new Map<string, LocalTimeFormat>()

function formatFor(language: Language, preference: string, fixed?: FixedZone): LocalTimeFormat {
  const key = `${language} ${preference} ${fixed}`
  const known = formats.get(key)
  if (known) return known
  const zone = fixed === 'system' ? systemZone(preference) : (fixed ?? preference)
  const format: LocalTimeFormat = (date, form = 'full') => TIME_FORMATS[form](date, zone, language)
  formats.set(key, format)
  return format
}

function systemZone(preference: string): string {
  const own = new Intl.DateTimeFormat().resolvedOptions().timeZone
  return (resolveTimezone(preference) ?? own) === own ? 'auto' : NAMED_SYSTEM_ZONE
}
