/** A list on screen needs a name of its own for each row; messages without an id may be all alike. */
export function withDistinctIds<Row extends { id: string }>(rows: Row[]): Row[] {
  const seen = new Map<string, number>()
  return rows.map((row) => {
    const count = seen.get(row.id) ?? 0
    seen.set(row.id, count + 1)
    return count === 0 ? row : { ...row, id: `${row.id}-${count}` }
  })
}
