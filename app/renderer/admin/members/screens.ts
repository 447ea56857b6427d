import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.ADMINISTRATION,
    page: lazyWithReload(() => import('./screen/administration-page'), 'AdministrationPage'),
    admin: true,
    prefetch: ({ tenantId }) => [['tenants.users.list', { tenant_id: tenantId }]],
  },
]
