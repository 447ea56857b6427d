import { SCREENS } from './app-routes'

/** Preloads the code of a screen, for example when its link is hovered. */
export function preloadScreen(path: string) {
  // "/chat/:sessionKey?" also serves "/chat".
  SCREENS.find((screen) => [screen.path].flat().some((one) => one.replace(/\/:\w+\?$/, '') === path))?.page.preload?.()
}
