import { useIsNarrowScreen } from '@/foundation/hooks/use-is-narrow-screen'
import { useUiStore } from '@/foundation/session/ui-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { DialogPrimitiveTitle } from '@/foundation/ui/dialog'
import { Drawer } from '@/foundation/ui/drawer'
import { useOnMove } from '../router-context'
import { Sidebar } from '../sidebar/sidebar'

/** The sidebar laid over a narrow screen, until the person goes somewhere. */
export function MobileSidebar() {
  const { t } = useTexts('shell')
  const isWanted = useUiStore((state) => state.mobileSidebarOpen)
  const setOpen = useUiStore((state) => state.setMobileSidebarOpen)
  const isNarrow = useIsNarrowScreen()
  useOnMove(() => setOpen(false))
  return (
    // On a phone turned sideways it would lie unseen over the page and keep it from being used.
    <Drawer open={isWanted && isNarrow} onOpenChange={setOpen} className="w-72 md:hidden">
      <DialogPrimitiveTitle className="sr-only">{t('frame.menu')}</DialogPrimitiveTitle>
      <Sidebar />
    </Drawer>
  )
}
