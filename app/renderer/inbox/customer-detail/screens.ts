import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.CUSTOMER_DETAIL,
    page: lazyWithReload(() => import('./customer-detail-page'), 'CustomerDetailPage'),
    prefetch: ({ id }) => [`/v1/customers/${id}`],
  },
]
