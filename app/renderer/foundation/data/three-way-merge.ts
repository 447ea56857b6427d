import { getOwn, isEqual, isPlainObject, isStoredAs, type PlainObject } from './is-equal'
import { rowKey, withoutBooleans, withRowKey } from './row-keys'

/**
 * A three-way merge of the user's edits with the stored data. What the user has changed since `base` is kept,
 * everything else follows what others have stored. Objects are merged field by field, lists row by row.
 *
 * Linked fields only make sense together, such as a number and its unit. If the user has changed one of them, all are
 * taken from the edits.
 */
export function threeWayMerge<Value>(
  stored: Value,
  base: Value,
  edited: Value,
  linkedFields: LinkedFields = [],
): Value {
  if (isEqual(stored, base)) return edited
  if (isPlainObject(stored) && isPlainObject(edited) && (isPlainObject(base) || isNullish(base)))
    return mergeFields(stored, base ?? {}, edited, linkedFields) as Value
  if (Array.isArray(stored) && Array.isArray(edited) && (Array.isArray(base) || isNullish(base)))
    return mergeRows(stored, base ?? [], edited, linkedFields) as Value
  if (!isEqual(edited, base)) return edited
  // The server has trimmed the text. Removing the trailing space while the user types would move the cursor.
  return typeof edited === 'string' && edited.trim() === stored ? edited : stored
}

/** Sets of field names, which apply at any depth. */
export type LinkedFields<Name extends string = string> = readonly (readonly Name[])[]

function mergeFields(
  stored: PlainObject,
  base: PlainObject,
  edited: PlainObject,
  linkedFields: LinkedFields,
): PlainObject {
  const names = new Set([...Object.keys(stored), ...Object.keys(edited)])
  const isEdited = (name: string) => !isEqual(getOwn(edited, name), getOwn(base, name))
  const fromEdits = linkedFields.filter((set) => set.some(isEdited)).flat()
  const merged = [...names].map((name) => {
    const [now, before, after] = [stored, base, edited].map((group) => getOwn(group, name))
    return [name, fromEdits.includes(name) ? after : threeWayMerge(now, before, after, linkedFields)]
  })
  return Object.fromEntries(merged.filter(([, value]) => value !== undefined))
}

type Key = string | number

function mergeRows(stored: unknown[], base: unknown[], edited: unknown[], linkedFields: LinkedFields): unknown[] {
  const [now, before, after] = [stored, base, edited].map(byKey) as [Rows, Rows, Rows]
  const isMoved = !isEqual(commonKeys(before, after), commonKeys(after, before))
  const keys = isMoved ? mergeOrder(after, now) : mergeOrder(now, after)
  return keys.flatMap((key) => {
    const [theirs, original, mine] = [now, before, after].map((rows) => rows.get(key))
    if (theirs !== undefined && mine !== undefined)
      return [withRowKey(threeWayMerge(theirs, original, mine, linkedFields), rowKey(mine))]
    // Only one version has the row, because one side has added or removed it. A removed row is restored if the other
    // side has edited it.
    const content = withoutBooleans(original)
    const isUnchanged = mine === undefined ? isStoredAs(theirs, content) : isEqual(withoutBooleans(mine), content)
    return original !== undefined && isUnchanged ? [] : [theirs ?? mine]
  })
}

type Rows = Map<Key, unknown>

/** Maps the entries by row key. Texts and numbers are their own keys, with spaces appended to repeated ones. */
export function byKey(list: unknown[]): Rows {
  const rows: Rows = new Map()
  for (const entry of list) {
    let key: Key = rowKey(entry) ?? String(entry)
    while (rows.has(key)) key = `${key} `
    rows.set(key, entry)
  }
  return rows
}

const commonKeys = (rows: Rows, others: Rows) => [...rows.keys()].filter((key) => others.has(key))

/** The keys of both lists in the order of `leading`. Keys that only `other` has follow their predecessor there. */
function mergeOrder(leading: Rows, other: Rows): Key[] {
  const keys = [...leading.keys()]
  const followed = [...other.keys()]
  for (const [index, key] of followed.entries()) {
    if (leading.has(key)) continue
    const before = followed[index - 1]
    let position = before === undefined ? 0 : keys.indexOf(before) + 1
    while (position < keys.length && !other.has(keys[position] as Key)) position += 1
    keys.splice(position, 0, key)
  }
  return keys
}

function isNullish(value: unknown): value is null | undefined {
  return value === undefined || value === null
}
