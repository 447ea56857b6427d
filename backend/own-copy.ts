/**
 * The samples of an area stand in the code, where all backends of a process would share them: what one test had changed,
 * the next one began with. Copies groups and lists; what occurs twice stays one thing.
 */
export function ownCopy<Value>(value: Value, copies = new Map<unknown, unknown>()): Value {
  const known = copies.get(value)
  if (known) return known as Value
  const keep = <Copy>(copy: Copy) => {
    copies.set(value, copy)
    return copy
  }
  const copyOf = (one: unknown) => ownCopy(one, copies)
  if (Array.isArray(value)) {
    const copy = keep<unknown[]>([])
    for (const one of value) copy.push(copyOf(one))
    return copy as Value
  }
  if (value instanceof Map) {
    const copy = keep(new Map())
    for (const [key, one] of value) copy.set(key, copyOf(one))
    return copy as Value
  }
  if (typeof value !== 'object' || !value || Object.getPrototypeOf(value) !== Object.prototype) return value
  const copy = keep<Record<string, unknown>>({})
  for (const [name, one] of Object.entries(value)) copy[name] = copyOf(one)
  return copy as Value
}
