import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.MEMORY,
    page: lazyWithReload(() => import('./documents/memory-page'), 'MemoryPage'),
    prefetch: () => ['/v1/memory/documents'],
  },
]
