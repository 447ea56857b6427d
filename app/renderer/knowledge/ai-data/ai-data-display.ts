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

/** The tone of a status badge. Unknown statuses are neutral. */
export function aiDataStatusTone(status: string): Status {
  return TONES[status] ?? 'default'
}

/** The server only accepts a-z and 0-9, so accented letters are replaced by hyphens, too. */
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
