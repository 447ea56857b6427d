/** A browser with a single page. Each browser has its own implementation. */
export interface Browser {
  /** With its version. */
  name: string
  goto: (url: string) => Promise<unknown>
  /** Evaluates an expression in the page and awaits its value, which must be serializable as JSON. */
  evaluate: <Value>(expression: string) => Promise<Value>
  /** Performs the actions that the functions below return. */
  act: (actions: object[]) => Promise<unknown>
  screenshot: () => Promise<Buffer>
  close: () => Promise<void>
}

export interface BrowserOptions {
  width: number
  height: number
  language: string
}

/** In milliseconds. A command that takes longer counts as hung. */
export const TIMEOUT = 60_000

export function clickActions({ x, y }: { x: number; y: number }): object[] {
  const move = { type: 'pointerMove', x: Math.round(x), y: Math.round(y) }
  const press = [
    { type: 'pointerDown', button: 0 },
    { type: 'pointerUp', button: 0 },
  ]
  return [{ type: 'pointer', id: 'mouse', actions: [move, ...press] }]
}

export function keyActions(keys: string): object[] {
  const actions = [...keys].flatMap((value) => ['keyDown', 'keyUp'].map((type) => ({ type, value })))
  return [{ type: 'key', id: 'keys', actions }]
}

/** Presses a key together with the Control key. */
export function shortcutActions(key: string): object[] {
  const actions = [
    ['keyDown', CONTROL],
    ['keyDown', key],
    ['keyUp', key],
    ['keyUp', CONTROL],
  ]
  return [{ type: 'key', id: 'keys', actions: actions.map(([type, value]) => ({ type, value })) }]
}

/** Special keys, as both protocols encode them. */
export const ENTER = '\uE007'
export const ESCAPE = '\uE00C'
const CONTROL = '\uE009'
