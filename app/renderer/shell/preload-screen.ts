import { SCREENS } from './app-routes'

/** Loads the code of a screen ahead of the click. The path may be one of a list and its records. */
export function preloadScreen(path: string) {
  // "/chat/:sessionKey?" also serves "/chat".
  SCREENS.find((screen) => [screen.path].flat().some((one) => one.replace(/\/:\w+\?$/, '') === path))?.page.preload?.()
}
