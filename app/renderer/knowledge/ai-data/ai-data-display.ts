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
