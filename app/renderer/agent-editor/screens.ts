import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.AGENT_DETAIL,
    page: lazyWithReload(() => import('./page/agent-detail-page'), 'AgentDetailPage'),
    prefetch: ({ id }) => [`/v1/agents/${id}`],
  },
]
