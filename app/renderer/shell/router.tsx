import { createBrowserRouter, createHashRouter, Navigate, type RouteObject } from 'react-router'
import { RouterProvider } from 'react-router/dom'
import { isDesktop } from '@/foundation/connection/urls'
import { ROUTES } from '@/foundation/routes'
import { type AppRouter, RouterContext } from '@/foundation/screens/app-router'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import { SCREENS } from './app-routes'
import { AuthGate } from './auth-gate'
import { CrashNotice } from './crash-notice'
import { Layout } from './layout/layout'
import { NavigationBlocker } from './layout/navigation-blocker'
import { ScreenFrame } from './layout/screen-frame'

const AcceptInvitePage = lazyWithReload(() => import('./sign-in/accept-invite-page'), 'AcceptInvitePage')

/** Paths that have moved, or that never had a screen of their own. */
const REDIRECTS: Record<string, string> = {
  '/mcp': ROUTES.INTEGRATIONS,
  '/settings/integrations': ROUTES.INTEGRATIONS,
  '/admin/integrations': ROUTES.INTEGRATIONS,
  '/brain': ROUTES.KNOWLEDGE,
  [ROUTES.AGENT_CODEX_POOL]: ROUTES.OVERVIEW,
  '*': ROUTES.OVERVIEW,
}

export function createRouter(): AppRouter {
  // The desktop app serves the dashboard as static files, so the route has to be in the URL's hash.
  return (isDesktop() ? createHashRouter : createBrowserRouter)(routes())
}

export function AppRoutes({ router }: { router: AppRouter }) {
  return (
    <RouterContext value={router}>
      <RouterProvider router={router} />
    </RouterContext>
  )
}

function routes(): RouteObject[] {
  const frame = (
    <>
      <AuthGate>
        <Layout />
      </AuthGate>
      <NavigationBlocker />
    </>
  )
  return [
    { path: ROUTES.ACCEPT_INVITE, element: <AcceptInvitePage />, errorElement: <CrashNotice /> },
    { element: frame, errorElement: <CrashNotice />, children: [...screens(), ...redirects()] },
  ]
}

function screens(): RouteObject[] {
  return SCREENS.flatMap((screen) =>
    // The paths of one `Screen` share a component instance. Another `Screen` gets a new one.
    [screen.path].flat().map((path) => ({
      path,
      handle: screen,
      element: <ScreenFrame key={String(screen.path)} screen={screen} />,
    })),
  )
}

function redirects(): RouteObject[] {
  return Object.entries(REDIRECTS).map(([path, to]) => ({
    path,
    handle: SCREENS.find((screen) => screen.path === to),
    element: <Navigate to={to} replace />,
  }))
}
