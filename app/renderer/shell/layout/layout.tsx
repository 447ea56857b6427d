import { type RefObject, Suspense, useLayoutEffect, useRef, useState } from 'react'
import { Outlet, useLocation } from 'react-router'
import { useRepetition } from '@/foundation/data/repetition'
import { lazyPart } from '@/foundation/screens/lazy-part'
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

const RepetitionQuestion = lazyPart(() => import('@/foundation/data/repetition-question'), 'RepetitionQuestion')

/** What stands around every screen. The screen gets exactly the room that is left and scrolls within it. */
export function Layout() {
  const { t } = useTexts('sidebar')
  const collapsed = useUiStore((state) => state.sidebarCollapsed)
  // Another member or workspace gets a screen of its own, without a word that was typed for the former one.
  const owner = useAuthStore((state) => `${state.userId} ${state.tenantSlug}`)
  const active = useActiveEntry()
  const record = useRecordName((state) => state.name)
  const mayRepeat = useRepetition(({ asked }) => asked !== undefined)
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
        <PendingLine />
        <main
          ref={main}
          id="content"
          tabIndex={-1}
          aria-label={name.join(' · ') || undefined}
          // What gets the focus doesn't stop behind a pinned bar. Hidden inputs deep in a long form lie within this box:
          // else leading to a field would scroll the whole window.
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
      {mayRepeat && <RepetitionQuestion />}
    </div>
  )
}

/** Loaded when first opened, then kept, so that it can also slide away. */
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

/** Shows that a screen still loads, when that takes longer than a moment. */
function PendingLine() {
  if (!useScreenPending()) return null
  return (
    <div aria-hidden className="relative z-10 -mb-0.5 h-0.5 appear-late overflow-hidden">
      <div className="h-full w-1/3 screen-pending bg-ring" />
    </div>
  )
}

/** Keys scroll and go on within the new screen, unless the person already is in it or in a window above. */
function useFocusOnScreen(container: RefObject<HTMLElement | null>) {
  const { pathname } = useLocation()
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each screen
  useLayoutEffect(() => {
    const element = container.current
    const active = document.activeElement ?? document.body
    const isBusy = element?.contains(active) || (active !== document.body && !active.closest('#root'))
    if (!isBusy) element?.focus({ preventScroll: true })
  }, [container, pathname])
}

/** A new page starts at its top; going back returns to where the page was left, and so does a lost connection. */
function useScrollMemory(container: RefObject<HTMLElement | null>) {
  const { key, pathname } = useLocation()
  // Hiding the screen leaves nothing to scroll: that is no place to remember.
  const isShown = useAuthStore((state) => !state.isAway)
  const places = useRef(new Map<string, number>())
  const shownPath = useRef(pathname)
  useLayoutEffect(() => {
    const element = container.current
    if (!element || !isShown) return
    const remember = () => places.current.set(key, element.scrollTop)
    element.scrollTop = places.current.get(key) ?? (shownPath.current === pathname ? element.scrollTop : 0)
    if (!places.current.has(key)) remember()
    shownPath.current = pathname
    element.addEventListener('scroll', remember, { passive: true })
    return () => element.removeEventListener('scroll', remember)
  }, [container, key, pathname, isShown])
}
