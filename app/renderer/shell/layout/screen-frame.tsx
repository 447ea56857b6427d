import type { Screen } from '@/foundation/screens/screen'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'
import { RequireAdmin } from './require-admin'

export const SCREEN_MARGINS = 'mx-auto w-full max-w-7xl px-4 py-5 md:px-6 md:py-6'

/** A screen within the layout, with its access check, margins and error boundary. */
export function ScreenFrame({ screen: { page: Page, admin, fullHeight } }: { screen: Screen }) {
  const screen = (
    <div className={fullHeight ? 'h-full' : SCREEN_MARGINS}>
      <ErrorBoundary>
        <Page />
      </ErrorBoundary>
    </div>
  )
  return admin ? <RequireAdmin>{screen}</RequireAdmin> : screen
}
