import { Info } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
  SMALL_DIALOG,
} from '@/foundation/ui/dialog'

interface InheritedAccessDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  team: string
}

/** Explains that access through a team can't be revoked here. */
export function InheritedAccessDialog({ team, ...dialog }: InheritedAccessDialogProps) {
  const { t } = useTexts('admin')
  return (
    <Dialog {...dialog}>
      <DialogContent showCloseButton={false} className={SMALL_DIALOG}>
        <DialogHeader className="pr-5">
          <DialogTitle className="flex items-center gap-2">
            <Info className="size-4 text-info" />
            {t('agents.revokeInheritedTitle')}
          </DialogTitle>
          <DialogDescription>{t('agents.revokeInheritedDesc', { team })}</DialogDescription>
        </DialogHeader>
        <DialogFooter className="pt-0">
          <Button type="button" onClick={() => dialog.onOpenChange(false)}>
            {t('common:close')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
