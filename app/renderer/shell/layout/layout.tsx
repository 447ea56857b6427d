import { type RefObject, Suspense, useLayoutEffect, useRef, useState } from 'react'
import { Outlet, useLocation } from 'react-router'
import { useRetryPrompt } from '@/foundation/data/confirm-retry'
import { lazyComponent } from '@/foundation/screens/lazy-component'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import { useRecordName } from '@/foundation/screens/record-name'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useUiStore } from '@/foundation/session/ui-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { PageSkeleton } from '@/foundation/ui/skeleton'
import { ConnectionGate } from '../connection/connection-gate'
import { useScreenPending } from '../router-context'
import { Sidebar } from '../sidebar/sidebar'
import { useActiveEntry } from '../sidebar/use-sidebar-groups'
import { BottomBar } from './bottom-bar'
import { SCREEN_MARGINS } from './screen-frame'
import { TopBar } from './top-bar'
import { useRoleNotice } from './use-role-notice'

const MobileSidebar = lazyWithReload(() => import('./mobile-sidebar'), 'MobileSidebar')

const RetryDialog = lazyComponent(() => import('@/foundation/data/retry-dialog'), 'RetryDialog')

/** The frame around every screen. The screen gets exactly the remaining space and scrolls within it. */
export function Layout() {
  const { t } = useTexts('sidebar')
  const collapsed = useUiStore((state) => state.sidebarCollapsed)
  // Remounts the screen for another user or workspace, so that nothing typed before is carried over.
  const owner = useAuthStore((state) => `${state.userId} ${state.tenantSlug}`)
  const active = useActiveEntry()
  const record = useRecordName((state) => state.name)
  const needsRetryDialog = useRetryPrompt(({ prompt }) => prompt !== undefined)
  const name = [record, active && t(active.label)].filter(Boolean)
  const main = useRef<HTMLElement>(null)
  useScrollMemory(main)
  useFocusOnScreen(main)
  useRoleNotice()

  return (
    <div className="flex h-dvh overflow-hidden">
      <title>{[...name, 'Tavelmir'].join(' · ')}</title>
      <button
        type="button"
        className="fixed top-2 left-2 z-60 -translate-y-16 rounded-md bg-primary px-3 py-2 font-medium text-primary-foreground text-sm focus:translate-y-0"
        onClick={() => main.current?.focus()}
      >
        {t('shell:frame.skip')}
      </button>
      <aside
        className={cn(
          'shrink-0 border-border border-r bg-surface transition-[width] max-md:hidden',
          collapsed ? 'w-14' : 'w-60',
        )}
      >
        <Sidebar collapsed={collapsed} />
      </aside>
      <NarrowSidebar />
      <div className="flex min-w-0 flex-1 flex-col">
        <TopBar />
        <NavigationProgress />
        <main
          ref={main}
          id="content"
          tabIndex={-1}
          aria-label={name.join(' · ') || undefined}
          // The scroll padding keeps focused elements from stopping behind a pinned bar. `relative` contains the hidden
          // inputs of long forms: otherwise focusing one would scroll the whole window.
          className="relative min-h-0 flex-1 overflow-y-auto outline-none has-[[data-pinned=bottom]]:scroll-pb-20 has-[[data-pinned=top]]:scroll-pt-20"
        >
          <ConnectionGate key={owner}>
            <Suspense fallback={<PageSkeleton className={cn(SCREEN_MARGINS, 'appear-late')} />}>
              <Outlet />
            </Suspense>
          </ConnectionGate>
        </main>
        <BottomBar />
      </div>
      {needsRetryDialog && <RetryDialog />}
    </div>
  )
}

/** Loads the sidebar's code when it is first opened, then keeps it mounted for the closing animation. */
function NarrowSidebar() {
  const open = useUiStore((state) => state.mobileSidebarOpen)
  const [wanted, setWanted] = useState(open)
  if (open && !wanted) setWanted(true)
  return (
    wanted && (
      <Suspense>
        <MobileSidebar />
      </Suspense>
    )
  )
}

/** A progress line while a screen loads. It appears after a short delay. */
function NavigationProgress() {
  if (!useScreenPending()) return null
  return (
    <div aria-hidden className="relative z-10 -mb-0.5 h-0.5 appear-late overflow-hidden">
      <div className="h-full w-1/3 screen-pending bg-ring" />
    </div>
  )
}

/**
 * Moves the focus into the new screen, so that the keyboard scrolls it and Tab continues there. The focus stays where
 * it is if it is already in the screen or in a dialog.
 */
function useFocusOnScreen(container: RefObject<HTMLElement | null>) {
  const { pathname } = useLocation()
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once per screen
  useLayoutEffect(() => {
    const element = container.current
    const active = document.activeElement ?? document.body
    const isBusy = element?.contains(active) || (active !== document.body && !active.closest('#root'))
    if (!isBusy) element?.focus({ preventScroll: true })
  }, [container, pathname])
}

/** Scrolls a new page to its top. Going back and reconnecting restore the previous scroll position. */
function useScrollMemory(container: RefObject<HTMLElement | null>) {
  const { key, pathname } = useLocation()
  // A hidden screen can't scroll, so its position must not be stored while offline.
  const isShown = useAuthStore((state) => !state.isOffline)
  const positions = useRef(new Map<string, number>())
  const shownPath = useRef(pathname)
  useLayoutEffect(() => {
    const element = container.current
    if (!element || !isShown) return
    const remember = () => positions.current.set(key, element.scrollTop)
    element.scrollTop = positions.current.get(key) ?? (shownPath.current === pathname ? element.scrollTop : 0)
    if (!positions.current.has(key)) remember()
    shownPath.current = pathname
    element.addEventListener('scroll', remember, { passive: true })
    return () => element.removeEventListener('scroll', remember)
  }, [container, key, pathname, isShown])
}
