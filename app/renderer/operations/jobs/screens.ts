import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

const page = lazyWithReload(() => import('./cron-page'), 'CronPage')

export const SCREENS: Screen[] = [
  { path: ROUTES.CRON, page, prefetch: () => [['cron.list', { includeDisabled: true }], '/v1/agents'] },
  { path: ROUTES.CRON_DETAIL, page },
]
