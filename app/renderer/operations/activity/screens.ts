import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.ACTIVITY,
    page: lazyWithReload(() => import('./screen/activity-page'), 'ActivityPage'),
    prefetch: ({ pageSize }) => [`/v1/activity?limit=${pageSize}&offset=0`],
  },
]
