import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.NODES,
    page: lazyWithReload(() => import('./screen/nodes-page'), 'NodesPage'),
    admin: true,
    prefetch: () => [['device.pair.list']],
  },
]
