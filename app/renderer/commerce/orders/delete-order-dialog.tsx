import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { type Order, useDeleteOrder } from './use-orders'

interface DeleteOrderDialogProps {
  order: Order
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Called before the dialog closes. */
  onDeleted?: () => void
}

export function DeleteOrderDialog({ order, onDeleted, ...dialog }: DeleteOrderDialogProps) {
  const { t } = useTexts('orders')
  const remove = useDeleteOrder()
  return (
    <ConfirmDialog
      {...dialog}
      title={t('detail.deleteConfirmTitle')}
      description={t('detail.deleteConfirmDesc')}
      confirmLabel={t('detail.deleteDraft')}
      variant="destructive"
      onConfirm={async () => {
        await remove.mutateAsync({ order })
        onDeleted?.()
      }}
    />
  )
}
