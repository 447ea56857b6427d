import { type DateLike, NAMED_SYSTEM_ZONE, TIME_FORMS, type TimeForm } from '../format/dates'
import { zoneOf } from '../format/time-zones'
import { useUiStore } from '../session/ui-store'
import type { Language } from '../texts/translator'

/**
 * For a moment within a text: `localTime(created_at, 'smart')`, in the reader's language and time zone. A moment that
 * stands alone is a `LocalTime`. What changes by itself ("5m ago") is read within `useTimedText`.
 */
export function useLocalTime(zone?: FixedZone): LocalTimeFormat {
  return useUiStore(({ language, timezone }) => formatFor(language, timezone, zone))
}

/**
 * A zone that isn't the reader's choice. Where "system" differs from that choice, the text names the zone: nobody
 * could tell it from the others.
 */
export type FixedZone = 'system' | 'UTC'

export type LocalTimeFormat = (date: DateLike, form?: TimeForm) => string

/** The same function for the same reader, so that nothing is drawn anew for it. */
const formats = new Map<string, LocalTimeFormat>()

function formatFor(language: Language, chosen: string, fixed?: FixedZone): LocalTimeFormat {
  const key = `${language} ${chosen} ${fixed}`
  const known = formats.get(key)
  if (known) return known
  const zone = fixed === 'system' ? systemZone(chosen) : (fixed ?? chosen)
  const format: LocalTimeFormat = (date, form = 'full') => TIME_FORMS[form](date, zone, language)
  formats.set(key, format)
  return format
}

function systemZone(chosen: string): string {
  const own = new Intl.DateTimeFormat().resolvedOptions().timeZone
  return (zoneOf(chosen) ?? own) === own ? 'auto' : NAMED_SYSTEM_ZONE
}
