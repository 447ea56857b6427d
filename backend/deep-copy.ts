/**
 * Deep-copies sample data. Without a copy all backends of a process would share it, and a test would start with the
 * changes of the previous one. Plain objects, arrays and maps are copied; shared references remain shared.
 */
export function deepCopy<Value>(value: Value, copies = new Map<unknown, unknown>()): Value {
  const known = copies.get(value)
  if (known) return known as Value
  const keep = <Copy>(copy: Copy) => {
    copies.set(value, copy)
    return copy
  }
  const copyOf = (one: unknown) => deepCopy(one, copies)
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
