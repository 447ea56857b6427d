import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.AGENTS,
    page: lazyWithReload(() => import('./list/agents-page'), 'AgentsPage'),
    prefetch: () => ['/v1/agents'],
  },
  {
    path: ROUTES.AGENT_SUMMON,
    page: lazyWithReload(() => import('./team/agent-summon-page'), 'AgentSummonPage'),
    admin: true,
  },
]
