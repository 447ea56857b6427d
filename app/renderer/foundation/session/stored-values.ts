/** What the browser keeps by name. Where it forbids that, or has no room, nothing is kept and everything else works. */
export type StoredValues = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>

/** Kept from visit to visit, for all tabs. */
export const storedValues = valuesIn(() => localStorage)

/** Kept until the tab is closed, also when its page is loaded anew. */
export const valuesOfTab = valuesIn(() => sessionStorage)

function valuesIn(storage: () => Storage): StoredValues {
  function attempt<Result>(use: (values: Storage) => Result): Result | null {
    try {
      return use(storage())
    } catch {
      return null
    }
  }
  return {
    getItem: (name) => attempt((values) => values.getItem(name)),
    setItem: (name, value) => void attempt((values) => values.setItem(name, value)),
    removeItem: (name) => void attempt((values) => values.removeItem(name)),
  }
}
