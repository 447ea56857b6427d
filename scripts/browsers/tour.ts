import { ESCAPE } from './browser'
import type { Visitor } from './visitor'

interface Controls {
  /** A click has opened another screen. */
  isElsewhere: boolean
  /** A dialog or a menu is open over the screen. */
  isCovered: boolean
  next?: { name: string; x: number; y: number }
  hasMore?: boolean
}

export async function visitScreen(visitor: Visitor, path: string): Promise<string[]> {
  await visitor.open(path)
  return visitor.settle()
}

/**
 * Clicks all controls of a screen and of its menus, and checks what they open. Returns the errors, each with the
 * control that was clicked before.
 */
export async function openDialogs(visitor: Visitor, path: string): Promise<string[]> {
  const found = await visitScreen(visitor, path)
  const start = await visitor.evaluate<object>('inPage.currentState()')
  const clicked = new Set<string>()
  let opener = ''
  let hasEscaped = false
  while (true) {
    const given = JSON.stringify([start, [...clicked]])
    const { isElsewhere, isCovered, next, hasMore } = await visitor.evaluate<Controls>(
      `inPage.findControl(...${given})`,
    )
    if (next) {
      clicked.add(next.name)
      if (!isCovered) opener = next.name
      // An item closes its menu, so the menu has to be opened again for the next one.
      else if (hasMore) clicked.delete(opener)
      await visitor.click(next)
    } else if (isElsewhere || (isCovered && hasEscaped)) await visitor.open(path)
    else if (isCovered) await visitor.type(ESCAPE)
    else return found
    hasEscaped = isCovered && !next && !hasEscaped
    found.push(...(await visitor.settle()).map((one) => `after ${next?.name ?? 'that'}: ${one}`))
  }
}
