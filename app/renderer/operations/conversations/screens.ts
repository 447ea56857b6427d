import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  { path: ROUTES.SESSIONS, page: lazyWithReload(() => import('./list/sessions-page'), 'SessionsPage') },
  {
    path: ROUTES.SESSION_DETAIL,
    page: lazyWithReload(() => import('./detail/session-detail-page'), 'SessionDetailPage'),
    fills: true,
  },
]
