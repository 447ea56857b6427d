import { Inbox } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useDialog } from '@/foundation/ui/use-dialog'
import { useCompaction } from '../use-compaction'
import { type PendingMessageGroup, useClearGroup } from '../use-pending-messages'
import { PendingMessagesDialog } from './pending-messages-dialog'
import { PendingMessagesHelp } from './pending-messages-help'
import { PendingMessagesTable } from './pending-messages-table'

export function PendingMessagesPage() {
  const { t } = useTexts('pending-messages')
  const { query, start, isBusy } = useCompaction()
  const clear = useClearGroup()
  const reading = useDialog<PendingMessageGroup>()
  const clearing = useDialog<PendingMessageGroup>()

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('description')}
        actions={<RefreshButton refreshing={query.isFetching} />}
      />
      <PendingMessagesHelp />
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={6} />}
        isEmpty={(groups) => groups.length === 0}
        empty={<EmptyState icon={Inbox} title={t('emptyTitle')} description={t('emptyDescription')} />}
      >
        {(groups) => (
          <PendingMessagesTable
            groups={groups}
            isBusy={isBusy}
            onOpen={reading.open}
            onCompact={start}
            onClear={clearing.open}
          />
        )}
      </DataState>
      {reading.subject && <PendingMessagesDialog {...reading.dialog} group={reading.subject} />}
      <ConfirmDialog
        {...clearing.dialog}
        title={t('confirmClear.title')}
        description={t('confirmClear.description', {
          channel: clearing.subject?.channel_name,
          key: clearing.subject?.history_key,
        })}
        confirmLabel={t('confirmClear.confirm')}
        variant="destructive"
        onConfirm={() => clearing.subject && clear.mutateAsync(clearing.subject)}
      />
    </div>
  )
}
