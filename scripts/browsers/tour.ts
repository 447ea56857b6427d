import { ESCAPE } from './browser'
import type { Visitor } from './visitor'

interface Controls {
  /** A press has led to another screen. */
  isElsewhere: boolean
  /** Something has opened over the screen. */
  isCovered: boolean
  next?: { name: string; x: number; y: number }
  hasMore?: boolean
}

export async function visitScreen(visitor: Visitor, path: string): Promise<string[]> {
  await visitor.open(path)
  return visitor.look()
}

/** Presses what is on a screen, and in its menus, and looks at what opens. Tells what is wrong, and after which press. */
export async function openWindows(visitor: Visitor, path: string): Promise<string[]> {
  const found = await visitScreen(visitor, path)
  const start = await visitor.ask<object>('inPage.place()')
  const pressed = new Set<string>()
  let opener = ''
  let hasEscaped = false
  while (true) {
    const given = JSON.stringify([start, [...pressed]])
    const { isElsewhere, isCovered, next, hasMore } = await visitor.ask<Controls>(`inPage.findControl(...${given})`)
    if (next) {
      pressed.add(next.name)
      if (!isCovered) opener = next.name
      // Each item closes its menu, so the menu is opened again for the next.
      else if (hasMore) pressed.delete(opener)
      await visitor.press(next)
    } else if (isElsewhere || (isCovered && hasEscaped)) await visitor.open(path)
    else if (isCovered) await visitor.type(ESCAPE)
    else return found
    hasEscaped = isCovered && !next && !hasEscaped
    found.push(...(await visitor.look()).map((one) => `after ${next?.name ?? 'that'}: ${one}`))
  }
}
