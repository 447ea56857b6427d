import { STORAGE_KEYS } from '../session/storage-keys'
import { storedValues } from '../session/stored-values'

/** The language that was chosen in this browser, else its own. */
export function startLanguage(): 'en' | 'vi' {
  // Tests of plain rules, which may have texts, run without a page.
  if (!globalThis.document) return 'en'
  const stored = storedValues.getItem(STORAGE_KEYS.LANGUAGE)
  if (stored === 'en' || stored === 'vi') return stored
  return navigator.language.toLowerCase().startsWith('vi') ? 'vi' : 'en'
}
