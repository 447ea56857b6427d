import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.SESSIONS,
    page: lazyWithReload(() => import('./list/sessions-page'), 'SessionsPage'),
    prefetch: ({ pageSize }) => [['sessions.list', { limit: pageSize, offset: 0 }]],
  },
  {
    path: ROUTES.SESSION_DETAIL,
    page: lazyWithReload(() => import('./detail/session-detail-page'), 'SessionDetailPage'),
    fullHeight: true,
  },
]
