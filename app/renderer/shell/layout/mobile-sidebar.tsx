import { useIsNarrowScreen } from '@/foundation/hooks/use-is-narrow-screen'
import { useUiStore } from '@/foundation/session/ui-store'
import { useTexts } from '@/foundation/texts/use-texts'
import {
  DialogPrimitiveContent,
  DialogPrimitiveOverlay,
  DialogPrimitivePortal,
  DialogPrimitiveRoot,
  DialogPrimitiveTitle,
} from '@/foundation/ui/dialog'
import { Sidebar } from '../sidebar/sidebar'

/** The sidebar laid over a narrow screen. */
export function MobileSidebar() {
  const { t } = useTexts('shell')
  const isWanted = useUiStore((state) => state.mobileSidebarOpen)
  const setOpen = useUiStore((state) => state.setMobileSidebarOpen)
  const isNarrow = useIsNarrowScreen()
  return (
    // On a phone turned sideways it would lie unseen over the page and keep it from being used.
    <DialogPrimitiveRoot open={isWanted && isNarrow} onOpenChange={setOpen}>
      <DialogPrimitivePortal>
        <DialogPrimitiveOverlay className="fixed inset-0 z-50 bg-overlay transition-opacity data-ending-style:opacity-0 data-starting-style:opacity-0 md:hidden" />
        <DialogPrimitiveContent className="fixed inset-y-0 left-0 z-50 w-72 max-w-[85vw] border-border border-r bg-surface shadow-lg outline-none transition-transform duration-200 data-ending-style:-translate-x-full data-starting-style:-translate-x-full md:hidden">
          <DialogPrimitiveTitle className="sr-only">{t('frame.menu')}</DialogPrimitiveTitle>
          <Sidebar onNavigate={() => setOpen(false)} />
        </DialogPrimitiveContent>
      </DialogPrimitivePortal>
    </DialogPrimitiveRoot>
  )
}
