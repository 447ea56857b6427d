import { isEqual } from '@/foundation/data/is-equal'
import type { CustomerContactPoint } from './use-customers'

/** A phone number or an e-mail address as a form holds it, with whatever else is stored of it. */
export type ContactRow = Required<CustomerContactPoint>

/** At least one row. Older records hold a single value beside the list. */
export function contactRows(points: CustomerContactPoint[] | null | undefined, single = ''): ContactRow[] {
  if (!points?.length) return [{ value: single, label: '', is_default: true }]
  return points.map((point) => ({
    ...point,
    value: point.value ?? '',
    label: point.label ?? '',
    is_default: point.is_default ?? false,
  }))
}

/** The same where a single field stands for the list: the entry that counts for it is the default one. */
export function ledRows(points: CustomerContactPoint[] | null | undefined, single?: string): ContactRow[] {
  const rows = contactRows(points, single)
  const given = rows.filter(({ value }) => value.trim())
  const lead = given.find(({ is_default }) => is_default) ?? given[0] ?? rows[0]
  return rows.map((row) => ({ ...row, is_default: row === lead }))
}

/** What is sent of the rows, over those that are `stored`. */
export function contactPoints(rows: ContactRow[], stored: ContactRow[]): CustomerContactPoint[] {
  const given = withOneDefault(rows, stored).filter(({ value }) => value.trim())
  return given.map((row) => ({
    ...row,
    value: row.value.trim(),
    label: row.label.trim() || undefined,
  }))
}

/**
 * The entries as they are shown and sent, over the `stored` ones. Where two users have chosen different default entries,
 * the later choice counts, which isn't stored yet. Where the default one was removed, the next takes its place.
 */
export function withOneDefault<Entry extends { is_default: boolean }>(entries: Entry[], stored: Entry[]): Entry[] {
  const chosen = entries.filter(({ is_default }) => is_default)
  const former = stored.findIndex(({ is_default }) => is_default)
  if (chosen.length === 1 || (chosen.length === 0 && former < 0 && stored.length > 0)) return entries
  const lead =
    chosen.find((entry) => !stored.some((one) => isEqual(one, entry))) ??
    chosen[0] ??
    entries[Math.min(Math.max(former, 0), entries.length - 1)]
  return entries.map((entry) => ({ ...entry, is_default: entry === lead }))
}

export function mainValue(points: CustomerContactPoint[]): string {
  return (points.find(({ is_default }) => is_default) ?? points[0])?.value ?? ''
}
