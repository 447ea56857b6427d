/**
 * Whether two values are equal in all their parts. What is missing is as good as undefined, a file only equal to itself.
 * The rows of lists may differ in the field `except`.
 */
export function isEqual(one: unknown, other: unknown, except?: string, areRows = false): boolean {
  if (Object.is(one, other)) return true
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((entry, index) => isEqual(entry, other[index], except, true))
  if (!isGroup(one) || !isGroup(other)) return false
  const names = new Set([...Object.keys(one), ...Object.keys(other)])
  if (areRows && except) names.delete(except)
  return [...names].every((name) => isEqual(memberOf(one, name), memberOf(other, name), except))
}

export type Group = Record<string, unknown>

export function isGroup(value: unknown): value is Group {
  return typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype
}

/** What stands under a name that people may have chosen: one called "constructor" finds something in every object. */
export function memberOf<Value>(group: Readonly<Record<string, Value>> | undefined, name: string): Value | undefined {
  return group && Object.hasOwn(group, name) ? group[name] : undefined
}
