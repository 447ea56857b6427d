import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.API_KEYS,
    page: lazyWithReload(() => import('./screen/api-keys-page'), 'ApiKeysPage'),
    prefetch: ({ canManage }) => [canManage ? '/v1/api-keys' : '/v1/me/api-keys'],
  },
]
