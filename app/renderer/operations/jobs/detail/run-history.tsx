import { Clock } from 'lucide-react'
import { useState } from 'react'
import { withUniqueIds } from '@/chat/unique-ids'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Count } from '@/foundation/ui/count'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { Pagination } from '@/foundation/ui/pagination'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { RowList } from '@/foundation/ui/row-list'
import { RowListSkeleton } from '@/foundation/ui/skeleton'
import { useCronRuns } from '../use-cron-runs'
import { CronRunEntryRow } from './run-entry-row'

const PAGE_SIZES = [10, 20, 50, 100, 200]

export function CronRunHistory({ jobId }: { jobId: string }) {
  const { t } = useTexts('cron')
  const [pageSize, setPageSize] = useState(10)
  const { query, pagination } = useCronRuns(jobId, pageSize)
  return (
    <section className="flex flex-col gap-3">
      <div className="flex items-center gap-2">
        <h2 className="font-semibold text-base">{t('detail.runHistory')}</h2>
        {pagination.total > 0 && (
          <Badge variant="secondary">
            <Count value={pagination.total} />
          </Badge>
        )}
        <div className="ml-auto">
          <RefreshButton refreshing={query.isFetching} onClick={() => query.refetch()} />
        </div>
      </div>
      <DataState
        query={query}
        skeleton={<RowListSkeleton />}
        isEmpty={({ items }) => items.length === 0}
        empty={<EmptyState icon={Clock} title={t('detail.noHistory')} />}
      >
        {({ items }) => (
          <RowList>
            {withUniqueIds(items.map((entry) => ({ id: String(entry.ts), entry }))).map(({ id, entry }) => (
              <CronRunEntryRow key={id} entry={entry} />
            ))}
          </RowList>
        )}
      </DataState>
      {(pagination.totalPages > 1 || pageSize > 10) && (
        <Pagination {...pagination} pageSizes={PAGE_SIZES} onPageSizeChange={setPageSize} />
      )}
    </section>
  )
}
