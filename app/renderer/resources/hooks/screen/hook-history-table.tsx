import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { LocalTime } from '@/foundation/ui/local-time'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { HookDecisionBadge } from '../test/hook-decision-badge'
import { useHookHistory } from '../use-hooks'

/** The latest decisions of a hook. */
export function HookHistoryTable({ hookId }: { hookId: string }) {
  const { t } = useTexts('hooks')
  return (
    <DataState
      query={useHookHistory(hookId)}
      skeleton={<TableSkeleton />}
      isEmpty={(executions) => !executions.length}
      empty={<EmptyState title={t('history.empty')} />}
    >
      {(executions) => (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('history.decision')}</TableHead>
              <TableHead className="text-right">{t('history.duration')}</TableHead>
              <TableHead className="min-w-44">{t('history.error')}</TableHead>
              <TableHead>{t('history.timestamp')}</TableHead>
            </TableRow>
          </TableHeader>
          <TableBody>
            {executions.map((execution) => (
              <TableRow key={execution.id}>
                <TableCell>
                  <HookDecisionBadge decision={execution.decision} />
                </TableCell>
                <TableCell className="text-right tabular-nums">{execution.duration_ms}ms</TableCell>
                <TableCell className="w-full max-w-0 truncate text-muted-foreground" title={execution.error}>
                  {execution.error || '—'}
                </TableCell>
                <TableCell className="whitespace-nowrap tabular-nums">
                  <LocalTime date={execution.created_at} />
                </TableCell>
              </TableRow>
            ))}
          </TableBody>
        </Table>
      )}
    </DataState>
  )
}
