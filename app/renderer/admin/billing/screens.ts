import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.BILLING,
    page: lazyWithReload(() => import('./screen/billing-page'), 'BillingPage'),
    prefetch: () => ['/v1/billing/config', '/v1/billing/orders?limit=30&offset=0'],
  },
]
