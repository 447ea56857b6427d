/** Whether a row of a CSV file has more values than there are titles: "35,000" without quotes is two. */
export function hasMoreValues(row: object): boolean {
  const { __parsed_extra: more } = row as { __parsed_extra?: string[] | string }
  return Array.isArray(more) && more.some((text) => text.trim() !== '')
}
