import type { ComponentProps } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Dialog, DialogContent, DialogDescription, DialogTitle } from '@/foundation/ui/dialog'
import { getConversationDisplayName } from '../conversation-names'
import { CustomerCopilotPanel } from './customer-copilot-panel'

interface PanelDialogProps extends Omit<ComponentProps<typeof CustomerCopilotPanel>, 'onClose'> {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** The panel where it has no room beside the conversation. */
export function PanelDialog({ open, onOpenChange, ...panel }: PanelDialogProps) {
  const { t } = useTexts('customer-inbox')
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent showCloseButton={false} className="h-[85dvh] max-w-md">
        <DialogTitle className="sr-only">{t('customerPanel.title')}</DialogTitle>
        <DialogDescription className="sr-only">{getConversationDisplayName(panel.conversation)}</DialogDescription>
        <CustomerCopilotPanel {...panel} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  )
}
