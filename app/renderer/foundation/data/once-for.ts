/** What is made of a list that the cache holds, made once for all who ask: every row of another long list may do so. */
export function onceFor<List extends object, Made>(make: (list: List) => Made): (list: List) => Made {
  const known = new WeakMap<List, Made>()
  return (list) => {
    const made = known.get(list) ?? make(list)
    known.set(list, made)
    return made
  }
}
