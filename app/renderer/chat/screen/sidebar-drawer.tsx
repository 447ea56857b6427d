import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import {
  DialogPrimitiveClose,
  DialogPrimitiveContent,
  DialogPrimitiveOverlay,
  DialogPrimitivePortal,
  DialogPrimitiveRoot,
  DialogPrimitiveTitle,
} from '@/foundation/ui/dialog'

interface SidebarDrawerProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  children: ReactNode
}

/** The list of conversations over a narrow screen. */
export function SidebarDrawer({ open, onOpenChange, children }: SidebarDrawerProps) {
  const { t } = useTexts('chat')
  return (
    <DialogPrimitiveRoot open={open} onOpenChange={onOpenChange}>
      <DialogPrimitivePortal>
        <DialogPrimitiveOverlay className="fixed inset-0 z-50 bg-overlay transition-opacity data-ending-style:opacity-0 data-starting-style:opacity-0" />
        <DialogPrimitiveContent className="fixed inset-y-0 left-0 z-50 flex w-80 max-w-[88vw] flex-col border-border border-r bg-surface shadow-lg outline-none transition-transform duration-200 data-ending-style:-translate-x-full data-starting-style:-translate-x-full">
          <div className="flex items-center justify-between pt-2 pr-2 pl-4">
            <DialogPrimitiveTitle className="font-semibold text-sm">{t('sidebar.title')}</DialogPrimitiveTitle>
            <DialogPrimitiveClose
              render={<Button type="button" variant="ghost" size="icon" />}
              aria-label={t('page.closeSessions')}
              className="text-muted-foreground"
            >
              <X />
            </DialogPrimitiveClose>
          </div>
          <div className="min-h-0 flex-1">{children}</div>
        </DialogPrimitiveContent>
      </DialogPrimitivePortal>
    </DialogPrimitiveRoot>
  )
}
