import './table.css'
import { type RefObject, useLayoutEffect } from 'react'
import { useIsNarrowScreen, useMediaQuery } from '@/foundation/hooks/use-is-narrow-screen'
import { useUiStore } from '@/foundation/session/ui-store'

/**
 * Lets a table on a phone, and beside the open sidebar of a tablet, draw each row as a block (`table.css`), for which
 * every cell has to know its column. Returns the class that the table needs.
 */
export function useStackedRows(table: RefObject<HTMLTableElement | null>, stacks = true) {
  const isPhone = useIsNarrowScreen()
  const isTablet = useMediaQuery('(max-width: 1023.98px)')
  const hasRail = useUiStore((state) => state.sidebarCollapsed)
  const isStacked = stacks && (isPhone || (isTablet && !hasRail))
  useLayoutEffect(() => {
    if (!isStacked || !table.current) return
    const element = table.current
    const mark = () => markCells(element)
    mark()
    const changes = new MutationObserver(mark)
    changes.observe(element, { childList: true, characterData: true, subtree: true })
    return () => changes.disconnect()
  }, [table, isStacked])
  return isStacked ? 'table-stacked' : undefined
}

function markCells(table: HTMLTableElement) {
  const columns = [...(table.tHead?.rows[0]?.cells ?? [])].map((head) =>
    head.querySelector('.sr-only') ? '' : (head.textContent ?? '').trim(),
  )
  for (const row of [...table.tBodies].flatMap((body) => [...body.rows])) {
    const cells = [...row.cells]
    // A row of one cell across all columns speaks for itself.
    if (cells.length !== columns.length) continue
    const headingCell = headingOf(row)
    const heading = headingCell ? cells.indexOf(headingCell) : -1
    for (const [index, cell] of cells.entries()) {
      const text = cell.textContent?.trim() ?? ''
      const isBox = !text && index < heading && !!cell.querySelector('[role=checkbox]')
      const isPicture = !isBox && index < heading && !!cell.querySelector('img, svg')
      const isActions = index !== heading && index === cells.length - 1 && !!cell.querySelector('button, a')
      mark(cell, 'heading', index === heading)
      mark(cell, 'box', isBox)
      mark(cell, 'picture', isPicture)
      mark(cell, 'actions', isActions)
      mark(cell, 'blank', /^[-–—]$/.test(text) || !!cell.querySelector(':scope > div:empty:only-child'))
      mark(cell, 'wide', index !== heading && !isActions && hasLongText(cell))
      mark(cell, 'column', !isBox && !isPicture && !isActions && columns[index])
    }
  }
  leaveRoomForActions(table)
}

/** The cell that tells what a row is about: the one marked so, else the first with a text. */
export function headingOf(row: HTMLTableRowElement): HTMLTableCellElement | undefined {
  const cells = [...row.cells]
  return cells.find((cell) => cell.hasAttribute('data-main')) ?? cells.find((cell) => cell.textContent?.trim())
}

/**
 * The heading has the rest of their line. All are measured before one is changed, so that there is one layout; those of
 * a hidden tab have no width.
 */
function leaveRoomForActions(table: HTMLTableElement) {
  const cells = [...table.querySelectorAll<HTMLElement>('td[data-actions]')]
  for (const [cell, width] of cells.map((cell) => [cell, cell.offsetWidth] as const))
    if (width > 0) cell.parentElement?.style.setProperty('--actions-width', `${width}px`)
}

/** Half the width of a phone would break it into many lines, or a word such as an e-mail address in its middle. */
function hasLongText(cell: HTMLElement): boolean {
  const texts = document.createTreeWalker(cell, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) if (/.{25}|\S{17}/.test(texts.currentNode.textContent ?? '')) return true
  return false
}

function mark(cell: HTMLElement, name: string, value: string | boolean | undefined) {
  if (value) cell.dataset[name] = value === true ? '' : value
  else delete cell.dataset[name]
}
