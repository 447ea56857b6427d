import { isEqual, isGroup, isStoredAs, memberOf } from '@/foundation/data/is-equal'
import { byKey, layOver, type Together } from '@/foundation/data/lay-over'
import { rowKey, withRowKey, withRowKeys } from '@/foundation/data/row-keys'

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
  /** What was sent by saves whose responses were lost: each of them may have arrived, or may still do so. */
  lost: Values[]
  /** Somebody else has changed something since it was begun or saved. */
  hasChanged: boolean
}

export function begin<Values>(values: Values): Draft<Values> {
  const stored = withRowKeys(values)
  return { stored, typed: stored, lost: [], hasChanged: false }
}

export function isDirty<Values>({ stored, typed }: Draft<Values>): boolean {
  return !isEqual(typed, stored)
}

export function type<Values>(draft: Draft<Values>, typed: Values): Draft<Values> {
  return { ...draft, typed: withRowKeys(typed, draft.typed) }
}

export function read<Values>(draft: Draft<Values>, values: Values, together?: Together): Draft<Values> {
  const { typed, lost } = draft
  if (isEqual(values, draft.stored)) return draft
  const now = withRowKeys(values, draft.stored, ...lost, typed)
  const begun = lost.reduce((before, sent) => begunWith(now, before, sent, typed, together), draft.stored)
  return {
    // Not just `now`: texts keep the blanks that the server has trimmed.
    stored: layOver(now, begun, begun, together),
    typed: layOver(now, begun, typed, together),
    lost: lost.map((sent) => layOver(now, draft.stored, sent, together)),
    hasChanged: draft.hasChanged || !isStoredAs(now, begun),
  }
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
  return { ...begin(saved), typed: layOver(saved, sent.typed, draft.typed, together) }
}

/** The same for a save of some fields: an earlier one that was never answered may have stored the others. */
export function arrivePart<Values>(
  draft: Draft<Values>,
  sent: Draft<Values>,
  saved: Values,
  together?: Together,
): Draft<Values> {
  return { ...read(lose(draft, sent), saved, together), hasChanged: false }
}

export function lose<Values>(draft: Draft<Values>, sent: Draft<Values>): Draft<Values> {
  return { ...draft, lost: [...draft.lost, sent.typed] }
}

/** The draft as if nothing but these fields had been touched. */
export function only<Values extends object>(draft: Draft<Values>, names: readonly (keyof Values)[]): Draft<Values> {
  const pick = (values: Values) =>
    ({ ...draft.stored, ...Object.fromEntries(names.map((name) => [name, values[name]])) }) as Values
  return { ...draft, typed: pick(draft.typed), lost: draft.lost.map(pick) }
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
  if (isEqual(sent, before)) return before
  // A group may hold what was taken out of it.
  if (!isGroup(sent) && isStoredAs(now, sent)) return sent
  if (isEqual(now, before)) return before
  if (Array.isArray(now) && Array.isArray(sent)) {
    const versions = [now, before, sent, typed].map((list) => byKey(Array.isArray(list) ? list : []))
    const keys = new Set(versions.slice(1, 3).flatMap((rows) => [...rows.keys()]))
    return [...keys].flatMap((key) => {
      const [current, old, saved, latest] = versions.map((rows) => rows.get(key))
      // The save has added or removed this row. Whether it has arrived shows in whether the row is stored now.
      if (old === undefined || saved === undefined) return current === undefined ? [] : [old ?? saved]
      return [withRowKey(begunWith(current, old, saved, latest, together), rowKey(old))]
    }) as Value
  }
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
  return isEqual(typed, sent) ? before : sent
}
