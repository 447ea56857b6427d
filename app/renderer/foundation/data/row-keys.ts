import { getOwn, isEmpty, isEqual, isPlainObject, isStoredAs, type PlainObject } from './is-equal'

/**
 * A symbol, because `{...row}` copies it and requests don't contain it. `Object.fromEntries` and `z.object` drop it.
 */
const ROW_KEY = Symbol('row key')

let lastKey = 0

/**
 * Identifies a row of a list in a form, such as an order line, which has no id on the server. Use it as the React key:
 * it stays the same while the user types and when the server's data changes.
 */
export function rowKey(row: unknown): number | undefined {
  return (row as { [ROW_KEY]?: number } | undefined)?.[ROW_KEY]
}

export function withRowKey<Row>(row: Row, key: number | undefined): Row {
  return isPlainObject(row) ? { ...row, [ROW_KEY]: key } : row
}

/**
 * Gives a key to each row of all lists within the values. If one of the `known` versions contains the same row, its key
 * is kept. These are the stored version, unconfirmed saves, and the edited version.
 */
export function withRowKeys<Values>(values: Values, ...known: unknown[]): Values {
  if (known.includes(values)) return values
  if (Array.isArray(values)) {
    const lists = known.map((list) => (Array.isArray(list) ? list.filter(isPlainObject) : []))
    const keys = matchRows(values, lists)
    const rowsByKey = lists.map((list) => new Map(list.map((row) => [rowKey(row), row])))
    return values.map((row, index) => {
      const same = rowsByKey.map((rows) => rows.get(keys[index]))
      return same.includes(row) ? row : withRowKey(withRowKeys(row, ...same), keys[index])
    }) as Values
  }
  if (!isPlainObject(values)) return values
  const fields = Object.entries(values).map(([name, value]) => [
    name,
    withRowKeys(value, ...known.map((group) => (isPlainObject(group) ? getOwn(group, name) : undefined))),
  ])
  return Object.fromEntries(fields)
}

type Similarity = (known: PlainObject) => (row: PlainObject) => number | boolean

/** Finds the key of each row: by id, else by equal content, else that of the row with the most fields in common. */
function matchRows(rows: unknown[], known: PlainObject[][]): number[] {
  const ownKeys = rows.map(rowKey)
  const knownKeys = new Set(known.flat().map(rowKey))
  const isValid = (key: number | undefined) => known.length === 0 || knownKeys.has(key)
  // A copied row has the key of its original.
  const keys = ownKeys.map((key, index) => (isValid(key) && ownKeys.indexOf(key) === index ? key : undefined))
  if (!keys.includes(undefined)) return keys as number[]
  const isFound = (row: PlainObject) => keys.includes(rowKey(row))

  /** Each row gets the key of the free candidate that is most like it. */
  function match(candidates: PlainObject[], similarity: Similarity) {
    const free = candidates.filter((one) => !isFound(one)).map((one) => ({ one, similarityTo: similarity(one) }))
    const pairs = rows.flatMap((row, index) =>
      keys[index] === undefined && isPlainObject(row)
        ? free.map(({ one, similarityTo }) => ({ index, one, similarity: Number(similarityTo(row)) }))
        : [],
    )
    for (const { index, one, similarity } of pairs.sort((a, b) => b.similarity - a.similarity))
      if (similarity > 0 && keys[index] === undefined && !isFound(one)) keys[index] = rowKey(one)
  }

  const [stored = []] = known
  const sent = known.slice(1, -1).flat()
  const edited = known.at(-1) ?? []
  const isIn = (list: PlainObject[]) => (row: PlainObject) => list.some((one) => rowKey(one) === rowKey(row))
  const kept = stored.filter(isIn(edited))
  const removed = stored.filter((row) => !kept.includes(row))
  match(known.flat(), (one) => (row) => !isEmpty(row.id) && row.id === one.id)
  // If the unconfirmed edit of one of two equal rows has been stored, the row with the old content is the other one.
  const isSaved = (row: PlainObject) =>
    sent.some((one) => isIn([row])(one) && !isEqual(one, row) && rows.some((now) => isStoredAs(now, one)))
  match([...removed, ...kept.filter((row) => !isSaved(row)), ...kept.filter(isSaved)], countIfContained)
  match(sent, countIfContained)
  match(edited, (one) => (row) => isEqual(row, one))
  match([...stored, ...sent.filter(isIn(stored))], countShared)

  // Another user may have changed all fields of the default entry. It is then recognized by its position.
  const lead = kept.find((row) => !isFound(row) && edited.find(isIn([row]))?.is_default)
  const previous = lead && stored[stored.indexOf(lead) - 1]
  const position = previous ? keys.indexOf(rowKey(previous)) + 1 : 0
  if (lead && contentOf(lead).length > 0) match([lead], (one) => (row) => row === rows[position] && mayBeSame(row, one))

  // Two users have each removed one of two equal rows. So the remaining row is the same for both.
  for (const row of kept.filter((one) => !isFound(one))) {
    const twin = removed.find((one) => isFound(one) && isEqual(one, row))
    if (twin) keys[keys.indexOf(rowKey(twin))] = rowKey(row)
  }
  return keys.map((key) => key ?? ++lastKey)
}

/**
 * The row without its booleans. They don't identify it: choosing another default entry changes the flags of both rows.
 */
export const withoutBooleans = (row: unknown) =>
  isPlainObject(row) ? Object.fromEntries(Object.entries(row).filter(([, value]) => typeof value !== 'boolean')) : row

const contentOf = (row: PlainObject) =>
  Object.entries(withoutBooleans(row) as PlainObject).filter(([, value]) => !isEmpty(value))

/** Rows with different `key` fields, such as the lines of two products, are never versions of the same row. */
const mayBeSame = (row: PlainObject, known: PlainObject) => row.key === known.key && !(row.id && known.id)

/** The number of non-empty fields of the known row, if the other row contains them all. Otherwise false. */
const countIfContained: Similarity = (known) => {
  const content = contentOf(known)
  const expected = Object.fromEntries(content)
  return (row) => isStoredAs(row, expected) && content.length
}

/** The number of fields that are equal in both rows. */
const countShared: Similarity = (known) => {
  const content = contentOf(known)
  return (row) => mayBeSame(row, known) && content.filter(([name, value]) => isEqual(row[name], value)).length
}
