import { useRef } from 'react'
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
  const title = useRef<HTMLHeadingElement>(null)
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      {/* The first field would open its list over the form as soon as it had the focus. */}
      <DialogContent className="max-w-5xl" initialFocus={title}>
        <DialogHeader>
          <DialogTitle ref={title} tabIndex={-1} className="outline-none">
            {t('test.title')} <code className="font-normal text-muted-foreground text-sm">{hook?.event}</code>
          </DialogTitle>
        </DialogHeader>
        {hook && <HookTestPanel key={hook.id} hook={hook} />}
      </DialogContent>
    </Dialog>
  )
}
