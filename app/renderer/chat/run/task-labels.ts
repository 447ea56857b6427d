import type { Status } from '@/foundation/ui/status-badge'

/** A machine word as a label: "awaiting_approval" becomes "Awaiting approval". */
export function humanizeLabel(value: string | null | undefined): string {
  const words = String(value ?? '')
    .replace(/[._-]+/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
  return words.charAt(0).toUpperCase() + words.slice(1)
}

/** A text that may be a machine word or may have been written for people, who keep theirs as it is. */
export function displayLabel(value: string | null | undefined): string {
  const text = String(value ?? '').trim()
  return /[_-]/.test(text) || /^[a-z0-9 ]+$/.test(text) ? humanizeLabel(text) : text
}

/** The text of a status, step or event, or the machine word itself as a label. */
export function taskLabel(
  tOr: (key: string, defaultValue: string) => string,
  prefix: 'executionTask.status' | 'executionTask.progress' | 'executionTask.event',
  value: string | null | undefined,
): string {
  return value ? tOr(`${prefix}.${value}`, humanizeLabel(value)) : ''
}

export function taskStatusVariant(status: string | undefined): Status {
  return VARIANTS[status ?? ''] ?? 'default'
}

const VARIANTS: Record<string, Status | undefined> = {
  completed: 'success',
  blocked: 'warning',
  in_review: 'warning',
  stale: 'warning',
  failed: 'error',
  pending: 'info',
  in_progress: 'info',
}
