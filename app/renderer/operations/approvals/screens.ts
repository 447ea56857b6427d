import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.APPROVALS,
    page: lazyWithReload(() => import('./screen/approvals-page'), 'ApprovalsPage'),
    prefetch: () => [['exec.approval.list']],
  },
]
