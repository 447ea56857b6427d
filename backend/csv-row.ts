/**
 * Whether a CSV row has more values than the file has columns, for example because of an unquoted "35,000". The parser
 * stores the surplus in `__parsed_extra`. A downloaded list of failed rows has a column of that name, so that the value
 * may also be a string.
 */
export function hasMoreValues(row: object): boolean {
  const { __parsed_extra: more = '' } = row as { __parsed_extra?: string[] | string }
  return [more].flat().some((text) => text.trim() !== '')
}
