import { zoneOf } from '@/foundation/format/time-zones'
import type { Status } from '@/foundation/ui/status-badge'

const TONES: Record<string, Status | undefined> = {
  active: 'success',
  completed: 'success',
  succeeded: 'success',
  archived: 'warning',
  partial: 'warning',
  pending: 'warning',
  failed: 'error',
  error: 'error',
  running: 'info',
  processing: 'info',
}

/** The weight of a status badge, whose text is the status as it came. */
export function aiDataStatusTone(status: string): Status {
  return TONES[status] ?? 'default'
}

/** With the digits grouped as the user's system does it. */
export function formatAIDataCount(count: number | null | undefined): string {
  return (count ?? 0).toLocaleString()
}

/** The date and the time to the minute, as the user's system writes them. What can't be read is shown as it came. */
export function formatAIDataTime(time: string | null | undefined, zone?: string): string {
  if (!time) return '-'
  const date = new Date(time)
  if (Number.isNaN(date.getTime())) return time
  return date.toLocaleString(undefined, { dateStyle: 'medium', timeStyle: 'short', timeZone: zoneOf(zone) })
}

/** Letters with accents part words here, too: the backend takes only these. */
export function toDatasetSlug(text: string): string {
  return text
    .trim()
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '')
}

export function toFieldKey(text: string): string {
  return text
    .trim()
    .toLowerCase()
    .replace(/[^a-z0-9_]+/g, '_')
}
