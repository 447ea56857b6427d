import { Archive, ArchiveRestore, Inbox, Pencil, ShieldBan, UserX } from 'lucide-react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { isNotFound } from '@/foundation/connection/api-error'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { inboxPath, ROUTES } from '@/foundation/routes'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { BackLink } from '@/foundation/ui/back-link'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Count } from '@/foundation/ui/count'
import { DataState } from '@/foundation/ui/data-state'
import { DetailSkeleton } from '@/foundation/ui/detail-skeleton'
import { EmptyState } from '@/foundation/ui/empty-state'
import { RecordAction, RecordHeader } from '@/foundation/ui/record-header'
import { StatusBadge } from '@/foundation/ui/status-badge'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { useDialog } from '@/foundation/ui/use-dialog'
import { ArchiveCustomerDialog } from '@/inbox/customers/archive-customer-dialog'
import { CopyDetail } from '@/inbox/customers/copy-detail'
import { CustomerAvatar } from '@/inbox/customers/customer-avatar'
import { CustomerFormDialog } from '@/inbox/customers/customer-form-dialog'
import { useRestoreCustomer, useUpdateCustomer } from '@/inbox/customers/use-customer-changes'
import { type Customer, useCustomer } from '@/inbox/customers/use-customers'
import { ContactsCards } from './contacts-cards'
import { LinkedConversationsCard } from './linked-conversations-card'
import { NotesCard } from './notes-card'
import { OrdersTab } from './orders-tab'
import { ProfileCard } from './profile-card'
import { SummariesCard } from './summaries-card'
import { useCustomerConversations, useCustomerOrders, useCustomerSummaries } from './use-customer'

export function CustomerDetailPage() {
  const { id = '' } = useParams()
  return <LoadedCustomer key={id} id={id} />
}

function LoadedCustomer({ id }: { id: string }) {
  const query = useCustomer(id)
  if (query.data) return <CustomerDetail customer={query.data} />
  return (
    <div className="flex flex-col items-start gap-3">
      <BackLink to={ROUTES.CUSTOMERS} />
      <div className="w-full">
        {query.isSuccess || isNotFound(query.error) ? (
          <MissingCustomer onRetry={() => query.refetch()} />
        ) : (
          <DataState query={query} skeleton={<DetailSkeleton tabs={3} />}>
            {() => null}
          </DataState>
        )}
      </div>
    </div>
  )
}

function MissingCustomer({ onRetry }: { onRetry: () => unknown }) {
  const { t } = useTexts('customers')
  return (
    <EmptyState
      icon={UserX}
      title={t('errors.notFound')}
      action={
        <Button type="button" variant="outline" onClick={onRetry}>
          {t('common:retry')}
        </Button>
      }
    />
  )
}

