import { useIsNarrowScreen } from '@/foundation/hooks/use-is-narrow-screen'
import { useUiStore } from '@/foundation/session/ui-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { DialogPrimitiveTitle } from '@/foundation/ui/dialog'
import { Drawer } from '@/foundation/ui/drawer'
import { useOnNavigate } from '../router-context'
import { Sidebar } from '../sidebar/sidebar'

/** The sidebar as a drawer on narrow screens. It closes on every navigation. */
export function MobileSidebar() {
  const { t } = useTexts('shell')
  const isWanted = useUiStore((state) => state.mobileSidebarOpen)
  const setOpen = useUiStore((state) => state.setMobileSidebarOpen)
  const isNarrow = useIsNarrowScreen()
  useOnNavigate(() => setOpen(false))
  return (
    // On a phone that is turned to landscape, the drawer is hidden by CSS. Left open, it would still block the page.
    <Drawer open={isWanted && isNarrow} onOpenChange={setOpen} className="w-72 md:hidden">
      <DialogPrimitiveTitle className="sr-only">{t('frame.menu')}</DialogPrimitiveTitle>
      <Sidebar />
    </Drawer>
  )
}
