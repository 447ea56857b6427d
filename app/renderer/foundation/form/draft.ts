import { getOwn, isEqual, isPlainObject, isStoredAs } from '@/foundation/data/is-equal'
import { rowKey, withRowKey, withRowKeys } from '@/foundation/data/row-keys'
import { byKey, type LinkedFields, threeWayMerge } from '@/foundation/data/three-way-merge'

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
  values: Values
  /** The values of saves whose responses were lost. Each of them may have been stored, or may still be stored later. */
  unconfirmed: Values[]
  /** Another user has changed the record since it was opened or last saved. */
  changedByOthers: boolean
}

export function createDraft<Values>(values: Values): Draft<Values> {
  const stored = withRowKeys(values)
  return { stored, values: stored, unconfirmed: [], changedByOthers: false }
}

export function isDirty<Values>({ stored, values }: Draft<Values>): boolean {
  return !isEqual(values, stored)
}

export function setValues<Values>(draft: Draft<Values>, typed: Values): Draft<Values> {
  return { ...draft, values: withRowKeys(typed, draft.values) }
}

export function syncStored<Values>(
  draft: Draft<Values>,
  refetched: Values,
  linkedFields?: LinkedFields,
): Draft<Values> {
  const { values, unconfirmed } = draft
  if (isEqual(refetched, draft.stored)) return draft
  const now = withRowKeys(refetched, draft.stored, ...unconfirmed, values)
  const base = unconfirmed.reduce((before, sent) => findBase(now, before, sent, values, linkedFields), draft.stored)
  return {
    // Merged instead of replaced, because texts keep the spaces that the server has trimmed.
    stored: threeWayMerge(now, base, base, linkedFields),
    values: threeWayMerge(now, base, values, linkedFields),
    unconfirmed: unconfirmed.map((sent) => threeWayMerge(now, draft.stored, sent, linkedFields)),
    changedByOthers: draft.changedByOthers || !isStoredAs(now, base),
  }
}

/**
 * The values to send: the edits, merged with the record as it is stored now. Removed fields are included as
 * `undefined`, so that the request can clear them.
 */
export function mergeForSave<Values extends object>(
  sent: Draft<Values>,
  now: Values,
  linkedFields?: LinkedFields,
): Values {
  const names = Object.keys({ ...now, ...sent.values })
  return {
    ...Object.fromEntries(names.map((name) => [name, undefined])),
    ...syncStored(sent, now, linkedFields).values,
  }
}

/** `sent` is the draft when the save began, `saved` the merged values that were stored. */
export function confirmSave<Values>(
  draft: Draft<Values>,
  sent: Draft<Values>,
  saved: Values,
  linkedFields?: LinkedFields,
): Draft<Values> {
  return { ...createDraft(saved), values: threeWayMerge(saved, sent.values, draft.values, linkedFields) }
}

/**
 * Like `confirmSave`, for a save of some fields. Earlier unconfirmed saves are kept, since they may have stored other
 * fields.
 */
export function confirmPartialSave<Values>(
  draft: Draft<Values>,
  sent: Draft<Values>,
  saved: Values,
  linkedFields?: LinkedFields,
): Draft<Values> {
  return { ...syncStored(markUnconfirmed(draft, sent), saved, linkedFields), changedByOthers: false }
}

export function markUnconfirmed<Values>(draft: Draft<Values>, sent: Draft<Values>): Draft<Values> {
  return { ...draft, unconfirmed: [...draft.unconfirmed, sent.values] }
}

/** The draft without the edits of all other fields. */
export function pickFields<Values extends object>(
  draft: Draft<Values>,
  names: readonly (keyof Values)[],
): Draft<Values> {
  const pick = (values: Values) =>
    ({ ...draft.stored, ...Object.fromEntries(names.map((name) => [name, values[name]])) }) as Values
  return { ...draft, values: pick(draft.values), unconfirmed: draft.unconfirmed.map(pick) }
}

/** Discards the edits up to the snapshot `until`, and keeps later ones. */
export function discardEdits<Values>(draft: Draft<Values>, until: Values, linkedFields?: LinkedFields): Draft<Values> {
  return { ...createDraft(draft.stored), values: threeWayMerge(draft.stored, until, draft.values, linkedFields) }
}

/**
 * Returns the values with which the user's edits are compared after a lost response. For each field, the stored
 * value is
 * - the sent one: the save has succeeded. Restoring the previous value is a new edit now.
 * - the previous one: the save has not been stored (yet).
 * - another one: it comes from another user, and the user's edit is kept.
 */
function findBase<Value>(now: Value, before: Value, sent: Value, typed: Value, linkedFields: LinkedFields = []): Value {
  if (isEqual(sent, before)) return before
  // Not for objects, since `isStoredAs` doesn't notice if a removed field is still stored.
  if (!isPlainObject(sent) && isStoredAs(now, sent)) return sent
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
  if (isPlainObject(now) && isPlainObject(sent)) {
    const [old, latest] = [before, typed].map((group) => (isPlainObject(group) ? group : {})) as [
      typeof sent,
      typeof sent,
    ]
    const pick = (name: string) =>
      findBase(getOwn(now, name), getOwn(old, name), getOwn(sent, name), getOwn(latest, name), linkedFields)
    const names = new Set([...Object.keys(old), ...Object.keys(sent)])
    const picked = Object.fromEntries([...names].map((name) => [name, pick(name)]))
    // Linked fields, such as a number and its unit, are saved together or not at all.
    for (const set of linkedFields.filter((one) => one.some((name) => names.has(name)))) {
      const has = (values: typeof sent) => set.every((name) => isStoredAs(getOwn(now, name), getOwn(values, name)))
      const source = has(sent) ? sent : has(old) ? old : undefined
      if (source) for (const name of set) picked[name] = getOwn(source, name)
    }
    return picked as Value
  }
  return isEqual(typed, sent) ? before : sent
}
