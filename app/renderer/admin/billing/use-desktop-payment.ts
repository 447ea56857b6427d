import { isDesktop, openBackendWebPath } from '@/foundation/connection/urls'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'

/** In the desktop app, payments are made on the website, in the system's browser. */
export function useDesktopPayment() {
  const { t } = useTexts('billing')
  return {
    desktop: isDesktop(),
    /** Opens a page of the web dashboard and shows a toast with the outcome. Never rejects. */
    openOnWeb: async (path: string): Promise<boolean> => {
      const opened = await openBackendWebPath(path)
      if (opened) toast.success(t('desktopPayment.opened'), t('desktopPayment.openedDesc'))
      else toast.error(t('desktopPayment.failed'), t('desktopPayment.failedDesc'))
      return opened
    },
  }
}
