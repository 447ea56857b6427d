import { useEffect, useEffectEvent, useSyncExternalStore } from 'react'
import { useLocation } from 'react-router'
import { useAppRouter } from '@/foundation/screens/app-router'

/** Whether the URL has changed but its screen is still loading. The previous screen stays visible until then. */
export function useScreenPending(): boolean {
  const router = useAppRouter()
  const wanted = useSyncExternalStore(router.subscribe, () => router.state.location.key)
  return wanted !== useLocation().key
}

/** Calls back on every navigation, by a link or the browser's history, even while unsaved edits block it. */
export function useOnNavigate(onNavigate: () => void) {
  const router = useAppRouter()
  const notify = useEffectEvent(onNavigate)
  useEffect(() => router.subscribe(() => notify()), [router])
}

/** Navigates to a path and resolves to whether it got there: the user may decide to stay because of unsaved edits. */
export function useNavigateAndWait(): (path: string) => Promise<boolean> {
  const router = useAppRouter()
  return async (path) => {
    const start = router.state.location.key
    const isBlocked = () => [...router.state.blockers.values()].some((blocker) => blocker.state !== 'unblocked')
    // Renders synchronously, so that the previous screen is gone before the caller switches the workspace.
    await router.navigate(path, { flushSync: true })
    if (isBlocked()) {
      await new Promise<void>((resolve) => {
        const stop = router.subscribe(() => {
          if (isBlocked()) return
          stop()
          resolve()
        })
      })
    }
    return router.state.location.key !== start
  }
}
