/** Deep equality. A missing property equals an undefined one. Files and other class instances only equal themselves. */
export function isEqual(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((entry, index) => isEqual(entry, other[index]))
  if (!isPlainObject(one) || !isPlainObject(other)) return false
  const names = new Set([...Object.keys(one), ...Object.keys(other)])
  return [...names].every((name) => isEqual(getOwn(one, name), getOwn(other, name)))
}

/** Whether the server has stored what was sent. It may have trimmed texts and added ids or defaults. */
export function isStoredAs(stored: unknown, sent: unknown): boolean {
  if (typeof sent === 'string') return typeof stored === 'string' ? stored.trim() === sent.trim() : !sent && !stored
  if (isEmpty(sent)) return isEmpty(stored)
  if (Array.isArray(sent) && Array.isArray(stored))
    return stored.length === sent.length && sent.every((entry, index) => isStoredAs(stored[index], entry))
  if (!isPlainObject(sent) || !isPlainObject(stored)) return isEqual(stored, sent)
  return Object.entries(sent).every(([name, value]) => isStoredAs(getOwn(stored, name), value))
}

export function isEmpty(value: unknown): boolean {
  return value === undefined || value === null || value === '' || value === false || isEqual(value, [])
}

export type PlainObject = Record<string, unknown>

export function isPlainObject(value: unknown): value is PlainObject {
  return typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype
}

/** Reads an own property. Users may have chosen its name, and "constructor" is inherited by every object. */
export function getOwn<Value>(group: Readonly<Record<string, Value>> | undefined, name: string): Value | undefined {
  return group && Object.hasOwn(group, name) ? group[name] : undefined
}
