import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    // A single screen, so that the tab, filters and import are kept when another dataset is opened.
    path: [ROUTES.AI_DATA, ROUTES.AI_DATA_DETAIL],
    page: lazyWithReload(() => import('./page/ai-data-page'), 'AIDataPage'),
  },
]
