import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

const page = lazyWithReload(() => import('./screen/hooks-page'), 'HooksPage')

export const SCREENS: Screen[] = [
  { path: ROUTES.HOOKS, page, admin: true, prefetch: () => [['hooks.list']] },
  { path: ROUTES.HOOK_DETAIL, page, admin: true },
]
