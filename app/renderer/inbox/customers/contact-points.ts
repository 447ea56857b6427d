import { isEqual } from '@/foundation/data/is-equal'
import type { CustomerContactPoint } from './use-customers'

/** A phone number or an email address in a form. Stored fields that the form doesn't know are kept, too. */
export type ContactRow = Required<CustomerContactPoint>

/** The rows of the form, at least one. `single` is the value of older records without a list. */
export function contactRows(points: CustomerContactPoint[] | null | undefined, single = ''): ContactRow[] {
  if (!points?.length) return [{ value: single, label: '', is_default: true }]
  return points.map((point) => ({
    ...point,
    value: point.value ?? '',
    label: point.label ?? '',
    is_default: point.is_default ?? false,
  }))
}

/** Like `contactRows`, for forms that only show the default entry: exactly one row is the default. */
export function contactRowsWithDefault(
  points: CustomerContactPoint[] | null | undefined,
  single?: string,
): ContactRow[] {
  const rows = contactRows(points, single)
  const filled = rows.filter(({ value }) => value.trim())
  const defaultEntry = filled.find(({ is_default }) => is_default) ?? filled[0] ?? rows[0]
  return rows.map((row) => ({ ...row, is_default: row === defaultEntry }))
}

/** Converts the rows to the request body, without empty ones. See `withOneDefault` for `stored`. */
export function contactPoints(rows: ContactRow[], stored: ContactRow[]): CustomerContactPoint[] {
  const filled = withOneDefault(rows, stored).filter(({ value }) => value.trim())
  return filled.map((row) => ({
    ...row,
    value: row.value.trim(),
    label: row.label.trim() || undefined,
  }))
}

/**
 * Decides which entry is the default after a merge with the `stored` entries. If two users have chosen different ones,
 * the choice that isn't stored yet wins. If the default entry was removed, the next one takes its place.
 */
export function withOneDefault<Entry extends { is_default: boolean }>(entries: Entry[], stored: Entry[]): Entry[] {
  const chosen = entries.filter(({ is_default }) => is_default)
  const previousIndex = stored.findIndex(({ is_default }) => is_default)
  if (chosen.length === 1 || (chosen.length === 0 && previousIndex < 0 && stored.length > 0)) return entries
  const defaultEntry =
    chosen.find((entry) => !stored.some((one) => isEqual(one, entry))) ??
    chosen[0] ??
    entries[Math.min(Math.max(previousIndex, 0), entries.length - 1)]
  return entries.map((entry) => ({ ...entry, is_default: entry === defaultEntry }))
}

export function mainValue(points: CustomerContactPoint[]): string {
  return (points.find(({ is_default }) => is_default) ?? points[0])?.value ?? ''
}
