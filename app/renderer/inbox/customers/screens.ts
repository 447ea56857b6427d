import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.CUSTOMERS,
    page: lazyWithReload(() => import('./list/customers-page'), 'CustomersPage'),
    prefetch: ({ pageSize }) => [`/v1/customers?limit=${pageSize}&offset=0`],
  },
]