function CustomerDetail({ customer }: { customer: Customer }) {
  const { t } = useTexts('customers')
  const { id, display_name, status, phone, email, retail_details } = customer
  const conversations = useCustomerConversations(id)
  const orders = useCustomerOrders(id)
  const summaries = useCustomerSummaries(id)
  const { actions, dialogs } = useCustomerActions(customer, conversations.data?.[0]?.id)
  // Shared by the two tabs that show the notes.
  const [draft, setDraft] = useState('')
  useUnsavedWarning(draft.trim() !== '')
  const notes = <NotesCard customer={customer} draft={draft} onDraft={setDraft} />
  const orderCount = orders.data?.summary?.order_count ?? orders.data?.orders.length

  return (
    <div className="flex flex-col gap-5">
      <RecordHeader
        backTo={ROUTES.CUSTOMERS}
        name={display_name || t('anonymous')}
        icon={<CustomerAvatar name={display_name} status={status} className="size-10 text-sm" />}
        status={
          <>
            <StatusBadge status={status === 'active' ? 'success' : 'default'} label={t(`status.${status}`)} />
            {retail_details?.is_block && (
              <Badge variant="destructive">
                <ShieldBan />
                {t('retail.blockedBadge')}
              </Badge>
            )}
          </>
        }
        details={
          <>
            <span>ID: {id.slice(0, 8)}</span>
            {retail_details?.assigned_user_name && <span>NV: {retail_details.assigned_user_name}</span>}
            {retail_details?.level_name && <span>Hạng: {retail_details.level_name}</span>}
            {phone && <HeadContact value={phone} copyLabel={t('actions.copyPhone')} />}
            {email && <HeadContact value={email} copyLabel={t('actions.copyEmail')} />}
          </>
        }
        actions={actions}
      />
      {dialogs}
      <Tabs defaultValue="info">
        <TabsList>
          <TabsTrigger value="info">{t('tabs.info')}</TabsTrigger>
          <TabsTrigger value="orders">
            {t('tabs.orders')}
            <TabCount of={orderCount} />
          </TabsTrigger>
          <TabsTrigger value="conversations">
            {t('tabs.conversations')}
            <TabCount of={conversations.data?.length} />
            <Badge variant="secondary" className="max-lg:hidden">
              Tích hợp
            </Badge>
          </TabsTrigger>
        </TabsList>
        <TabsContent value="info" className="flex flex-col gap-4">
          <div className="grid items-start gap-4 lg:grid-cols-2">
            <ProfileCard customer={customer} />
            {notes}
          </div>
          <ContactsCards customer={customer} />
        </TabsContent>
        <TabsContent value="orders">
          <OrdersTab query={orders} customer={customer} />
        </TabsContent>
        <TabsContent value="conversations" className="grid items-start gap-4 lg:grid-cols-2 xl:grid-cols-3">
          {notes}
          <LinkedConversationsCard query={conversations} />
          <SummariesCard query={summaries} />
        </TabsContent>
      </Tabs>
    </div>
  )
}

function TabCount({ of: count }: { of: number | undefined }) {
  return (
    count !== undefined && (
      <span className="text-muted-foreground text-xs tabular-nums">
        <Count value={count} />
      </span>
    )
  )
}

function HeadContact({ value, copyLabel }: { value: string; copyLabel: string }) {
  return (
    <span className="flex min-w-0 items-center gap-0.5">
      <span className="truncate tabular-nums">{value}</span>
      <CopyDetail value={value} label={copyLabel} />
    </span>
  )
}

/** The action buttons for the customer, and the dialogs that they open. */
function useCustomerActions(customer: Customer, conversationId: string | undefined) {
  const { t } = useTexts('customers')
  const { canManage, canWrite } = useRights()
  const update = useUpdateCustomer()
  const restore = useRestoreCustomer()
  const editing = useDialog<Customer>()
  const archiving = useDialog()
  const isActive = customer.status === 'active'
  const isOffered = canWrite || !!conversationId
  const actions = isOffered && (
    <>
      {canManage && isActive && (
        <RecordAction icon={<Archive />} label={t('actions.archive')} onClick={() => archiving.open(true)} />
      )}
      {canManage && !isActive && (
        <RecordAction
          icon={<ArchiveRestore />}
          label={t('actions.restore')}
          onClick={() => restore.mutate(customer.id)}
        />
      )}
      {canWrite && <RecordAction icon={<Pencil />} label={t('actions.edit')} onClick={() => editing.open(customer)} />}
      {conversationId && (
        <RecordAction variant="default" icon={<Inbox />} label={t('openInbox')} to={inboxPath(conversationId)} />
      )}
    </>
  )
  const dialogs = (
    <>
      <ArchiveCustomerDialog {...archiving.dialog} customer={customer} />
      {editing.subject && (
        <CustomerFormDialog
          key={editing.opening}
          {...editing.dialog}
          customer={editing.subject}
          onSubmit={(buildInput, id) => update.mutateAsync({ id, buildInput })}
        />
      )}
    </>
  )
  return { actions, dialogs }
}
