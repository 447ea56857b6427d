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
  const given = rows.filter(({ value }) => value.trim())
  return withOneDefault(given, stored).map((row) => ({
    ...row,
    value: row.value.trim(),
    label: row.label.trim() || undefined,
  }))
}

/** Where two people have each made another entry the default one, the later choice holds: it isn't `stored` that way. */
export function withOneDefault<Entry extends { is_default: boolean }>(entries: Entry[], stored: Entry[]): Entry[] {
  const leading = entries.filter(({ is_default }) => is_default)
  if (leading.length < 2) return entries
  const lead = leading.find((entry) => !stored.some((one) => isEqual(one, entry))) ?? leading[0]
  return entries.map((entry) => ({ ...entry, is_default: entry === lead }))
}

export function mainValue(points: CustomerContactPoint[]): string {
  return (points.find(({ is_default }) => is_default) ?? points[0])?.value ?? ''
}
