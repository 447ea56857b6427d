import type { ReactNode } from 'react'
import { Navigate } from 'react-router'
import { ROUTES } from '@/foundation/routes'
import type { Screen } from '@/foundation/screens/screen'
import { useRights } from '@/foundation/session/use-rights'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'

export const SCREEN_MARGINS = 'mx-auto w-full max-w-7xl px-4 py-5 md:px-6 md:py-6'

/** One screen within the layout: who may see it, its margins, and what shows when it fails. */
export function ScreenFrame({ screen: { page: Page, admin, fills } }: { screen: Screen }) {
  const screen = (
    <div className={fills ? 'h-full' : SCREEN_MARGINS}>
      <ErrorBoundary>
        <Page />
      </ErrorBoundary>
    </div>
  )
  return admin ? <RequireAdmin>{screen}</RequireAdmin> : screen
}

function RequireAdmin({ children }: { children: ReactNode }) {
  const { canManage } = useRights()
  return canManage ? children : <Navigate to={ROUTES.CHAT} replace />
}
