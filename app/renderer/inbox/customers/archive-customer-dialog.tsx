import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { useArchiveCustomer } from './use-customer-changes'
import type { Customer } from './use-customers'

interface ArchiveCustomerDialogProps {
  customer: Customer
  open: boolean
  onOpenChange: (open: boolean) => void
}

export function ArchiveCustomerDialog({ customer, ...dialog }: ArchiveCustomerDialogProps) {
  const { t } = useTexts('customers')
  const archive = useArchiveCustomer()
  return (
    <ConfirmDialog
      {...dialog}
      title={t('archive.title')}
      description={t('archive.description', { name: customer.display_name || t('anonymous') })}
      confirmLabel={t('actions.archive')}
      onConfirm={() => archive.mutateAsync(customer.id)}
    />
  )
}
