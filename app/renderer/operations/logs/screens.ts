import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.LOGS,
    page: lazyWithReload(() => import('./screen/logs-page'), 'LogsPage'),
    admin: true,
    fullHeight: true,
  },
]
