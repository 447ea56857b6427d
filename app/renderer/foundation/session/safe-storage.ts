/**
 * A storage that never throws. If the browser's storage is disabled or full, nothing is stored, and everything else
 * works.
 */
export type SafeStorage = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>

/** `localStorage`: shared by all tabs. */
export const safeLocalStorage = valuesIn(() => localStorage)

/** `sessionStorage`: kept until the tab is closed, also after a reload. */
export const safeSessionStorage = valuesIn(() => sessionStorage)

function valuesIn(storage: () => Storage): SafeStorage {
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
