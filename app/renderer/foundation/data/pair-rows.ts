import { isEqual, isGroup, memberOf } from './is-equal'

/**
 * The field by which a form tells rows apart that have no id yet, such as new ones. It is made for this screen alone
 * (`randomUuid`): it never counts as content, and a row keeps it whatever is stored meanwhile.
 */
const MARK = 'mark'

export const isSame = (one: unknown, other: unknown) => isEqual(one, other, MARK)
const isSameRow = (one: unknown, other: unknown) => isEqual(one, other, MARK, true)
const haveSameId = (one: unknown, other: unknown) => hasId(one) && idOf(one) === idOf(other)

/** Whether two people have added the same row, or one has put back what the other has kept. */
export const isSameAddition = (one: unknown, other: unknown) => haveSameId(one, other) || isSameRow(one, other)

/**
 * For each former row, where it is among the ones that are stored by now: by its id, else by what they share. Of two that
 * are alike the one that is kept here (`keptAt`) is there, should one be gone.
 */
export function pairStored(former: unknown[], stored: unknown[], keptAt: Places = []): Places {
  const pairing = startPairing(former, stored, keptAt)
  pairing.byMark()
  pairing.byId()
  pairing.where(isSameRow)
  pairing.byLikeness()
  const { places } = pairing
  const isUnchanged = (index: number) => isSameRow(former[index], stored[places[index] ?? -1])
  // If neither is gone, but one was changed, that is the one which is kept here.
  for (const [out, entry] of former.entries()) {
    if (keptAt[out] !== undefined || places[out] === undefined || isUnchanged(out)) continue
    const twin = former.findIndex((one, at) => keptAt[at] !== undefined && isSameRow(one, entry) && isUnchanged(at))
    if (twin >= 0) [places[out], places[twin]] = [places[twin], places[out]]
  }
  return places
}

/** Whether a row that was paired is surely the same one. Else a colleague may have taken it out, and added another. */
export function isSurely(former: unknown, stored: unknown): boolean {
  return hasId(former) || isStoredAs(stored, withoutFlags(former), true)
}

/** Whether no other row is about the same. */
export function isOnlyOne(entry: unknown, rows: unknown[]): boolean {
  return keyOf(entry) !== undefined && rows.filter((row) => keyOf(row) === keyOf(entry)).length === 1
}

export function hasId(entry: unknown): boolean {
  return idOf(entry) !== undefined
}

/** For each former row, where it is in the list that somebody edits: as `pairStored`, but their marks are sure. */
export function pairTyped(former: unknown[], typed: unknown[]): Places {
  const pairing = startPairing(former, typed)
  pairing.byMark()
  pairing.byId()
  pairing.where((one, other) => !areMarked(one, other) && isSameRow(one, other))
  pairing.byLikeness((one, other) => !areMarked(one, other))
  // The row that has nothing left of the former one, but stands where that did, is the same one, edited.
  const { places } = pairing
  for (const [index, entry] of former.entries()) {
    const before = index === 0 ? -1 : places[index - 1]
    if (places[index] !== undefined || before === undefined || places.includes(before + 1)) continue
    const candidate = typed[before + 1]
    const isNameless = [entry, candidate].every((one) => isGroup(one) && idOf(one) === undefined)
    if (isNameless && !areMarked(entry, candidate)) places[index] = before + 1
  }
  return places
}

/** For each row that a save has added, where it has arrived: by its id, else all that was written in it must be there. */
export function pairArrived(sent: unknown[], stored: unknown[]): Places {
  const pairing = startPairing(sent, stored)
  pairing.byId()
  pairing.where((one, other) => isStoredAs(other, one, true))
  // Somebody may have filled in the rest since.
  pairing.where((one, other) => !isEmptyRow(one) && isStoredAs(other, writtenIn(one), true))
  return pairing.places
}

/** Whether something is stored as it was sent. Servers add ids and defaults, and take blanks away. */
export function isStoredAs(stored: unknown, sent: unknown, isRow = false): boolean {
  if (typeof sent === 'string') return typeof stored === 'string' ? stored.trim() === sent.trim() : !sent && !stored
  if (isEmpty(sent)) return isEmpty(stored)
  if (Array.isArray(sent))
    return (
      Array.isArray(stored) &&
      stored.length === sent.length &&
      sent.every((entry, index) => isStoredAs(stored[index], entry, true))
    )
  if (!isGroup(sent) || !isGroup(stored)) return isSame(stored, sent)
  return Object.entries(sent).every(
    ([name, value]) => (isRow && name === MARK) || isStoredAs(memberOf(stored, name), value),
  )
}

/**
 * What is stored by now, in rows that keep the marks of the ones on screen, and texts that keep the blanks that a server took
 * away: a field that is written anew moves the cursor to its end. Of two rows that are alike, the one that is still among
 * what is `typed` is there.
 */
