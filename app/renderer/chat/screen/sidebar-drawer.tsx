import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DialogPrimitiveClose, DialogPrimitiveTitle } from '@/foundation/ui/dialog'
import { Drawer } from '@/foundation/ui/drawer'

interface SidebarDrawerProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  children: ReactNode
}

/** The conversation list as a drawer, for narrow screens. */
export function SidebarDrawer({ open, onOpenChange, children }: SidebarDrawerProps) {
  const { t } = useTexts('chat')
  return (
    <Drawer open={open} onOpenChange={onOpenChange} className="flex w-80 flex-col">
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
    </Drawer>
  )
}
