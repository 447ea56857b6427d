import './table.css'
import { type RefObject, useLayoutEffect } from 'react'
import { useIsNarrowScreen, useMediaQuery } from '@/foundation/hooks/use-is-narrow-screen'
import { useUiStore } from '@/foundation/session/ui-store'

/**
 * Renders each row of a table as a block on phones, and next to the open sidebar of a tablet. For the styles in
 * `table.css` it marks the cells with data attributes, such as the name of their column. Returns the class for the
 * table.
 */
export function useStackedRows(table: RefObject<HTMLTableElement | null>, stacks = true) {
  const isPhone = useIsNarrowScreen()
  const isTablet = useMediaQuery('(max-width: 1023.98px)')
  const isSidebarCollapsed = useUiStore((state) => state.sidebarCollapsed)
  const isStacked = stacks && (isPhone || (isTablet && !isSidebarCollapsed))
  useLayoutEffect(() => {
    if (!isStacked || !table.current) return
    const element = table.current
    const update = () => markCells(element)
    update()
    const changes = new MutationObserver(update)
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
    // A single cell across all columns needs no column name.
    if (cells.length !== columns.length) continue
    const headingCell = headingCellOf(row)
    const heading = headingCell ? cells.indexOf(headingCell) : -1
    for (const [index, cell] of cells.entries()) {
      const text = cell.textContent?.trim() ?? ''
      const isCheckbox = !text && index < heading && !!cell.querySelector('[role=checkbox]')
      const isPicture = !isCheckbox && index < heading && !!cell.querySelector('img, svg')
      const isActions = index !== heading && index === cells.length - 1 && !!cell.querySelector('button, a')
      setData(cell, 'heading', index === heading)
      setData(cell, 'box', isCheckbox)
      setData(cell, 'picture', isPicture)
      setData(cell, 'actions', isActions)
      setData(cell, 'blank', /^[-–—]$/.test(text) || !!cell.querySelector(':scope > div:empty:only-child'))
      setData(cell, 'wide', index !== heading && !isActions && hasLongText(cell))
      setData(cell, 'column', !isCheckbox && !isPicture && !isActions && columns[index])
    }
  }
  leaveRoomForActions(table)
}

/** Returns the cell that identifies a row: the one with `main`, otherwise the first one with text. */
export function headingCellOf(row: HTMLTableRowElement): HTMLTableCellElement | undefined {
  const cells = [...row.cells]
  return cells.find((cell) => cell.hasAttribute('data-main')) ?? cells.find((cell) => cell.textContent?.trim())
}

/**
 * Reserves room for the buttons next to the heading. All widths are read before one is written, so that the browser
 * computes the layout only once. Cells in a hidden tab have no width.
 */
function leaveRoomForActions(table: HTMLTableElement) {
  const cells = [...table.querySelectorAll<HTMLElement>('td[data-actions]')]
  for (const [cell, width] of cells.map((cell) => [cell, cell.offsetWidth] as const))
    if (width > 0) cell.parentElement?.style.setProperty('--actions-width', `${width}px`)
}

/**
 * Whether the text needs the full width. In half the width of a phone it would take many lines, or an email address
 * would break in the middle.
 */
function hasLongText(cell: HTMLElement): boolean {
  const texts = document.createTreeWalker(cell, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) if (/.{25}|\S{17}/.test(texts.currentNode.textContent ?? '')) return true
  return false
}

function setData(cell: HTMLElement, name: string, value: string | boolean | undefined) {
  if (value) cell.dataset[name] = value === true ? '' : value
  else delete cell.dataset[name]
}
