import { useTexts } from '@/foundation/texts/use-texts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import type { Hook } from '../use-hooks'
import { HookTestPanel } from './hook-test-panel'

export interface HookTestDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Stays given until the window has closed. */
  hook?: Hook
}

/** The test panel in a window of its own. */
export function HookTestDialog({ open, onOpenChange, hook }: HookTestDialogProps) {
  const { t } = useTexts('hooks')
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-w-5xl">
        <DialogHeader>
          <DialogTitle>
            {t('test.title')} <code className="font-normal text-muted-foreground text-sm">{hook?.event}</code>
          </DialogTitle>
        </DialogHeader>
        {hook && <HookTestPanel key={hook.id} hook={hook} />}
      </DialogContent>
    </Dialog>
  )
}
