import type { Screen } from '@/foundation/screens/screen'
import { SCREENS } from './app-routes'

/** Whether the route table has a screen for this path, which may be one of a list and its records. */
export function hasScreen(path: string): boolean {
  return screenAt(path) !== undefined
}

/** Loads the code of a screen ahead of the click. */
export function preloadScreen(path: string) {
  screenAt(path)?.page.preload()
}

function screenAt(path: string): Screen | undefined {
  // "/chat/:sessionKey?" also serves "/chat".
  return SCREENS.find((screen) => [screen.path].flat().some((one) => one.replace(/\/:\w+\?$/, '') === path))
}
