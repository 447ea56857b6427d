import { ClipboardList } from 'lucide-react'
import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { hueTint } from '@/foundation/ui/hue-tint'
import { LocalTime } from '@/foundation/ui/local-time'
import { PageHeader } from '@/foundation/ui/page-header'
import { Pagination } from '@/foundation/ui/pagination'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { type ActivityLogEntry, useActivityLog } from '../use-activity-log'

const ACTIONS = ['agent.created', 'agent.updated', 'agent.deleted'] as const
const COLUMNS = ['action', 'actor', 'entity', 'entityId', 'ipAddress', 'time'] as const

export function ActivityPage() {
  const { t } = useTexts('activity')
  const [action, setAction] = useState('')
  const [entity, setEntity] = useState('')
  const { query, pagination } = useActivityLog({ action, entity_type: entity })
  const isFiltered = action !== '' || entity !== ''

  function clear() {
    setAction('')
    setEntity('')
  }

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('description')}
        actions={<RefreshButton refreshing={query.isFetching} />}
      />
      <FilterBar>
        <FilterSelect
          label={t('filters.action')}
          allLabel={t('filters.allActions')}
          value={action}
          onChange={setAction}
          choices={ACTIONS.map((value) => ({ value, label: t(`actions.${value.split('.')[1] as 'created'}`) }))}
        />
        <FilterSelect
          label={t('filters.entity')}
          allLabel={t('filters.allEntities')}
          value={entity}
          onChange={setEntity}
          choices={[{ value: 'agent', label: t('filters.agent') }]}
        />
      </FilterBar>
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={8} />}
        isEmpty={({ items }) => items.length === 0}
        empty={
          <EmptyState
            icon={ClipboardList}
            title={t('empty.title')}
            description={t(isFiltered ? 'common:noMatch' : 'empty.description')}
            onClear={isFiltered && clear}
          />
        }
      >
        {({ items }) => (
          <Table>
            <TableHeader>
              <TableRow>
                {COLUMNS.map((column) => (
                  <TableHead key={column}>{t(`columns.${column}`)}</TableHead>
                ))}
              </TableRow>
            </TableHeader>
            <TableBody>
              {items.map((entry) => (
                <ActivityRow key={entry.id} entry={entry} />
              ))}
            </TableBody>
          </Table>
        )}
      </DataState>
      <Pagination {...pagination} />
    </div>
  )
}

function ActivityRow({ entry }: { entry: ActivityLogEntry }) {
  const hue = HUES[entry.action]
  return (
    <TableRow>
      <TableCell main>
        <Badge variant="outline" {...(hue !== undefined && hueTint(hue))}>
          {entry.action}
        </Badge>
      </TableCell>
      <TableCell>
        <code className="wrap-anywhere text-xs md:block md:w-max md:max-w-56">
          {entry.actor_type}:{entry.actor_id}
        </code>
      </TableCell>
      <TableCell>{entry.entity_type || '—'}</TableCell>
      <TableCell title={entry.entity_id} className="truncate md:max-w-28 xl:max-w-48">
        {entry.entity_id ? <code className="text-xs">{entry.entity_id}</code> : '—'}
      </TableCell>
      <TableCell className="tabular-nums">{entry.ip_address || '—'}</TableCell>
      <TableCell>
        <LocalTime date={entry.created_at} form="dateTime" />
      </TableCell>
    </TableRow>
  )
}

/** Green, cyan and red. */
const HUES: Record<string, number> = { 'agent.created': 148, 'agent.updated': 205, 'agent.deleted': 25 }
