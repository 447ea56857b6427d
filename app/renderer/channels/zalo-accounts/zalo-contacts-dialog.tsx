import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { TableSkeleton } from '@/foundation/ui/skeleton'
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
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{title}</DialogTitle>
        </DialogHeader>
        <ZaloContactsList key={account.id} account={account} />
      </DialogContent>
    </Dialog>
  )
}

function ZaloContactsList({ account }: { account: ChannelInstance }) {
  const { t } = useTexts('zalo')
  const query = useZaloContacts(account.id, account.has_credentials)
  if (!account.has_credentials) return <p className="text-muted-foreground text-sm">{t('contacts.completeQrLogin')}</p>
  return (
    <DataState query={query} skeleton={<TableSkeleton rows={6} />} failed={() => t('contacts.loadError')}>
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
