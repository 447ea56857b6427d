import { useId } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { DescribedBy } from '@/foundation/ui/described-by'
import { LocalTime } from '@/foundation/ui/local-time'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import { sourceHeading, useKnowledgeLabels } from '../knowledge-labels'
import type { KnowledgeSource } from '../knowledge-source'
import { KnowledgeStatusBadge } from '../knowledge-status-badge'
import { knowledgeSourceIcon } from '../source-icon'
import { SourceActions, type SourceTasks } from './source-tasks'

export interface SourceViewProps {
  sources: KnowledgeSource[]
  /** The sources with a new version that is still being processed. */
  pendingIds: string[]
  tasks: SourceTasks
}

export function KnowledgeSourceGrid({ sources, pendingIds, tasks }: SourceViewProps) {
  return (
    <ul className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
      {sources.map((source) => (
        <SourceCard key={source.id} source={source} isPending={pendingIds.includes(source.id)} tasks={tasks} />
      ))}
    </ul>
  )
}

interface SourceCardProps {
  source: KnowledgeSource
  isPending: boolean
  tasks: SourceTasks
}

function SourceCard({ source, isPending, tasks }: SourceCardProps) {
  const { t } = useTexts('knowledge')
  const { kindText } = useKnowledgeLabels()
  const { title, canonical_ref: reference, summary, source_kind: kind } = source
  const Icon = knowledgeSourceIcon(kind, reference || title || '')
  const id = useId()
  return (
    <li
      ref={passFocusToNextRow}
      className="quiet flex min-w-0 flex-col rounded-lg border border-border bg-surface transition-[border-color,box-shadow] focus-within:border-border-strong hover:border-border-strong hover:shadow-sm"
    >
      <div className="relative flex flex-1 flex-col gap-2 p-4 pb-3">
        <div className="flex flex-wrap items-center gap-2">
          <Icon aria-hidden className="size-4 shrink-0 text-muted-foreground" />
          <Badge variant="outline">{kindText(kind)}</Badge>
          <span className="ml-auto flex flex-wrap items-center gap-2">
            {isPending && <Badge variant="warning">{t('sources.pendingUpdate')}</Badge>}
            <KnowledgeStatusBadge status={source.status} />
          </span>
        </div>
        <div className="min-w-0">
          {/* Covers the whole description, so that a click anywhere on it opens the source. */}
          <button
            id={id}
            type="button"
            onClick={() => tasks.open(source)}
            className="block w-full truncate text-left font-medium outline-offset-[-2px] after:absolute after:inset-0 after:rounded-t-lg"
          >
            {sourceHeading(source)}
          </button>
          <p className="truncate font-mono text-muted-foreground text-xs">{reference}</p>
        </div>
        {summary && <p className="wrap-anywhere line-clamp-2 text-muted-foreground text-sm">{summary}</p>}
      </div>
      <div className="flex items-center justify-between gap-2 border-border border-t py-1 pr-2 pl-4 text-muted-foreground text-xs">
        <LocalTime date={source.updated_at} form="smart" />
        <span className="-mr-1 flex">
          <DescribedBy id={id}>
            <SourceActions source={source} tasks={tasks} />
          </DescribedBy>
        </span>
      </div>
    </li>
  )
}
