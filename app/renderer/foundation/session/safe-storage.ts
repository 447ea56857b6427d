/**
 * A storage that never throws. If the browser's storage is disabled or full, nothing is stored, and everything else
 * works.
 */
export type SafeStorage = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>

/** `localStorage`: shared by all tabs. */
export const safeLocalStorage = createSafeStorage(() => localStorage)

/** `sessionStorage`: kept until the tab is closed, also after a reload. */
export const safeSessionStorage = createSafeStorage(() => sessionStorage)

function createSafeStorage(getStorage: () => Storage): SafeStorage {
  function attempt<Result>(use: (storage: Storage) => Result): Result | null {
    try {
      return use(getStorage())
    } catch {
      return null
    }
  }
  return {
    getItem: (key) => attempt((storage) => storage.getItem(key)),
    setItem: (key, value) => void attempt((storage) => storage.setItem(key, value)),
    removeItem: (key) => void attempt((storage) => storage.removeItem(key)),
  }
}
