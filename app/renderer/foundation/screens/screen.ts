import type { ComponentType } from 'react'
import type { GatewayMethod } from '../connection/gateway-methods'
import type { LazyPage } from './lazy-with-reload'

/**
 * A screen of the dashboard. Each area or subject lists its own in `screens.ts`, which the router finds by itself:
 *
 *   export const SCREENS: Screen[] = [
 *     { path: ROUTES.HOOKS, page: lazyWithReload(() => import('./screen/hooks-page'), 'HooksPage'), admin: true },
 *   ]
 *
 * Its entry in the sidebar stands in `shell/sidebar/sidebar-groups.ts`. A path without a screen leads to the overview.
 */
export interface Screen {
  /** Several paths share one instance of the page; give each a line of its own where the page must start afresh. */
  path: string | string[]
  /** Only the overview is part of the start. All other pages load on demand. */
  page: LazyPage | (ComponentType & { preload?: undefined })
  /**
   * What the page asks first, word for word. On a first visit it is asked while the code of the page is still on its way.
   */
  reads?: (known: KnownAhead) => Question[]
  /** Only for admins and owners; others are led to the chat screen. */
  admin?: boolean
  /**
   * The page takes exactly the room between top bar and window edge (`h-full`), brings its own margins and scrolls
   * its own parts. Every other page stands in the common margins and scrolls as a whole.
   */
  fills?: boolean
}

/** What questions may depend on. */
export interface KnownAhead {
  /** Of the address, encoded as it stands there. */
  id: string
  tenantId: string
  /** Whether the member is an admin or an owner. */
  canManage: boolean
  /** As many rows as the member likes on a page. */
  pageSize: number
}

/** A path of the REST API, or a gateway method with its parameters. */
export type Question = string | [method: GatewayMethod, params?: object]
