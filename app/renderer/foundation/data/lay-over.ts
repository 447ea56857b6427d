import { isSameInput } from './same-input'

/**
 * What somebody typed, laid over what is stored by now. What they changed since they began holds, everything else
 * follows what others have stored meanwhile: groups go by their fields, lists by their entries. Entries are known by
 * their `id` or `key`, else by what they have in common; a mark that a form gives its rows needs another name.
 *
 * Fields that mean something only `together`, as a number and its unit, are taken over from whoever typed in one of them.
 */
export function layOver<Value>(stored: Value, begun: Value, typed: Value, together: Together = []): Value {
  if (isSameInput(typed, begun)) return stored
  if (isSameInput(stored, begun)) return typed
  if (isGroup(stored) && isGroup(typed) && (isGroup(begun) || isNothing(begun)))
    return layFields(stored, begun ?? {}, typed, together) as Value
  if (Array.isArray(stored) && Array.isArray(typed) && (Array.isArray(begun) || isNothing(begun)))
    return layEntries(stored, begun ?? [], typed, together) as Value
  return typed
}

/** Sets of field names, at whatever depth. */
export type Together = readonly (readonly string[])[]

type Group = Record<string, unknown>

function layFields(stored: Group, begun: Group, typed: Group, together: Together): Group {
  const names = new Set([...Object.keys(stored), ...Object.keys(typed)])
  const isTyped = (name: string) => !isSameInput(memberOf(typed, name), memberOf(begun, name))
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
  // An empty row is a place to type in. Whoever filled it has added something, and so has whoever did the same.
  const former = begun.filter((entry) => !isEmptyRow(entry))
  const now = stored.filter((entry) => !isEmptyRow(entry))
  const [storedAt, typedAt] = [pairUp(former, now), pairInPlace(former, typed)]

  const entries = former.flatMap((entry, index): Entry[] => {
    const [there, here] = [storedAt[index], typedAt[index]]
    if (here === undefined) return []
    const value = typed[here]
    if (there !== undefined) return [{ stored: there, typed: here, value: layOver(now[there], entry, value, together) }]
    return isSameInput(value, entry) ? [] : [{ typed: here, value }]
  })
  const added = typed.flatMap((value, index) => (typedAt.includes(index) ? [] : [{ typed: index, value } as Entry]))
  for (const [index, value] of now.entries()) {
    if (storedAt.includes(index)) continue
    const same = added.find((one) => one.stored === undefined && isSameInput(one.value, value))
    if (same) same.stored = index
    else entries.push({ stored: index, value })
  }
  const hasMoved = isMoved(typedAt)
  return inOrder([...entries, ...added], hasMoved ? 'typed' : 'stored', hasMoved ? 'stored' : 'typed').map(
    ({ value }) => value,
  )
}

/** For each former entry, where it is in the other list. */
function pairUp(former: unknown[], other: unknown[]): (number | undefined)[] {
  const places = new Array<number | undefined>(former.length).fill(undefined)
  const pair = (isSame: (entry: unknown, candidate: unknown) => boolean) => {
    for (const [index, entry] of former.entries())
      if (places[index] === undefined) {
        const found = other.findIndex((candidate, place) => !places.includes(place) && isSame(entry, candidate))
        if (found >= 0) places[index] = found
      }
  }
  pair((entry, candidate) => idOf(entry) !== undefined && idOf(entry) === idOf(candidate))
  pair(isSameInput)
  // Rows without an id: the one that has most in common is the same one, edited.
  const alike = former.flatMap((entry, index) =>
    places[index] === undefined
      ? other.flatMap((candidate, place) =>
          places.includes(place) ? [] : [{ index, place, likeness: likeness(entry, candidate) }],
        )
      : [],
  )
  alike.sort(
    (a, b) => b.likeness - a.likeness || Math.abs(a.index - a.place) - Math.abs(b.index - b.place) || a.index - b.index,
  )
  for (const { index, place, likeness } of alike)
    if (likeness > 0 && places[index] === undefined && !places.includes(place)) places[index] = place
  return places
}

/** How many fields with something in them two rows share. Rows with ids of their own are never each other. */
function likeness(one: unknown, other: unknown): number {
  if (!isGroup(one) || !isGroup(other) || (idOf(one) !== undefined && idOf(other) !== undefined)) return 0
  return Object.entries(one).filter(([name, value]) => !isEmpty(value) && isSameInput(value, memberOf(other, name)))
    .length
}

/** In a form also the row that has nothing left of the former one, but stands where that did, is the same one, edited. */
function pairInPlace(former: unknown[], typed: unknown[]): (number | undefined)[] {
  const places = pairUp(former, typed)
  for (const [index, entry] of former.entries()) {
    const before = index === 0 ? -1 : places[index - 1]
    if (places[index] !== undefined || before === undefined || places.includes(before + 1)) continue
    const candidate = typed[before + 1]
    if ([entry, candidate].every((one) => isGroup(one) && idOf(one) === undefined)) places[index] = before + 1
  }
  return places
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

function idOf(entry: unknown): unknown {
  return isGroup(entry) ? entry.id || entry.key || undefined : undefined
}

function isEmptyRow(entry: unknown): boolean {
  return isGroup(entry) && Object.values(entry).every((value) => isEmpty(value) || value === true)
}

function isEmpty(value: unknown): boolean {
  return isNothing(value) || value === '' || value === false || (Array.isArray(value) && value.length === 0)
}

function isNothing(value: unknown): value is null | undefined {
  return value === undefined || value === null
}

function memberOf(group: Group, name: string): unknown {
  return Object.hasOwn(group, name) ? group[name] : undefined
}

function isGroup(value: unknown): value is Group {
  return typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype
}
