import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

const page = lazyWithReload(() => import('./screen/pending-messages-page'), 'PendingMessagesPage')

export const SCREENS: Screen[] = [{ path: ROUTES.PENDING_MESSAGES, page, prefetch: () => ['/v1/pending-messages'] }]
