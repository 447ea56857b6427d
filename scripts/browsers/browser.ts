/** A browser with one page, as the check uses it. */
export interface Browser {
  /** With its version. */
  name: string
  goto: (url: string) => Promise<unknown>
  /** The value of an expression in the page, which may be a promise for it. It comes as JSON. */
  ask: <Value>(expression: string) => Promise<Value>
  /** Presses of the mouse or of keys, as `pressAt` and `typed` write them. */
  act: (actions: object[]) => Promise<unknown>
  picture: () => Promise<Buffer>
  close: () => Promise<void>
}

export interface BrowserOptions {
  width: number
  height: number
  language: string
}

/** How long a browser may take for one thing, in milliseconds, before it counts as hung. */
export const PATIENCE = 60_000

export function pressAt({ x, y }: { x: number; y: number }): object[] {
  const move = { type: 'pointerMove', x: Math.round(x), y: Math.round(y) }
  const press = [
    { type: 'pointerDown', button: 0 },
    { type: 'pointerUp', button: 0 },
  ]
  return [{ type: 'pointer', id: 'mouse', actions: [move, ...press] }]
}

export function typed(keys: string): object[] {
  const actions = [...keys].flatMap((value) => ['keyDown', 'keyUp'].map((type) => ({ type, value })))
  return [{ type: 'key', id: 'keys', actions }]
}

/** A key with the one that makes it a command. */
export function commanded(key: string): object[] {
  const actions = [
    ['keyDown', CONTROL],
    ['keyDown', key],
    ['keyUp', key],
    ['keyUp', CONTROL],
  ]
  return [{ type: 'key', id: 'keys', actions: actions.map(([type, value]) => ({ type, value })) }]
}

/** Keys without a letter, as both protocols write them. */
export const ENTER = '\uE007'
export const ESCAPE = '\uE00C'
const CONTROL = '\uE009'
