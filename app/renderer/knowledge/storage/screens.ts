import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.STORAGE,
    page: lazyWithReload(() => import('./storage-page'), 'StoragePage'),
    admin: true,
    fullHeight: true,
    prefetch: () => ['/v1/storage/files'],
  },
]
