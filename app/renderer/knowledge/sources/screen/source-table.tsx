import { FileText } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { LocalTime } from '@/foundation/ui/local-time'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { sourceHeading, useKnowledgeLabels } from '../knowledge-labels'
import type { KnowledgeSource } from '../knowledge-source'
import { KnowledgeStatusBadge } from '../knowledge-status-badge'
import type { SourceViewProps } from './source-grid'
import { SourceActions, type SourceTasks } from './source-tasks'

export function KnowledgeSourceTable({ sources, pendingIds, tasks }: SourceViewProps) {
  const { t } = useTexts('knowledge')
  return (
    <Table>
      <TableHeader>
        <TableRow>
          <TableHead className="w-1/2">{t('sources.columns.title')}</TableHead>
          <TableHead>{t('sources.columns.kind')}</TableHead>
          <TableHead>{t('sources.columns.status')}</TableHead>
          <TableHead>{t('sources.columns.updated')}</TableHead>
          <TableHead actions>
            <span className="sr-only">{t('sources.columns.actions')}</span>
          </TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {sources.map((source) => (
          <SourceRow key={source.id} source={source} isPending={pendingIds.includes(source.id)} tasks={tasks} />
        ))}
      </TableBody>
    </Table>
  )
}

interface SourceRowProps {
  source: KnowledgeSource
  isPending: boolean
  tasks: SourceTasks
}

function SourceRow({ source, isPending, tasks }: SourceRowProps) {
  const { t } = useTexts('knowledge')
  const { kindText } = useKnowledgeLabels()
  return (
    <TableRow onClick={() => tasks.open(source)}>
      <TableCell main className="md:max-w-0">
        <span className="flex min-w-0 items-center gap-2.5">
          <FileText aria-hidden className="size-4 shrink-0 text-muted-foreground max-md:hidden" />
          <span className="flex min-w-0 flex-col">
            {/* The row handles the click. */}
            <button
              type="button"
              className="truncate text-left font-medium hover:underline max-md:wrap-anywhere max-md:whitespace-normal"
            >
              {sourceHeading(source)}
            </button>
            <span className="truncate font-mono font-normal text-muted-foreground text-xs">{source.canonical_ref}</span>
          </span>
        </span>
      </TableCell>
      <TableCell>
        <Badge variant="outline">{kindText(source.source_kind)}</Badge>
      </TableCell>
      <TableCell>
        <span className="flex flex-wrap items-center gap-2">
          <KnowledgeStatusBadge status={source.status} />
          {isPending && <Badge variant="warning">{t('sources.pendingUpdate')}</Badge>}
        </span>
      </TableCell>
      <TableCell className="text-muted-foreground">
        <LocalTime date={source.updated_at} form="smart" />
      </TableCell>
      <TableActions className="text-muted-foreground">
        <SourceActions source={source} tasks={tasks} />
      </TableActions>
    </TableRow>
  )
}
