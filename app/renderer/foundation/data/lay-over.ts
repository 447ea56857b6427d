import { type Group, isGroup, memberOf } from './is-equal'
import {
  isEmptyRow,
  isOnlyOne,
  isSame,
  isSameAddition,
  isSurely,
  pairStored,
  pairTyped,
  withoutFlags,
} from './pair-rows'

/**
 * What somebody typed, laid over what is stored by now. What they changed since they began holds, everything else
 * follows what others have stored meanwhile: groups go by their fields, lists by their entries. Entries are known by
 * their `id`, else by what they have in common, where a `key` tells what they are about; within a form also by a `mark`.
 *
 * Fields that mean something only `together`, as a number and its unit, are taken over from whoever typed in one of them.
 */
export function layOver<Value>(stored: Value, begun: Value, typed: Value, together: Together = []): Value {
  if (isSame(typed, begun)) return stored
  if (isSame(stored, begun)) return typed
  if (isGroup(stored) && isGroup(typed) && (isGroup(begun) || isNothing(begun)))
    return layFields(stored, begun ?? {}, typed, together) as Value
  if (Array.isArray(stored) && Array.isArray(typed) && (Array.isArray(begun) || isNothing(begun)))
    return layEntries(stored, begun ?? [], typed, together) as Value
  return typed
}

/** Sets of field names, at whatever depth. */
export type Together<Name extends string = string> = readonly (readonly Name[])[]

function layFields(stored: Group, begun: Group, typed: Group, together: Together): Group {
  const names = new Set([...Object.keys(stored), ...Object.keys(typed)])
  const isTyped = (name: string) => !isSame(memberOf(typed, name), memberOf(begun, name))
  const whole = together.filter((set) => set.some(isTyped)).flat()
  const laid = [...names].map((name) => {
    const [now, before, after] = [stored, begun, typed].map((group) => memberOf(group, name))
    return [name, whole.includes(name) ? after : layOver(now, before, after, together)]
  })
  return Object.fromEntries(laid.filter(([, value]) => value !== undefined))
}

/** An entry of the result: the same one in both lists, or what only one of them has. */
interface Entry {
  stored?: number
  typed?: number
  value: unknown
}

function layEntries(stored: unknown[], begun: unknown[], typed: unknown[], together: Together): unknown[] {
  // Whoever filled an empty row has added something, and so has whoever did the same.
  const former = begun.filter((entry) => !isEmptyRow(entry))
  const now = stored.filter((entry) => !isEmptyRow(entry))
  const typedAt = pairTyped(former, typed)
  const storedAt = pairStored(former, now, typedAt)

  const entries = former.flatMap((entry, index): Entry[] => {
    const [there, here] = [storedAt[index], typedAt[index]]
    if (here === undefined) {
      const isOut = there === undefined || isOnlyOne(entry, former) || isSurely(entry, now[there])
      return isOut ? [] : [{ stored: there, value: now[there] }]
    }
    const value = typed[here]
    if (there !== undefined) return [{ stored: there, typed: here, value: layOver(now[there], entry, value, together) }]
    return isSame(withoutFlags(value), withoutFlags(entry)) ? [] : [{ typed: here, value }]
  })
  const added = typed.flatMap((value, index) => (typedAt.includes(index) ? [] : [{ typed: index, value } as Entry]))
  for (const [index, value] of now.entries()) {
    if (storedAt.includes(index)) continue
    const same = added.find((one) => one.stored === undefined && isSameAddition(one.value, value))
    if (same) same.stored = index
    else entries.push({ stored: index, value })
  }
  const hasMoved = isMoved(typedAt)
  return inOrder([...entries, ...added], hasMoved ? 'typed' : 'stored', hasMoved ? 'stored' : 'typed').map(
    ({ value }) => value,
  )
}

function isMoved(places: (number | undefined)[]): boolean {
  const kept = places.filter((place) => place !== undefined)
  return kept.some((place, index) => index > 0 && place < (kept[index - 1] ?? 0))
}

/** In the order of one list. What only the other one has stands behind what it follows there. */
function inOrder(entries: Entry[], leading: 'stored' | 'typed', other: 'stored' | 'typed'): Entry[] {
  const by = (list: 'stored' | 'typed') =>
    entries.filter((entry) => entry[list] !== undefined).sort((a, b) => (a[list] as number) - (b[list] as number))
  const ordered = by(leading)
  const followed = by(other)
  for (const [index, entry] of followed.entries()) {
    if (ordered.includes(entry)) continue
    const before = followed[index - 1]
    let place = before ? ordered.indexOf(before) + 1 : 0
    while (place < ordered.length && ordered[place]?.[other] === undefined) place += 1
    ordered.splice(place, 0, entry)
  }
  return ordered
}

function isNothing(value: unknown): value is null | undefined {
  return value === undefined || value === null
}
