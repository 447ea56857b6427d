import { use, useState } from 'react'
import { createBrowserRouter, createHashRouter, Navigate, type RouteObject } from 'react-router'
import { RouterProvider } from 'react-router/dom'
import { isDesktop } from '@/foundation/connection/addresses'
import { type Clients, ClientsContext } from '@/foundation/connection/clients'
import { ROUTES } from '@/foundation/routes'
import { type AppRouter, RouterContext } from '@/foundation/screens/app-router'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'
import { isStorable, useAuthStore } from '@/foundation/session/auth-store'
import { AdmissionGate } from './admission-gate'
import { SCREENS } from './app-routes'
import { CrashNotice } from './crash-notice'
import { Layout } from './layout/layout'
import { PageGuard } from './layout/page-guard'
import { ScreenFrame } from './layout/screen-frame'
import { readAhead } from './read-ahead'

const AcceptInvitePage = lazyWithReload(() => import('./sign-in/accept-invite-page'), 'AcceptInvitePage')

/** Addresses that moved, or never had a screen of their own. */
const REDIRECTS: Record<string, string> = {
  '/mcp': ROUTES.INTEGRATIONS,
  '/settings/integrations': ROUTES.INTEGRATIONS,
  '/admin/integrations': ROUTES.INTEGRATIONS,
  '/brain': ROUTES.KNOWLEDGE,
  [ROUTES.AGENT_CODEX_POOL]: ROUTES.OVERVIEW,
  '*': ROUTES.OVERVIEW,
}

export function AppRoutes() {
  // The desktop serves the dashboard as files, where only the part after "#" is free.
  const clients = use(ClientsContext) as Clients
  const [router] = useState(() => {
    const created = (isDesktop() ? createHashRouter : createBrowserRouter)(routes())
    readAhead(created, clients)
    return loadFirstScreen(created)
  })
  return (
    <RouterContext value={router}>
      <RouterProvider router={router} />
    </RouterContext>
  )
}

/** Fetches the code of the asked-for screen while the connection is still being made. */
function loadFirstScreen(router: AppRouter): AppRouter {
  const screen: Screen | undefined = router.state.matches.at(-1)?.route.handle
  if (screen && isStorable(useAuthStore.getState())) screen.page.preload()
  return router
}

function routes(): RouteObject[] {
  const frame = (
    <>
      <AdmissionGate>
        <Layout />
      </AdmissionGate>
      <PageGuard />
    </>
  )
  return [
    { path: ROUTES.ACCEPT_INVITE, element: <AcceptInvitePage />, errorElement: <CrashNotice /> },
    { element: frame, errorElement: <CrashNotice />, children: [...screens(), ...redirects()] },
  ]
}

function screens(): RouteObject[] {
  return SCREENS.flatMap((screen) =>
    // The key makes one instance serve all paths of a line, and a new one each other line.
    [screen.path].flat().map((path) => ({
      path,
      handle: screen,
      element: <ScreenFrame key={String(screen.path)} screen={screen} />,
    })),
  )
}

function redirects(): RouteObject[] {
  return Object.entries(REDIRECTS).map(([path, to]) => ({ path, element: <Navigate to={to} replace /> }))
}
