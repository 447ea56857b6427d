import { type Group, isEqual, isGroup, isStoredAs, memberOf } from './is-equal'
import { rowKey, withoutFlags, withRowKey } from './row-keys'

/**
 * A three-way merge of what the user has typed with what is stored now. What the user has changed since `begun` stays,
 * everything else follows what others have stored. Records are merged field by field, lists row by row.
 *
 * Fields that only mean something `together`, such as a number and its unit, are taken from the user if one was changed.
 */
export function layOver<Value>(stored: Value, begun: Value, typed: Value, together: Together = []): Value {
  if (isEqual(stored, begun)) return typed
  if (isGroup(stored) && isGroup(typed) && (isGroup(begun) || isNothing(begun)))
    return layFields(stored, begun ?? {}, typed, together) as Value
  if (Array.isArray(stored) && Array.isArray(typed) && (Array.isArray(begun) || isNothing(begun)))
    return layRows(stored, begun ?? [], typed, together) as Value
  if (!isEqual(typed, begun)) return typed
  // The server has trimmed the text. A field that lost its blank while the user types would move the cursor.
  return typeof typed === 'string' && typed.trim() === stored ? typed : stored
}

/** Sets of field names, at whatever depth. */
export type Together<Name extends string = string> = readonly (readonly Name[])[]

function layFields(stored: Group, begun: Group, typed: Group, together: Together): Group {
  const names = new Set([...Object.keys(stored), ...Object.keys(typed)])
  const isTyped = (name: string) => !isEqual(memberOf(typed, name), memberOf(begun, name))
  const whole = together.filter((set) => set.some(isTyped)).flat()
  const laid = [...names].map((name) => {
    const [now, before, after] = [stored, begun, typed].map((group) => memberOf(group, name))
    return [name, whole.includes(name) ? after : layOver(now, before, after, together)]
  })
  return Object.fromEntries(laid.filter(([, value]) => value !== undefined))
}

type Key = string | number

function layRows(stored: unknown[], begun: unknown[], typed: unknown[], together: Together): unknown[] {
  const [now, before, after] = [stored, begun, typed].map(byKey) as [Rows, Rows, Rows]
  const isMoved = !isEqual(commonKeys(before, after), commonKeys(after, before))
  const keys = isMoved ? joinOrder(after, now) : joinOrder(now, after)
  return keys.flatMap((key) => {
    const [theirs, former, mine] = [now, before, after].map((rows) => rows.get(key))
    if (theirs !== undefined && mine !== undefined)
      return [withRowKey(layOver(theirs, former, mine, together), rowKey(mine))]
    // Only one version has the row. It was added there, or removed in the other one: then a change brings it back.
    const content = withoutFlags(former)
    const isUnchanged = mine === undefined ? isStoredAs(theirs, content) : isEqual(withoutFlags(mine), content)
    return former !== undefined && isUnchanged ? [] : [theirs ?? mine]
  })
}

type Rows = Map<Key, unknown>

/** A text or number is its own key, with a blank for each time that it came before. */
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

/** In the order of one list. What only the other one has stands behind what it follows there. */
function joinOrder(leading: Rows, other: Rows): Key[] {
  const keys = [...leading.keys()]
  const followed = [...other.keys()]
  for (const [index, key] of followed.entries()) {
    if (leading.has(key)) continue
    const before = followed[index - 1]
    let place = before === undefined ? 0 : keys.indexOf(before) + 1
    while (place < keys.length && !other.has(keys[place] as Key)) place += 1
    keys.splice(place, 0, key)
  }
  return keys
}

function isNothing(value: unknown): value is null | undefined {
  return value === undefined || value === null
}
