import { Plus, TriangleAlert } from 'lucide-react'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { ConfirmDeleteDialog } from '@/foundation/ui/confirm-delete-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { ChannelInstance } from '../channel-instance'
import { useChannelInstances } from '../use-channel-instances'
import { useChannels, useRefetchWhileConnecting } from '../use-channels'
import { ZaloPersonalQrDialog } from '../zalo-personal-qr-dialog'
import { AddAccountDialog } from './add-account-dialog'
import { ZaloAccountCard, type ZaloAccountTask } from './zalo-account-card'
import { ZaloAccountSettingsDialog } from './zalo-account-settings-dialog'
import { ZaloContactsDialog } from './zalo-contacts-dialog'

/** The workspace's personal Zalo accounts, with their sign-in, settings and contacts. */
export function ZaloAccountsPage() {
  const { t } = useTexts('zalo')
  const { canManage } = useRights()
  const health = useChannels(useAuthStore((state) => state.tenantId))
  const { query, instances, refresh, deleteInstance } = useChannelInstances()
  const refetchWhileConnecting = useRefetchWhileConnecting()
  const adding = useDialog()
  const task = useDialog<{ kind: ZaloAccountTask; account: ChannelInstance }>()
  const accounts = instances.filter(({ channel_type }) => channel_type === 'zalo_personal')

  const { kind, account } = task.subject ?? {}
  const name = account?.display_name || account?.name || ''
  const addButton = (
    <Button type="button" onClick={() => adding.open(true)}>
      <Plus />
      {t('accounts.add')}
    </Button>
  )

  function refetch() {
    void health.refresh()
    void refresh()
  }

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('accounts.title')}
        description={t('accounts.description')}
        actions={
          <>
            <RefreshButton refreshing={query.isFetching || health.loading} />
            {addButton}
          </>
        }
      />
      <Alert icon={<TriangleAlert />}>
        <AlertDescription>{t('accounts.warning')}</AlertDescription>
      </Alert>
      <DataState
        query={query}
        skeleton={<TableSkeleton />}
        isEmpty={() => accounts.length === 0}
        empty={<EmptyState title={t('accounts.empty')} action={addButton} />}
      >
        {() => (
          <div className="grid items-start gap-4 xl:grid-cols-2">
            {accounts.map((one) => (
              <ZaloAccountCard
                key={one.id}
                account={one}
                reported={health.channels[one.id]}
                canManage={canManage}
                onStart={(kind) => task.open({ kind, account: one })}
              />
            ))}
          </div>
        )}
      </DataState>

      <AddAccountDialog {...adding.dialog} />
      {account && kind === 'signIn' && (
        <ZaloPersonalQrDialog
          key={task.opening}
          {...task.dialog}
          instanceId={account.id}
          instanceName={name}
          onSuccess={() => {
            refetch()
            refetchWhileConnecting()
          }}
        />
      )}
      {account && kind === 'settings' && (
        <ZaloAccountSettingsDialog key={task.opening} {...task.dialog} account={account} />
      )}
      {account && kind === 'contacts' && <ZaloContactsDialog {...task.dialog} account={account} title={name} />}
      {account && kind === 'delete' && (
        <ConfirmDeleteDialog
          {...task.dialog}
          title={t('channels:delete.title')}
          description={t('channels:delete.description', { name })}
          confirmValue={name}
          confirmLabel={t('channels:delete.confirmLabel')}
          onConfirm={() => deleteInstance.mutateAsync(account.id)}
        />
      )}
    </div>
  )
}
