import { ArrowDown, ArrowUp, ChevronsUpDown } from 'lucide-react'
import { useState } from 'react'
import { formatDuration } from '@/foundation/format/durations'
import { formatUsd } from '@/foundation/format/money'
import { formatCount, formatNumber } from '@/foundation/format/numbers'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { Skeleton } from '@/foundation/ui/skeleton'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { formatCurrencyAmount } from './usage-figures'
import { useUsageFilterContext } from './usage-filters'
import type { UsageBreakdownRow } from './use-usage-analytics'

const COLUMNS = [
  {
    id: 'llm_call_count',
    text: 'analytics.llmCalls',
    show: (row) => formatNumber(row.llm_call_count ?? 0, translator.language),
  },
  { id: 'input_tokens', text: 'analytics.inputTokens', show: (row) => formatCount(row.input_tokens) },
  { id: 'output_tokens', text: 'analytics.outputTokens', show: (row) => formatCount(row.output_tokens) },
  { id: 'avg_duration_ms', text: 'analytics.avgDuration', show: (row) => formatDuration(row.avg_duration_ms) },
  {
    id: 'total_cost',
    text: 'analytics.cost',
    show: (row) => (
      <span title={`~ ${formatUsd(row.total_cost)}`}>
        {row.cost_local === undefined
          ? formatCurrencyAmount(row.total_cost)
          : formatCurrencyAmount(row.cost_local, row.currency)}
      </span>
    ),
  },
] as const satisfies { id: keyof UsageBreakdownRow; text: string; show: (row: UsageBreakdownRow) => React.ReactNode }[]

type Column = (typeof COLUMNS)[number]['id']

export function TopModelsTable({ rows, loading }: { rows: UsageBreakdownRow[]; loading: boolean }) {
  const { t } = useTexts('usage')
  const { filters, toggleFilter } = useUsageFilterContext()
  const [sort, setSort] = useState<{ by: Column; isAscending: boolean }>({ by: 'llm_call_count', isAscending: false })
  if (!loading && rows.length === 0) return null
  const reverse = () => setSort({ ...sort, isAscending: !sort.isAscending })
  const sorted = rows.toSorted(
    (one, other) => ((one[sort.by] ?? 0) - (other[sort.by] ?? 0)) * (sort.isAscending ? 1 : -1),
  )
  return (
    <section className="flex flex-col gap-3">
      <h2 className="font-semibold text-base">{t('analytics.topModels')}</h2>
      {/* On narrow screens each row is a block, so there are no column headers to click. */}
      <div className="flex gap-2 md:hidden">
        <Select<Column> value={sort.by} onValueChange={(by) => setSort({ by, isAscending: false })}>
          <SelectTrigger className="min-w-0 flex-1" aria-label={t('analytics.sortBy')}>
            <span className="flex min-w-0 gap-1.5">
              <span className="text-muted-foreground">{t('analytics.sortBy')}:</span>
              <SelectValue />
            </span>
          </SelectTrigger>
          <SelectContent>
            {COLUMNS.map(({ id, text }) => (
              <SelectItem key={id} value={id}>
                {t(text)}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
        <IconButton label={t('analytics.reverseOrder')} variant="outline" onClick={reverse}>
          {sort.isAscending ? <ArrowUp /> : <ArrowDown />}
        </IconButton>
      </div>
      {loading ? (
        <Skeleton className="h-40" />
      ) : (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('analytics.model')}</TableHead>
              <TableHead>{t('analytics.provider')}</TableHead>
              {COLUMNS.map(({ id, text }) => {
                const isSorted = sort.by === id
                const Icon = isSorted ? (sort.isAscending ? ArrowUp : ArrowDown) : ChevronsUpDown
                return (
                  <TableHead
                    key={id}
                    className="text-right max-xl:not-last:whitespace-normal max-xl:py-1"
                    aria-sort={isSorted ? (sort.isAscending ? 'ascending' : 'descending') : undefined}
                  >
                    <button
                      type="button"
                      className="inline-flex items-center gap-1 text-right hover:text-foreground"
                      onClick={isSorted ? reverse : () => setSort({ by: id, isAscending: false })}
                    >
                      {t(text)}
                      <Icon aria-hidden className={isSorted ? 'size-3.5' : 'size-3.5 opacity-40'} />
                    </button>
                  </TableHead>
                )
              })}
            </TableRow>
          </TableHeader>
          <TableBody>
            {sorted.map((row) => {
              const name = row.model || row.key
              const isActive = !!filters.model && [row.model, row.key].includes(filters.model)
              return (
                <TableRow
                  key={`${row.provider} ${row.key}`}
                  selected={isActive}
                  onClick={() => toggleFilter('model', name)}
                >
                  <TableCell>
                    <button type="button" aria-pressed={isActive} className="text-left font-medium">
                      {name || '—'}
                    </button>
                  </TableCell>
                  <TableCell>{row.provider || '—'}</TableCell>
                  {COLUMNS.map(({ id, show }) => (
                    <TableCell key={id} className="text-right tabular-nums">
                      {show(row)}
                    </TableCell>
                  ))}
                </TableRow>
              )
            })}
          </TableBody>
        </Table>
      )}
    </section>
  )
}
