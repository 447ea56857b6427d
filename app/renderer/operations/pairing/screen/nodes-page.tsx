import { MonitorSmartphone } from 'lucide-react'
import { useContactResolver } from '@/foundation/people/use-contact-resolver'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useDialog } from '@/foundation/ui/use-dialog'
import { usePairings } from '../use-pairings'
import { DeviceTable } from './device-table'
import { PairingConfirmation, type PairingTask } from './pairing-confirmation'
import { RequestList } from './request-list'

/** The pending pairing requests and the paired devices. */
export function NodesPage() {
  const { t } = useTexts('nodes')
  const query = usePairings()
  const { pending = [], paired = [] } = query.data ?? {}
  const { resolve } = useContactResolver([
    ...pending.map(({ sender_id }) => sender_id),
    ...paired.flatMap(({ sender_id, paired_by }) => [sender_id, paired_by]),
  ])
  const confirmation = useDialog<PairingTask>()

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('description')}
        actions={<RefreshButton refreshing={query.isFetching} />}
      />
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={4} />}
        isEmpty={(known) => known.pending.length + known.paired.length === 0}
        empty={<EmptyState icon={MonitorSmartphone} title={t('emptyTitle')} description={t('emptyDescription')} />}
      >
        {(known) => (
          <div className="flex flex-col gap-6">
            {known.pending.length > 0 && (
              <RequestList requests={known.pending} resolve={resolve} onStart={confirmation.open} />
            )}
            {known.paired.length > 0 && (
              <DeviceTable
                devices={known.paired}
                resolve={resolve}
                onDisconnect={(device) => confirmation.open({ kind: 'revoke', device })}
              />
            )}
          </div>
        )}
      </DataState>
      {confirmation.subject && (
        <PairingConfirmation {...confirmation.dialog} task={confirmation.subject} pending={pending} />
      )}
    </div>
  )
}
