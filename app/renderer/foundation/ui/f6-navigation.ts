import { safeLocalStorage } from '@/foundation/session/safe-storage'
import { STORAGE_KEYS } from '@/foundation/session/storage-keys'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import { focusOn } from './restore-focus'

/**
 * Moves the focus to the next section with F6, and to the previous one with Shift+F6, so that keyboard users don't have
 * to press Tab through everything in between. Sections start at headings, collapsed parts, save buttons and elements
 * with `data-part`. So a long form needs headings, and so does a list below many filters.
 *
 * After ten Tabs in a row, a toast explains the key, but only once. `first` is the key press that caused this code to
 * be loaded.
 */
export function handleF6(first: KeyboardEvent) {
  let tabs = 0
  const follow = (event: KeyboardEvent) => {
    tabs = event.key === 'Tab' ? tabs + 1 : 0
    if (tabs === TABS_BEFORE_HINT) explainKey()
    if (event.key !== 'F6' || event.ctrlKey || event.altKey || event.metaKey) return
    const next = findNextPart(event.shiftKey)
    // After the last section the browser handles the key: it moves on to its own toolbars.
    if (!next) return
    event.preventDefault()
    next.scrollIntoView({ block: 'center' })
    focusOn(next)
  }
  window.addEventListener('keydown', follow)
  follow(first)
}

const TABS_BEFORE_HINT = 10
const PARTS = 'h1, h2, h3, summary, [data-pinned=bottom] button:last-child, [type=submit], [data-part]'

/** The content of a closed `<details>` has a size too, although it isn't visible. */
const COLLAPSED = 'details:not([open]) > :not(summary)'

function findNextPart(isBefore: boolean): HTMLElement | undefined {
  const around = [...document.querySelectorAll('main, [data-dialog][data-open]')].at(-1)
  const here = document.activeElement ?? document.body
  const parts = [...(around?.querySelectorAll<HTMLElement>(PARTS) ?? [])].filter(
    (part) =>
      part.getClientRects().length > 0 &&
      !part.matches(':disabled') &&
      !part.closest(COLLAPSED) &&
      here.compareDocumentPosition(part) &
        (isBefore ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING),
  )
  return parts.at(isBefore ? -1 : 0)
}

function explainKey() {
  if (safeLocalStorage.getItem(STORAGE_KEYS.KNOWS_PARTS_KEY) || !findNextPart(false)) return
  safeLocalStorage.setItem(STORAGE_KEYS.KNOWS_PARTS_KEY, 'true')
  toast.info(translator.t('keys:next'), translator.t('keys:back'), { duration: 10_000 })
}
