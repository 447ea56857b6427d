import { normalizeVersion } from '@/foundation/format/numbers'
import { isDesktop } from './addresses'

const RELOADED_FOR = 'tavelmir:reloaded_for'
const TEXT_FIELDS = 'textarea, [contenteditable="true"], input:not([type=checkbox], [type=radio], [type=hidden])'

/**
 * Loads the dashboard that belongs to the server, once for each of its versions. While a text stands in some field
 * it waits for a moment when nobody looks and nothing would be lost.
 */
export function reloadForNewVersion(serverVersion: string | undefined) {
  const version = normalizeVersion(serverVersion ?? '')
  const own = normalizeVersion(import.meta.env.VITE_APP_VERSION ?? '')
  if (isDesktop() || !version || !own || version === own) return
  // Remembered by the tab: each has its own old dashboard to replace.
  if (sessionStorage.getItem(RELOADED_FOR) === version) return
  const reload = () => {
    if (hasText()) return
    sessionStorage.setItem(RELOADED_FOR, version)
    location.reload()
  }
  document.addEventListener('visibilitychange', () => document.hidden && reload())
  reload()
}

function hasText(): boolean {
  const fields = [...document.querySelectorAll<HTMLInputElement>(TEXT_FIELDS)]
  return fields.some((field) => (field.value ?? field.textContent) !== '')
}
