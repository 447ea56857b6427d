import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'
import { readFilter } from './screen/use-agent-filter'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.CHAT_PATTERN,
    page: lazyWithReload(() => import('./screen/chat-page'), 'ChatPage'),
    fullHeight: true,
    prefetch: () => ['/v1/agents', ['sessions.list', { agentId: readFilter(), channel: 'ws' }]],
  },
]
