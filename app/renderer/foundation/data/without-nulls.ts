/** A stored record without what is null in it: for the platform that says the same as an absent field. */
export function withoutNulls<Fields extends object>(record: Fields): Fields {
  const filled = Object.entries(record).filter(([, value]) => value !== null)
  return Object.fromEntries(filled.map(([name, value]) => [name, clean(value)])) as Fields
}

/** The records of a list as the server sends it. Each gets the fields of `empty` that it lacks. */
export function filledRows<Row extends object>(rows: readonly Row[] | null | undefined, empty: Partial<Row>): Row[] {
  return (rows ?? []).filter(Boolean).map((row) => ({ ...empty, ...withoutNulls(row) }))
}

function clean(value: unknown): unknown {
  if (Array.isArray(value)) return value.filter((one) => one !== null).map(clean)
  return typeof value === 'object' && value ? withoutNulls(value) : value
}
