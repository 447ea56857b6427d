import { normalizeVersion } from '@/foundation/format/numbers'
import { valuesOfTab } from '@/foundation/session/stored-values'
import { isDesktop } from './addresses'

const RELOADED_FOR = 'tavelmir:reloaded_for'
// A select box has a hidden field of its own, which nobody writes in.
const NO_TEXT = '[type=checkbox], [type=radio], [type=hidden], [aria-hidden=true]'
const TEXT_FIELDS = `textarea, [contenteditable=true], input:not(${NO_TEXT})`

let wanted = ''

/**
 * Loads the dashboard that belongs to the server, once for each of its versions. While something unsaved or a text
 * stands on the screen it waits for a moment when nobody looks and nothing would be lost.
 */
export function reloadForNewVersion(serverVersion: string | undefined) {
  const version = normalizeVersion(serverVersion ?? '')
  const own = normalizeVersion(import.meta.env.VITE_APP_VERSION ?? '')
  if (isDesktop() || !version || !own || version === own) return
  // Remembered by the tab: each has its own old dashboard to replace.
  if (valuesOfTab.getItem(RELOADED_FOR) === version) return
  wanted = version
  document.addEventListener('visibilitychange', reloadUnseen)
  reload()
}

function reloadUnseen() {
  if (document.hidden) reload()
}

function reload() {
  if (hasText() || isHeld()) return
  valuesOfTab.setItem(RELOADED_FOR, wanted)
  // What isn't remembered would be done again and again.
  if (valuesOfTab.getItem(RELOADED_FOR) === wanted) location.reload()
}

function hasText(): boolean {
  const fields = [...document.querySelectorAll<HTMLInputElement>(TEXT_FIELDS)]
  return fields.some((field) => (field.value ?? field.textContent) !== '')
}

/** Whether a screen would have the browser ask before the page goes. */
function isHeld(): boolean {
  return !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
}
