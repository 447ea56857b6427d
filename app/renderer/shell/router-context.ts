import { useEffect, useEffectEvent, useSyncExternalStore } from 'react'
import { useLocation } from 'react-router'
import { useAppRouter } from '@/foundation/screens/app-router'

/** Whether the address has changed but its screen still loads: the former one stays in view meanwhile. */
export function useScreenPending(): boolean {
  const router = useAppRouter()
  const wanted = useSyncExternalStore(router.subscribe, () => router.state.location.key)
  return wanted !== useLocation().key
}

/** Calls whenever the person goes somewhere, by a link or by Back, also while unsaved edits hold them. */
export function useOnMove(onMove: () => void) {
  const router = useAppRouter()
  const moved = useEffectEvent(onMove)
  useEffect(() => router.subscribe(() => moved()), [router])
}

/** Goes to a page and tells whether it got there: a screen with unsaved edits may hold the person back. */
export function useLeaveFor(): (path: string) => Promise<boolean> {
  const router = useAppRouter()
  return async (path) => {
    const start = router.state.location.key
    const isHeld = () => [...router.state.blockers.values()].some((blocker) => blocker.state !== 'unblocked')
    // Drawn at once: whoever goes on to another workspace takes no former screen along.
    await router.navigate(path, { flushSync: true })
    if (isHeld()) {
      await new Promise<void>((resolve) => {
        const stop = router.subscribe(() => {
          if (isHeld()) return
          stop()
          resolve()
        })
      })
    }
    return router.state.location.key !== start
  }
}
