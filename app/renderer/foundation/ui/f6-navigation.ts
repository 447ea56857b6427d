import { safeLocalStorage } from '@/foundation/session/safe-storage'
import { STORAGE_KEYS } from '@/foundation/session/storage-keys'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import { focusOn } from './restore-focus'

/**
 * Moves the focus to the next section with F6, and to the previous one with Shift+F6, so that keyboard users don't have
 * to press Tab through everything in between. Sections start at headings, collapsible parts, save buttons and elements
 * with `data-part`. So a long form needs headings, and so does a list below many filters.
 *
 * After ten Tabs in a row, a toast explains the key, but only once. `first` is the key press that caused this code to
 * be loaded.
 */
export function handleF6(first: KeyboardEvent) {
  let tabs = 0
  const handleKey = (event: KeyboardEvent) => {
    tabs = event.key === 'Tab' ? tabs + 1 : 0
    if (tabs === TABS_BEFORE_HINT) explainF6()
    if (event.key !== 'F6' || event.ctrlKey || event.altKey || event.metaKey) return
    const next = findNextSection(event.shiftKey)
    // After the last section the browser handles the key: it moves on to its own toolbars.
    if (!next) return
    event.preventDefault()
    next.scrollIntoView({ block: 'center' })
    focusOn(next)
  }
  window.addEventListener('keydown', handleKey)
  handleKey(first)
}

const TABS_BEFORE_HINT = 10
const SECTION_STARTS = 'h1, h2, h3, summary, [data-pinned=bottom] button:last-child, [type=submit], [data-part]'

/** The content of a closed `<details>` has a size too, although it isn't visible. */
const COLLAPSED = 'details:not([open]) > :not(summary)'

function findNextSection(isBackwards: boolean): HTMLElement | undefined {
  const container = [...document.querySelectorAll('main, [data-dialog][data-open]')].at(-1)
  const focused = document.activeElement ?? document.body
  const starts = [...(container?.querySelectorAll<HTMLElement>(SECTION_STARTS) ?? [])].filter(
    (start) =>
      start.getClientRects().length > 0 &&
      !start.matches(':disabled') &&
      !start.closest(COLLAPSED) &&
      focused.compareDocumentPosition(start) &
        (isBackwards ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING),
  )
  return starts.at(isBackwards ? -1 : 0)
}

function explainF6() {
  if (safeLocalStorage.getItem(STORAGE_KEYS.KNOWS_PARTS_KEY) || !findNextSection(false)) return
  safeLocalStorage.setItem(STORAGE_KEYS.KNOWS_PARTS_KEY, 'true')
  toast.info(translator.t('keys:next'), translator.t('keys:back'), { duration: 10_000 })
}
