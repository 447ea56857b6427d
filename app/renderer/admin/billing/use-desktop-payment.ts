import { isDesktop, openBackendWebPath } from '@/foundation/connection/addresses'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'

/** On the desktop a payment is made on the web site, in the system's browser. */
export function useDesktopPayment() {
  const { t } = useTexts('billing')
  return {
    desktop: isDesktop(),
    /** Opens a page of the web dashboard, says how that went, and never rejects. */
    openOnWeb: async (path: string): Promise<boolean> => {
      const opened = await openBackendWebPath(path)
      if (opened) toast.success(t('desktopPayment.opened'), t('desktopPayment.openedDesc'))
      else toast.error(t('desktopPayment.failed'), t('desktopPayment.failedDesc'))
      return opened
    },
  }
}
