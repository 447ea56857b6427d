/**
 * Caches a value that is computed from a list, such as a lookup table, for as long as the list exists. Use it if every
 * row of another long list needs that value.
 */
export function memoizeByReference<List extends object, Result>(
  compute: (list: List) => Result,
): (list: List) => Result {
  const results = new WeakMap<List, Result>()
  return (list) => {
    const result = results.get(list) ?? compute(list)
    results.set(list, result)
    return result
  }
}
