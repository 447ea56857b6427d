import { STORAGE_KEYS } from '@/foundation/session/storage-keys'
import { storedValues } from '@/foundation/session/stored-values'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import { focusOn } from './focus-heirs'

/**
 * F6 leads to the next heading, folded part, save button or `data-part`, and Shift+F6 back, so that nobody has to press
 * Tab through all that lies between. So a long form needs headings, and a list below many filters one for its count.
 * Whoever presses Tab so often is told once. The first key has been pressed already.
 */
export function skipByKey(first: KeyboardEvent) {
  let tabs = 0
  const follow = (event: KeyboardEvent) => {
    tabs = event.key === 'Tab' ? tabs + 1 : 0
    if (tabs === MANY_TABS) tellOfKey()
    if (event.key !== 'F6' || event.ctrlKey || event.altKey || event.metaKey) return
    const next = partBeside(event.shiftKey)
    // At the end the browser leads on to its own parts.
    if (!next) return
    event.preventDefault()
    next.scrollIntoView({ block: 'center' })
    focusOn(next)
  }
  window.addEventListener('keydown', follow)
  follow(first)
}

const MANY_TABS = 10
const PARTS = 'h1, h2, h3, summary, [data-pinned=bottom] button:last-child, [type=submit], [data-part]'

/** What a closed fold holds has a place all the same. */
const FOLDED = 'details:not([open]) > :not(summary)'

function partBeside(isBefore: boolean): HTMLElement | undefined {
  const around = [...document.querySelectorAll('main, [data-window][data-open]')].at(-1)
  const here = document.activeElement ?? document.body
  const parts = [...(around?.querySelectorAll<HTMLElement>(PARTS) ?? [])].filter(
    (part) =>
      part.getClientRects().length > 0 &&
      !part.matches(':disabled') &&
      !part.closest(FOLDED) &&
      here.compareDocumentPosition(part) &
        (isBefore ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING),
  )
  return parts.at(isBefore ? -1 : 0)
}

function tellOfKey() {
  if (storedValues.getItem(STORAGE_KEYS.KNOWS_PARTS_KEY) || !partBeside(false)) return
  storedValues.setItem(STORAGE_KEYS.KNOWS_PARTS_KEY, 'true')
  toast.info(translator.t('keys:next'), translator.t('keys:back'), { duration: 10_000 })
}
