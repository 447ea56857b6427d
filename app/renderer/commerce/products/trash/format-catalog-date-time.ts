import { zoneOf } from '@/foundation/format/time-zones'

/** "Mar 4, 2026, 2:05 PM"; empty for what is no moment. */
export function formatCatalogDateTime(timestamp: string | undefined, language: string, zone?: string): string {
  const time = new Date(timestamp ?? '')
  if (Number.isNaN(time.getTime())) return ''
  return time.toLocaleString(language, { dateStyle: 'medium', timeStyle: 'short', timeZone: zoneOf(zone) })
}
