import { Database } from 'lucide-react'
import { formatBytes } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { Pagination } from '@/foundation/ui/pagination'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { SearchInput } from '@/foundation/ui/search-input'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import type { AIDataset } from '../ai-data'
import { DatasetStatusCell } from '../dataset-status-cell'
import type { DatasetFilter, useAIDatasets } from '../use-ai-data'

interface DatasetListProps {
  list: ReturnType<typeof useAIDatasets>
  filter: DatasetFilter
  onFilter: (changes: Partial<DatasetFilter>) => void
  openId: string
  onOpen: (id: string) => void
  className?: string
}

export function DatasetList({ list, filter, onFilter, openId, onOpen, className }: DatasetListProps) {
  const { t } = useTexts('ai-data')
  return (
    <section aria-label={t('datasets.title')} className={cn('flex min-w-0 flex-col gap-3', className)}>
      <FilterBar
        search={
          <SearchInput
            value={filter.search}
            onChange={(search) => onFilter({ search })}
            delay={0}
            placeholder={t('filters.searchDatasets')}
            className="sm:w-56"
          />
        }
      >
        <FilterSelect
          label={t('filters.status')}
          allLabel={t('filters.allStatuses')}
          value={filter.status === 'all' ? '' : filter.status}
          onChange={(status) => onFilter({ status: status || 'all' })}
          choices={(['active', 'archived'] as const).map((value) => ({ value, label: t(`status.${value}`) }))}
        />
      </FilterBar>
      <DataState
        query={list.query}
        skeleton={<TableSkeleton rows={6} />}
        errorTitle={t('states.errorTitle')}
        isEmpty={({ items }) => items.length === 0}
        empty={
          <EmptyState
            icon={Database}
            title={t('datasets.emptyTitle')}
            description={t(filter.search ? 'datasets.emptyFiltered' : 'datasets.emptyDescription')}
            onClear={
              (filter.search !== '' || filter.status !== 'all') && (() => onFilter({ search: '', status: 'all' }))
            }
          />
        }
      >
        {({ items }) => (
          <RowList>
            {items.map((dataset) => (
              <DatasetRow
                key={dataset.id}
                dataset={dataset}
                isOpen={dataset.id === openId}
                onOpen={() => onOpen(dataset.id)}
              />
            ))}
          </RowList>
        )}
      </DataState>
      <Pagination {...list.pagination} onPageSizeChange={(pageSize) => onFilter({ pageSize })} />
    </section>
  )
}

function DatasetRow({ dataset, isOpen, onOpen }: { dataset: AIDataset; isOpen: boolean; onOpen: () => void }) {
  const { t } = useTexts('ai-data')
  const { name, slug, record_count, storage_bytes, status, archived_at } = dataset
  return (
    <ListRow
      onOpen={onOpen}
      selected={isOpen}
      // Narrow screens only show the list, so highlighting the open dataset would be confusing.
      className="max-xl:data-selected:bg-transparent"
      title={name}
      details={
        <>
          <span>{slug}</span>
          <span className="tabular-nums">{t('detail.records', { count: record_count ?? 0 })}</span>
          <span className="tabular-nums">{formatBytes(storage_bytes)}</span>
          <DatasetStatusCell status={status} archivedAt={archived_at} />
        </>
      }
    />
  )
}
