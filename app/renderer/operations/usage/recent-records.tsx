import { ChartColumn } from 'lucide-react'
import { formatCount } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { Pagination } from '@/foundation/ui/pagination'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { useUsageFilterContext } from './usage-filters'
import type { useUsageRecords } from './use-usage-records'

export function RecentRecords({ records }: { records: ReturnType<typeof useUsageRecords> }) {
  const { t } = useTexts('usage')
  const { setFilter } = useUsageFilterContext()
  const { query, pagination } = records
  return (
    <section className="flex flex-col gap-3">
      <div>
        <h2 className="font-semibold text-base">{t('recentRecords')}</h2>
        <p className="text-muted-foreground text-sm">{t('recentRecordsHint')}</p>
      </div>
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={5} />}
        isEmpty={({ items }) => items.length === 0}
        empty={<EmptyState icon={ChartColumn} title={t('emptyTitle')} description={t('emptyDescription')} />}
      >
        {({ items }) => (
          <>
            <Table>
              <TableHeader>
                <TableRow>
                  <TableHead>{t('columns.agent')}</TableHead>
                  <TableHead>{t('columns.model')}</TableHead>
                  <TableHead>{t('columns.provider')}</TableHead>
                  <TableHead>{t('columns.channel')}</TableHead>
                  <TableHead className="text-right">{t('columns.input')}</TableHead>
                  <TableHead className="text-right">{t('columns.output')}</TableHead>
                  <TableHead className="text-right">{t('columns.cost')}</TableHead>
                </TableRow>
              </TableHeader>
              <TableBody>
                {items.map((record, index) => (
                  // biome-ignore lint/suspicious/noArrayIndexKey: the records have no id
                  <TableRow key={index} onClick={() => setFilter('agentId', record.agentId)}>
                    <TableCell>
                      <button type="button" className="text-left font-medium">
                        {record.agentId}
                      </button>
                    </TableCell>
                    <TableCell>
                      <Badge variant="outline">{record.model}</Badge>
                    </TableCell>
                    <TableCell>{record.provider}</TableCell>
                    <TableCell>{record.channel || '—'}</TableCell>
                    <TableCell className="text-right tabular-nums">{formatCount(record.inputTokens)}</TableCell>
                    <TableCell className="text-right tabular-nums">{formatCount(record.outputTokens)}</TableCell>
                    <TableCell className="text-right">—</TableCell>
                  </TableRow>
                ))}
              </TableBody>
            </Table>
            <Pagination {...pagination} />
          </>
        )}
      </DataState>
    </section>
  )
}
