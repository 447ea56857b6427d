/**
 * Whether a row of a CSV file has more values than there are titles: "35,000" without quotes is two. The list of refused
 * rows gives the rest a title, under which it comes back unless somebody has corrected the row.
 */
export function hasMoreValues(row: object): boolean {
  const { __parsed_extra: more = '' } = row as { __parsed_extra?: string[] | string }
  return [more].flat().some((text) => text.trim() !== '')
}
