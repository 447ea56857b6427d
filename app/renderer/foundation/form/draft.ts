import { isGroup, memberOf } from '@/foundation/data/is-equal'
import { layOver, type Together } from '@/foundation/data/lay-over'
import {
  hasId,
  isSame,
  isStoredAs,
  isSurely,
  keepMarks,
  pairArrived,
  pairStored,
  pairTyped,
} from '@/foundation/data/pair-rows'

/**
 * What somebody types over a record that changes meanwhile. Each step gives the next draft:
 *
 *   a reading comes          `read`      what nobody touched here follows it
 *   something is typed       `type`
 *   a save goes out          keeps the draft of that moment, and sends its `valuesOver` what is stored then
 *   the save has arrived     `arrive`    what was typed since is a change of its own
 *   its answer is lost       `lose`      readings tell, field by field, whether it arrived
 *   it was refused           nothing: all that was typed still waits
 */
export interface Draft<Values> {
  /** As far as known. */
  stored: Values
  /** As it is on screen. */
  typed: Values
  /** What a save sent that was never answered. */
  lost?: Values
  /** Somebody else has changed something since it was begun or saved. */
  hasChanged: boolean
}

export function begin<Values>(stored: Values): Draft<Values> {
  return { stored, typed: stored, hasChanged: false }
}

export function isDirty<Values>({ stored, typed }: Draft<Values>): boolean {
  return !isSame(typed, stored)
}

export function type<Values>(draft: Draft<Values>, typed: Values): Draft<Values> {
  return { ...draft, typed }
}

export function read<Values>(draft: Draft<Values>, now: Values, together?: Together): Draft<Values> {
  const { typed, lost } = draft
  if (isSame(now, draft.stored)) return draft
  const begun = lost === undefined ? draft.stored : begunWith(now, draft.stored, lost, typed, together)
  const stored = keepMarks(now, begun, typed)
  const next = {
    stored,
    typed: layOver(stored, begun, typed, together),
    hasChanged: draft.hasChanged || !isStoredAs(now, begun),
  }
  return lost === undefined ? next : { ...next, lost: layOver(stored, begun, lost, together) }
}

/**
 * What a save of the draft sends, over the record as it is stored by then. What was emptied is named, so that it can be
 * taken out.
 */
export function valuesOver<Values extends object>(sent: Draft<Values>, now: Values, together?: Together): Values {
  const names = Object.keys({ ...now, ...sent.typed })
  return { ...Object.fromEntries(names.map((name) => [name, undefined])), ...read(sent, now, together).typed }
}

/** `saved` is what was stored, `sent` the draft of which it was made. */
export function arrive<Values>(
  draft: Draft<Values>,
  sent: Draft<Values>,
  saved: Values,
  together?: Together,
): Draft<Values> {
  return { stored: saved, typed: layOver(saved, sent.typed, draft.typed, together), hasChanged: false }
}

/** The same for a save of some fields: an earlier one that was never answered may have stored the others. */
export function arrivePart<Values>(
  draft: Draft<Values>,
  sent: Draft<Values>,
  saved: Values,
  together?: Together,
): Draft<Values> {
  return { ...read(lose(draft, sent, together), saved, together), hasChanged: false }
}

/** What an earlier lost answer was about may still arrive, unless this one was about it, too. */
export function lose<Values>(draft: Draft<Values>, sent: Draft<Values>, together?: Together): Draft<Values> {
  const { lost } = draft
  return { ...draft, lost: lost ? layOver(lost, draft.stored, sent.typed, together) : sent.typed }
}

/** The draft as if nothing but these fields had been touched. */
export function only<Values extends object>(draft: Draft<Values>, names: readonly (keyof Values)[]): Draft<Values> {
  const pick = (values: Values) =>
    ({ ...draft.stored, ...Object.fromEntries(names.map((name) => [name, values[name]])) }) as Values
  return { ...draft, typed: pick(draft.typed), lost: draft.lost && pick(draft.lost) }
}

/** Takes back what was typed until the values were as in `until`. */
export function forget<Values>(draft: Draft<Values>, until: Values, together?: Together): Draft<Values> {
  return { ...begin(draft.stored), typed: layOver(draft.stored, until, draft.typed, together) }
}

/**
 * With what the typed values compare, once the answer to a save was lost. What is stored as it was sent has arrived: what
 * is typed since is a new change, also back to the former value. What is stored as before hasn't. Anything else comes
 * from somebody else, and what was typed holds.
 */
function begunWith<Value>(now: Value, before: Value, sent: Value, typed: Value, together: Together = []): Value {
  if (isSame(sent, before)) return before
  // A group may hold what was taken out of it.
  if (!isGroup(sent) && isStoredAs(now, sent)) return sent
  if (isSame(now, before)) return before
  if (Array.isArray(now) && Array.isArray(sent))
    return rowsBegunWith(
      now,
      Array.isArray(before) ? before : [],
      sent,
      Array.isArray(typed) ? typed : [],
      together,
    ) as Value
  if (isGroup(now) && isGroup(sent)) {
    const [old, latest] = [before, typed].map((group) => (isGroup(group) ? group : {})) as [typeof sent, typeof sent]
    const pick = (name: string) =>
      begunWith(memberOf(now, name), memberOf(old, name), memberOf(sent, name), memberOf(latest, name), together)
    const names = new Set([...Object.keys(old), ...Object.keys(sent)])
    const picked = Object.fromEntries([...names].map((name) => [name, pick(name)]))
    // A number arrives with its unit, or not at all.
    for (const set of together.filter((one) => one.some((name) => names.has(name)))) {
      const has = (values: typeof sent) => set.every((name) => isStoredAs(memberOf(now, name), memberOf(values, name)))
      const source = has(sent) ? sent : has(old) ? old : undefined
      if (source) for (const name of set) picked[name] = memberOf(source, name)
    }
    return picked as Value
  }
  return isSame(typed, sent) ? before : sent
}

function rowsBegunWith(now: unknown[], before: unknown[], sent: unknown[], typed: unknown[], together: Together) {
  const sentAt = pairTyped(before, sent)
  const storedAt = pairStored(before, now, sentAt)
  const arrivedAt = pairArrived(sent, now)
  const typedAt = pairTyped(sent, typed)
  const latest = (place: number) => (typedAt[place] === undefined ? undefined : typed[typedAt[place]])
  const kept = before.flatMap((row, index) => {
    const [there, here] = [storedAt[index], sentAt[index]]
    // It was taken out, and is out unless it is still stored, and not as one that was added in its place.
    if (here === undefined)
      return there === undefined || arrivedAt.includes(there) || !isSurely(row, now[there])
        ? []
        : [{ place: index, row }]
    if (!hasId(row) && arrivedAt[here] !== undefined) return [{ place: here, row: sent[here] }]
    if (there === undefined) return [{ place: here, row: isSame(latest(here), sent[here]) ? row : sent[here] }]
    return [{ place: here, row: begunWith(now[there], row, sent[here], latest(here), together) }]
  })
  const added = sent.flatMap((row, place) =>
    sentAt.includes(place) || arrivedAt[place] === undefined ? [] : [{ place, row }],
  )
  return [...kept, ...added].sort((one, other) => one.place - other.place).map(({ row }) => row)
}
