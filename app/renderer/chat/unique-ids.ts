/** Makes the ids of rows unique, for use as React keys: messages without an id of their own may be identical. */
export function withUniqueIds<Row extends { id: string }>(rows: Row[]): Row[] {
  const seen = new Map<string, number>()
  return rows.map((row) => {
    const count = seen.get(row.id) ?? 0
    seen.set(row.id, count + 1)
    return count === 0 ? row : { ...row, id: `${row.id}-${count}` }
  })
}
