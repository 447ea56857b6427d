import { isEqual, isGroup, isStoredAs, memberOf } from '@/foundation/data/is-equal'
import { byKey, layOver, type Together } from '@/foundation/data/lay-over'
import { rowKey, withRowKey, withRowKeys } from '@/foundation/data/row-keys'

/**
 * The user's edits of a record that may change on the server at the same time. Drafts are immutable: each of these
 * functions returns the next one, except `mergeForSave`.
 *
 *   setValues         the user edits the form
 *   syncStored        the record was refetched: fields without edits show the new values
 *   mergeForSave      returns the values to send: the edits, merged with the record as it is stored now
 *   confirmSave       the save has succeeded: only edits made since then are still unsaved
 *   markUnconfirmed   the response was lost: later refetches show, field by field, what was saved
 *
 * A rejected save doesn't change the draft: all edits are still unsaved.
 */
export interface Draft<Values> {
  /** The record as it was last loaded or saved. */
  stored: Values
  /** The values in the form. */
  typed: Values
  /** The values of saves whose responses were lost. Each of them may have been stored, or may still be stored later. */
  lost: Values[]
  /** Another user has changed the record since it was opened or last saved. */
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

export function read<Values>(draft: Draft<Values>, values: Values, linkedFields?: Together): Draft<Values> {
  const { typed, lost } = draft
  if (isEqual(values, draft.stored)) return draft
  const now = withRowKeys(values, draft.stored, ...lost, typed)
  const base = lost.reduce((before, sent) => findBase(now, before, sent, typed, linkedFields), draft.stored)
  return {
    // Merged instead of replaced, because texts keep the spaces that the server has trimmed.
    stored: layOver(now, base, base, linkedFields),
    typed: layOver(now, base, typed, linkedFields),
    lost: lost.map((sent) => layOver(now, draft.stored, sent, linkedFields)),
    hasChanged: draft.hasChanged || !isStoredAs(now, base),
  }
}

/**
 * The values to send: the edits, merged with the record as it is stored now. Removed fields are included as
 * `undefined`, so that the request can clear them.
 */
export function valuesOver<Values extends object>(sent: Draft<Values>, now: Values, linkedFields?: Together): Values {
  const names = Object.keys({ ...now, ...sent.typed })
  return { ...Object.fromEntries(names.map((name) => [name, undefined])), ...read(sent, now, linkedFields).typed }
}

/** `sent` is the draft when the save began, `saved` the merged values that were stored. */
export function arrive<Values>(
  draft: Draft<Values>,
  sent: Draft<Values>,
  saved: Values,
  linkedFields?: Together,
): Draft<Values> {
  return { ...begin(saved), typed: layOver(saved, sent.typed, draft.typed, linkedFields) }
}

/**
 * Like `confirmSave`, for a save of some fields. Earlier unconfirmed saves are kept, since they may have stored other
 * fields.
 */
export function arrivePart<Values>(
  draft: Draft<Values>,
  sent: Draft<Values>,
  saved: Values,
  linkedFields?: Together,
): Draft<Values> {
  return { ...read(lose(draft, sent), saved, linkedFields), hasChanged: false }
}

export function lose<Values>(draft: Draft<Values>, sent: Draft<Values>): Draft<Values> {
  return { ...draft, lost: [...draft.lost, sent.typed] }
}

/** The draft without the edits of all other fields. */
export function only<Values extends object>(draft: Draft<Values>, names: readonly (keyof Values)[]): Draft<Values> {
  const pick = (values: Values) =>
    ({ ...draft.stored, ...Object.fromEntries(names.map((name) => [name, values[name]])) }) as Values
  return { ...draft, typed: pick(draft.typed), lost: draft.lost.map(pick) }
}

/** Discards the edits up to the snapshot `until`, and keeps later ones. */
export function forget<Values>(draft: Draft<Values>, until: Values, linkedFields?: Together): Draft<Values> {
  return { ...begin(draft.stored), typed: layOver(draft.stored, until, draft.typed, linkedFields) }
}

/**
 * Returns the values with which the user's edits are compared after a lost response. For each field, the stored
 * value is
 * - the sent one: the save has succeeded. Restoring the previous value is a new edit now.
 * - the previous one: the save has not been stored (yet).
 * - another one: it comes from another user, and the user's edit is kept.
 */
function findBase<Value>(now: Value, before: Value, sent: Value, typed: Value, linkedFields: Together = []): Value {
  if (isEqual(sent, before)) return before
  // Not for objects, since `isStoredAs` doesn't notice if a removed field is still stored.
  if (!isGroup(sent) && isStoredAs(now, sent)) return sent
  if (isEqual(now, before)) return before
  if (Array.isArray(now) && Array.isArray(sent)) {
    const versions = [now, before, sent, typed].map((list) => byKey(Array.isArray(list) ? list : []))
    const keys = new Set(versions.slice(1, 3).flatMap((rows) => [...rows.keys()]))
    return [...keys].flatMap((key) => {
      const [current, old, saved, latest] = versions.map((rows) => rows.get(key))
      // The save has added or removed this row. Whether it has succeeded shows in whether the row is stored now.
      if (old === undefined || saved === undefined) return current === undefined ? [] : [old ?? saved]
      return [withRowKey(findBase(current, old, saved, latest, linkedFields), rowKey(old))]
    }) as Value
  }
  if (isGroup(now) && isGroup(sent)) {
    const [old, latest] = [before, typed].map((group) => (isGroup(group) ? group : {})) as [typeof sent, typeof sent]
    const pick = (name: string) =>
      findBase(memberOf(now, name), memberOf(old, name), memberOf(sent, name), memberOf(latest, name), linkedFields)
    const names = new Set([...Object.keys(old), ...Object.keys(sent)])
    const picked = Object.fromEntries([...names].map((name) => [name, pick(name)]))
    // Linked fields, such as a number and its unit, are saved together or not at all.
    for (const set of linkedFields.filter((one) => one.some((name) => names.has(name)))) {
      const has = (values: typeof sent) => set.every((name) => isStoredAs(memberOf(now, name), memberOf(values, name)))
      const source = has(sent) ? sent : has(old) ? old : undefined
      if (source) for (const name of set) picked[name] = memberOf(source, name)
    }
    return picked as Value
  }
  return isEqual(typed, sent) ? before : sent
}
