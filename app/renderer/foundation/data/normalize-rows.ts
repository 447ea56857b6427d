/** Removes all null values, at any depth. For the server, null and a missing field mean the same. */
export function withoutNulls<Fields extends object>(record: Fields): Fields {
  const filled = Object.entries(record).filter(([, value]) => value !== null)
  return Object.fromEntries(filled.map(([name, value]) => [name, clean(value)])) as Fields
}

/**
 * Normalizes a list from the server, which may be null. Null values are removed, and missing fields are filled in from
 * `empty`.
 */
export function normalizeRows<Row extends object>(rows: readonly Row[] | null | undefined, empty: Partial<Row>): Row[] {
  return (rows ?? []).filter(Boolean).map((row) => ({ ...empty, ...withoutNulls(row) }))
}

function clean(value: unknown): unknown {
  if (Array.isArray(value)) return value.filter((one) => one !== null).map(clean)
  return typeof value === 'object' && value ? withoutNulls(value) : value
}