export function keepMarks<Value>(stored: Value, shown: unknown, typed: unknown, isRow = false): Value {
  if (Array.isArray(stored) && Array.isArray(shown)) {
    if (!shown.some(isGroup)) return stored
    const entries = Array.isArray(typed) ? typed : []
    const typedAt = pairTyped(shown, entries)
    const places = pairStored(shown, stored, typedAt)
    return stored.map((row, place) => {
      const former = places.indexOf(place)
      return keepMarks(row, shown[former], entries[typedAt[former] ?? -1], true)
    }) as Value
  }
  if (typeof stored === 'string' && typeof shown === 'string')
    return stored === shown.trim() ? (shown as typeof stored) : stored
  if (!isGroup(stored) || !isGroup(shown)) return stored
  return Object.fromEntries(
    Object.entries(stored).map(([name, value]) => [
      name,
      isRow && name === MARK
        ? (markOf(shown) ?? value)
        : keepMarks(value, memberOf(shown, name), isGroup(typed) ? memberOf(typed, name) : undefined),
    ]),
  ) as Value
}

/** An empty row is a place to type in. */
export function isEmptyRow(entry: unknown): boolean {
  return (
    isGroup(entry) && Object.entries(entry).every(([name, value]) => name === MARK || isEmpty(value) || value === true)
  )
}

type Places = (number | undefined)[]
type Rule = (entry: unknown, candidate: unknown) => boolean

/** Each row is paired once: the first rule that finds one for it decides. */
function startPairing(former: unknown[], other: unknown[], keptAt: Places = []) {
  const isOut = ([index]: [number, unknown]) => Number(keptAt[index] === undefined)
  const inTurn = [...former.entries()].sort((one, next) => isOut(one) - isOut(next))
  const places: Places = new Array<number | undefined>(former.length).fill(undefined)
  const isFree = (place: number) => !places.includes(place)
  function where(isPair: Rule) {
    for (const [index, entry] of inTurn) {
      if (places[index] !== undefined) continue
      const found = other.findIndex((candidate, place) => isFree(place) && isPair(entry, candidate))
      if (found >= 0) places[index] = found
    }
  }
  return {
    places,
    where,
    byMark: () => where((one, other) => markOf(one) !== undefined && markOf(one) === markOf(other)),
    byId: () => where(haveSameId),
    /** Rows without an id: the one that has most in common is the same one, edited. */
    byLikeness(mayBe: Rule = () => true) {
      const alike = former.flatMap((entry, index) =>
        places[index] === undefined
          ? other.flatMap((candidate, place) =>
              isFree(place) && mayBe(entry, candidate) ? [{ index, place, likeness: likeness(entry, candidate) }] : [],
            )
          : [],
      )
      alike.sort(
        (a, b) =>
          b.likeness - a.likeness || Math.abs(a.index - a.place) - Math.abs(b.index - b.place) || a.index - b.index,
      )
      for (const { index, place, likeness } of alike)
        if (likeness > 0 && places[index] === undefined && isFree(place)) places[index] = place
    },
  }
}

/**
 * How many fields with something in them two rows share; flags, which move, decide only where nothing written does. Rows
 * with ids of their own are never each other, nor are those with different keys.
 */
function likeness(one: unknown, other: unknown): number {
  if (!isGroup(one) || !isGroup(other) || (hasId(one) && hasId(other)) || keyOf(one) !== keyOf(other)) return 0
  return Object.entries(one)
    .filter(([name, value]) => name !== MARK && !isEmpty(value) && isSame(value, memberOf(other, name)))
    .reduce((sum, [, value]) => sum + (value === true ? 0.01 : 1), 0)
}

function idOf(entry: unknown): unknown {
  return isGroup(entry) ? entry.id || undefined : undefined
}

/** What a row is about, such as the variant of an order's line. Several may have the same. */
function keyOf(entry: unknown): unknown {
  return isGroup(entry) ? memberOf(entry, 'key') : undefined
}

function markOf(entry: unknown): unknown {
  return isGroup(entry) ? memberOf(entry, MARK) : undefined
}

const areMarked = (one: unknown, other: unknown) => markOf(one) !== undefined && markOf(other) !== undefined

/** What is written in a row. Flags move: the default number is another one as soon as somebody chooses so. */
export const withoutFlags = (row: unknown) =>
  isGroup(row) ? Object.fromEntries(Object.entries(row).filter(([, value]) => typeof value !== 'boolean')) : row

const writtenIn = (row: unknown) =>
  isGroup(row) ? Object.fromEntries(Object.entries(row).filter(([, value]) => !isEmpty(value))) : row

function isEmpty(value: unknown): boolean {
  return (
    value === undefined ||
    value === null ||
    value === '' ||
    value === false ||
    (Array.isArray(value) && value.length === 0)
  )
}
