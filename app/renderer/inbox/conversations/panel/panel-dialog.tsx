import { X } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { IconButton } from '@/foundation/ui/icon-button'
import { getConversationDisplayName } from '../conversation-names'
import { CustomerCopilotPanel } from './customer-copilot-panel'

interface PanelDialogProps extends ComponentProps<typeof CustomerCopilotPanel> {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** The customer panel as a dialog, for windows that are too narrow to show it beside the conversation. */
export function PanelDialog({ open, onOpenChange, ...panel }: PanelDialogProps) {
  const { t } = useTexts('customer-inbox')
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent showCloseButton={false} className="h-[85dvh] max-w-md">
        <DialogHeader className="flex-row items-center justify-between pr-2.5 pointer-coarse:pt-1.5 pointer-coarse:pb-1">
          <DialogTitle>{t('customerPanel.title')}</DialogTitle>
          <DialogDescription className="sr-only">{getConversationDisplayName(panel.conversation)}</DialogDescription>
          <IconButton label={t('customerPanel.close')} onClick={() => onOpenChange(false)}>
            <X />
          </IconButton>
        </DialogHeader>
        <CustomerCopilotPanel {...panel} />
      </DialogContent>
    </Dialog>
  )
}
