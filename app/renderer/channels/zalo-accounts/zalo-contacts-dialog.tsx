import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { ChannelInstance } from '../channel-instance'
import { useZaloContacts } from '../zalo/use-zalo-contacts'
import { ZaloContactLine, ZaloContactTabs } from '../zalo/zalo-contact-tabs'

interface ZaloContactsDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  account: ChannelInstance
  title: string
}

/** An account's friends and groups. */
export function ZaloContactsDialog({ open, onOpenChange, account, title }: ZaloContactsDialogProps) {
  return (
    <TitledDialog open={open} onOpenChange={onOpenChange} title={title}>
      <ZaloContactsList key={account.id} account={account} />
    </TitledDialog>
  )
}

function ZaloContactsList({ account }: { account: ChannelInstance }) {
  const { t } = useTexts('zalo')
  const query = useZaloContacts(account.id, account.has_credentials)
  if (!account.has_credentials) return <p className="text-muted-foreground text-sm">{t('contacts.completeQrLogin')}</p>
  return (
    <DataState query={query} skeleton={<TableSkeleton rows={6} />} errorTitle={() => t('contacts.loadError')}>
      {(contacts) => (
        <ZaloContactTabs contacts={contacts}>
          {(contact) => (
            <div className="flex h-9 items-center gap-2.5 px-2 text-sm">
              <ZaloContactLine contact={contact} />
            </div>
          )}
        </ZaloContactTabs>
      )}
    </DataState>
  )
}
