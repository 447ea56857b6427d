/** A stored record without its fields that are null: for the platform they say the same as absent ones. */
export function withoutNulls<Fields extends object>(record: Fields): Fields {
  const filled = Object.entries(record).filter(([, value]) => value !== null)
  return Object.fromEntries(
    filled.map(([name, value]) => [name, isRecord(value) ? withoutNulls(value) : value]),
  ) as Fields
}

function isRecord(value: unknown): value is object {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}
