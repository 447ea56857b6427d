import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

/** What the areas and their subjects list in their `screens.ts`. */
const listed = import.meta.glob<Screen[]>(['../*/screens.ts', '../*/*/screens.ts'], { import: 'SCREENS', eager: true })

export const SCREENS: Screen[] = [
  { path: ROUTES.OVERVIEW, page: lazyWithReload(() => import('./overview/welcome-page'), 'WelcomePage') },
  ...Object.values(listed).flat(),
]
