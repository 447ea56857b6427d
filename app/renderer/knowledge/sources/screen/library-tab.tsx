import { LayoutGrid, List, ListFilter, X } from 'lucide-react'
import { useState } from 'react'
import { createTextFilter } from '@/foundation/format/text-search'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { Pagination } from '@/foundation/ui/pagination'
import { SearchInput } from '@/foundation/ui/search-input'
import { ViewSwitch } from '@/foundation/ui/view-switch'
import { useKnowledgeLabels } from '../knowledge-labels'
import {
  type KnowledgeSource,
  type KnowledgeSourceKind,
  type KnowledgeSourceStatus,
  SOURCE_KINDS,
} from '../knowledge-source'
import { KnowledgeData, KnowledgeEmptyState } from '../knowledge-states'
import { useKnowledgeLibrary } from '../use-knowledge-sources'
import { KnowledgeSourceGrid } from './source-grid'
import { KnowledgeSourceTable } from './source-table'
import type { SourceTasks } from './source-tasks'

interface LibraryTabProps {
  teamId: string
  tasks: SourceTasks
}

const EVERYTHING = { text: '', kind: '' as KnowledgeSourceKind | '', status: '' as KnowledgeSourceStatus | '' }
const STATUSES: KnowledgeSourceStatus[] = ['active', 'stale', 'missing', 'failed']

export function LibraryTab({ teamId, tasks }: LibraryTabProps) {
  const { t } = useTexts('knowledge')
  const { kindText, statusText } = useKnowledgeLabels()
  const [view, setView] = useState<'grid' | 'table'>('grid')
  const [pageSize, setPageSize] = useState(20)
  const [filter, setFilter] = useState(EVERYTHING)
  const { text, kind, status } = filter
  const { query, pagination } = useKnowledgeLibrary(
    teamId,
    { statuses: status ? [status] : [], sourceKinds: kind ? [kind] : [] },
    pageSize,
  )
  const View = view === 'grid' ? KnowledgeSourceGrid : KnowledgeSourceTable
  const isFiltered = Object.values(filter).some(Boolean)
  const matches = createTextFilter(text)
  const matchesSource = ({ title, summary }: KnowledgeSource) => matches(title, summary)

  const changeFilter = (changes: Partial<typeof filter>) => setFilter({ ...filter, ...changes })

  function clear() {
    setFilter(EVERYTHING)
    pagination.onPageChange(1)
  }

  return (
    <div className="flex flex-col gap-4">
      <FilterBar
        search={
          <SearchInput
            value={text}
            onChange={(next) => changeFilter({ text: next })}
            label={t('filters.text')}
            placeholder={t('filters.textPlaceholder')}
          />
        }
      >
        <FilterSelect
          label={t('filters.kind')}
          allLabel={t('filters.allKinds')}
          value={kind}
          onChange={(next) => changeFilter({ kind: next })}
          choices={SOURCE_KINDS.map((value) => ({ value, label: kindText(value) }))}
        />
        <FilterSelect
          label={t('filters.status')}
          allLabel={t('filters.allStatuses')}
          value={status}
          onChange={(next) => changeFilter({ status: next })}
          choices={STATUSES.map((value) => ({ value, label: statusText(value) }))}
        />
        <ViewSwitch
          label={t('filters.view')}
          value={view}
          onChange={setView}
          views={[
            { view: 'grid', icon: LayoutGrid, label: t('filters.gridView') },
            { view: 'table', icon: List, label: t('filters.tableView') },
          ]}
        />
        <Button type="button" variant="ghost" disabled={!isFiltered} onClick={clear}>
          {isFiltered ? <X /> : <ListFilter />}
          {isFiltered ? t('filters.clear') : t('filters.none')}
        </Button>
      </FilterBar>
      <KnowledgeData
        query={query}
        isEmpty={({ items }) => !items.some(matchesSource)}
        empty={
          query.data?.items.length ? (
            <KnowledgeEmptyState title={t('states.filteredTitle')} description={t('states.filteredDescription')} />
          ) : (
            <KnowledgeEmptyState title={t('states.emptyTitle')} description={t('states.emptyDescription')} />
          )
        }
      >
        {({ items, pendingVersionSourceIds }) => (
          <View sources={items.filter(matchesSource)} pendingIds={pendingVersionSourceIds ?? []} tasks={tasks} />
        )}
      </KnowledgeData>
      {view === 'table' && <Pagination {...pagination} pageSizes={[20, 50, 100]} onPageSizeChange={setPageSize} />}
    </div>
  )
}
