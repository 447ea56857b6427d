import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    // One screen: its tab, filters and import outlive the dataset that is opened.
    path: [ROUTES.AI_DATA, ROUTES.AI_DATA_DETAIL],
    page: lazyWithReload(() => import('./page/ai-data-page'), 'AIDataPage'),
  },
]
