import { normalizeVersion } from '@/foundation/format/numbers'
import { safeSessionStorage } from '@/foundation/session/safe-storage'
import { isDesktop } from './urls'

const RELOADED_FOR = 'tavelmir:reloaded_for'
// A `Select` renders a hidden input, in which nobody types.
const NOT_TYPED = '[type=checkbox], [type=radio], [type=hidden], [aria-hidden=true]'
const TEXT_FIELDS = `textarea, [contenteditable=true], input:not(${NOT_TYPED})`

let serverVersionToLoad = ''

/**
 * Reloads the page if the server has another version than the dashboard, once for each version. If there are unsaved
 * edits or texts in inputs, it tries again whenever the tab is hidden.
 */
export function reloadForNewVersion(serverVersion: string | undefined) {
  const version = normalizeVersion(serverVersion ?? '')
  const own = normalizeVersion(import.meta.env.VITE_APP_VERSION ?? '')
  if (isDesktop() || !version || !own || version === own) return
  // Stored for each tab, because each tab has to be reloaded.
  if (safeSessionStorage.getItem(RELOADED_FOR) === version) return
  serverVersionToLoad = version
  document.addEventListener('visibilitychange', reloadWhenHidden)
  reload()
}

function reloadWhenHidden() {
  if (document.hidden) reload()
}

function reload() {
  if (hasText() || blocksUnload()) return
  safeSessionStorage.setItem(RELOADED_FOR, serverVersionToLoad)
  // If the browser can't store it, the page would reload again and again.
  if (safeSessionStorage.getItem(RELOADED_FOR) === serverVersionToLoad) location.reload()
}

function hasText(): boolean {
  const fields = [...document.querySelectorAll<HTMLInputElement>(TEXT_FIELDS)]
  return fields.some((field) => (field.value ?? field.textContent) !== '')
}

/** Whether the browser would ask for confirmation before it leaves the page. */
function blocksUnload(): boolean {
  return !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
}
