import type { ComponentType } from 'react'
import type { GatewayMethod } from '../connection/gateway-methods'
import type { LazyPage } from './lazy-with-reload'

/**
 * A screen of the dashboard. Each area lists its screens in a `screens.ts`, which the router finds automatically:
 *
 *   export const SCREENS: Screen[] = [
 *     { path: ROUTES.HOOKS, page: lazyWithReload(() => import('./screen/hooks-page'), 'HooksPage'), admin: true },
 *   ]
 *
 * The sidebar entry is in `shell/sidebar/sidebar-groups.ts`. A path without a screen redirects to the overview.
 */
export interface Screen {
  /** The paths of an array share one instance of the page. Use separate entries if the page should remount. */
  path: string | string[]
  /** Only the overview is part of the initial bundle. All other pages are loaded on demand. */
  page: LazyPage | (ComponentType & { preload?: undefined })
  /**
   * The first requests of the page, exactly as the page sends them. When the dashboard is opened on this page, they are
   * sent while its code is still loading.
   */
  prefetch?: (known: PrefetchContext) => PrefetchRequest[]
  /** Only for admins and owners. Other users are redirected to the chat. */
  admin?: boolean
  /**
   * The page fills the space below the top bar (`h-full`), sets its own margins and scrolls its own parts. Other pages
   * have the common margins and scroll as a whole.
   */
  fullHeight?: boolean
}

/** The values that a prefetched request may depend on. */
export interface PrefetchContext {
  /** The first parameter of the path, URL-encoded. */
  id: string
  tenantId: string
  /** Whether the user is an admin or an owner. */
  canManage: boolean
  /** The user's preferred number of rows per page. */
  pageSize: number
}

/** A path of the REST API, or a gateway method with its parameters. */
export type PrefetchRequest = string | [method: GatewayMethod, params?: object]
