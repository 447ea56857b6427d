import { Database } from 'lucide-react'
import { formatBytes } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { Pagination } from '@/foundation/ui/pagination'
import { SearchInput } from '@/foundation/ui/search-input'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import type { AIDataset } from '../ai-data'
import { formatAIDataCount } from '../ai-data-display'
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
        failed={t('states.errorTitle')}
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
          <Table className="md:[&_td]:px-2 md:[&_th]:px-2">
            <TableHeader>
              <TableRow>
                <TableHead>{t('datasets.columns.dataset')}</TableHead>
                <TableHead className="text-right">{t('datasets.columns.records')}</TableHead>
                <TableHead className="text-right">{t('datasets.columns.storage')}</TableHead>
                <TableHead>{t('datasets.columns.status')}</TableHead>
              </TableRow>
            </TableHeader>
            <TableBody>
              {items.map((dataset) => (
                <DatasetRow
                  key={dataset.id}
                  dataset={dataset}
                  isOpen={dataset.id === openId}
                  onOpen={() => onOpen(dataset.id)}
                />
              ))}
            </TableBody>
          </Table>
        )}
      </DataState>
      <Pagination {...list.paging} onPageSizeChange={(pageSize) => onFilter({ pageSize })} />
    </section>
  )
}

function DatasetRow({ dataset, isOpen, onOpen }: { dataset: AIDataset; isOpen: boolean; onOpen: () => void }) {
  const { name, slug, record_count, storage_bytes, status, archived_at } = dataset
  return (
    <TableRow selected={isOpen}>
      <TableCell main className="w-full md:max-w-0">
        <button
          type="button"
          aria-current={isOpen || undefined}
          onClick={onOpen}
          className="block w-full min-w-0 text-left hover:underline"
        >
          <span className="block truncate font-medium">{name}</span>
          <span className="block truncate font-normal text-muted-foreground text-xs">{slug}</span>
        </button>
      </TableCell>
      <TableCell className="text-right tabular-nums">{formatAIDataCount(record_count)}</TableCell>
      <TableCell className="whitespace-nowrap text-right tabular-nums">{formatBytes(storage_bytes)}</TableCell>
      <TableCell className="md:min-w-26">
        <DatasetStatusCell status={status} archivedAt={archived_at} />
      </TableCell>
    </TableRow>
  )
}
