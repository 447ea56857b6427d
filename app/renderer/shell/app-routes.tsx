import { ROUTES } from '@/foundation/routes'
import { type LazyPage, lazyWithReload } from './lazy-with-reload'

export interface Screen {
  /** Several paths share one instance of the page; give each a line of its own where the page must start afresh. */
  path: string | string[]
  page: LazyPage
  /** Only for admins and owners; others are led to the chat screen. */
  admin?: boolean
  /**
   * The page takes exactly the room between top bar and window edge (`h-full`), brings its own margins and scrolls
   * its own parts. Every other page stands in the common margins and scrolls as a whole.
   */
  fills?: boolean
}

/**
 * The screens, one line each. Adding the line is all it takes: the sidebar shows the entry of a path once it is here,
 * and a path without a screen leads to the overview.
 *
 *   { path: ROUTES.HOOKS, page: lazyWithReload(() => import('@/resources/hooks/screen/hooks-page'), 'HooksPage'), admin: true },
 */
export const SCREENS: Screen[] = [
  { path: ROUTES.OVERVIEW, page: lazyWithReload(() => import('./overview/welcome-page'), 'WelcomePage') },
  {
    path: ROUTES.CHAT_PATTERN,
    page: lazyWithReload(() => import('@/chat/screen/chat-page'), 'ChatPage'),
    fills: true,
  },
  { path: ROUTES.AGENTS, page: lazyWithReload(() => import('@/agents/list/agents-page'), 'AgentsPage') },
  {
    path: ROUTES.AGENT_DETAIL,
    page: lazyWithReload(() => import('@/agents/editor/agent-detail-page'), 'AgentDetailPage'),
  },
  {
    path: ROUTES.AGENT_SUMMON,
    page: lazyWithReload(() => import('@/agents/team/agent-summon-page'), 'AgentSummonPage'),
    admin: true,
  },
  {
    path: ROUTES.HOOKS,
    page: lazyWithReload(() => import('@/resources/hooks/screen/hooks-page'), 'HooksPage'),
    admin: true,
  },
  {
    path: ROUTES.HOOK_DETAIL,
    page: lazyWithReload(() => import('@/resources/hooks/screen/hooks-page'), 'HooksPage'),
    admin: true,
  },
]
