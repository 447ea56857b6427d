import type { Status } from '@/foundation/ui/status-badge'

/** Turns a machine-readable value into a label: "awaiting_approval" becomes "Awaiting approval". */
export function humanizeLabel(value: string | null | undefined): string {
  const words = String(value ?? '')
    .replace(/[._-]+/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
  return words.charAt(0).toUpperCase() + words.slice(1)
}

/** For texts that are either machine-readable values or written by people. The latter stay unchanged. */
export function displayLabel(value: string | null | undefined): string {
  const text = String(value ?? '').trim()
  return /[_-]/.test(text) || /^[a-z0-9 ]+$/.test(text) ? humanizeLabel(text) : text
}

/** The translation of a status, step or event type. Values without one are humanized. */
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
