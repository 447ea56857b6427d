import { safeLocalStorage } from '../session/safe-storage'
import { STORAGE_KEYS } from '../session/storage-keys'

/** Returns the language that was chosen in this browser, otherwise the browser's own. */
export function startLanguage(): 'en' | 'vi' {
  // Some unit tests run without a DOM.
  if (!globalThis.document) return 'en'
  const stored = safeLocalStorage.getItem(STORAGE_KEYS.LANGUAGE)
  if (stored === 'en' || stored === 'vi') return stored
  return navigator.language.toLowerCase().startsWith('vi') ? 'vi' : 'en'
}
