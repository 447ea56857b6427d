import { Search } from 'lucide-react'
import { type SyntheticEvent, useId, useState } from 'react'
import { NoAgents } from '@/agents/no-agents'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge, type BadgeVariant } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { Count } from '@/foundation/ui/count'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { Input } from '@/foundation/ui/input'
import { LocalTime } from '@/foundation/ui/local-time'
import { Skeleton } from '@/foundation/ui/skeleton'
import { TruncatedListNotice } from '@/foundation/ui/truncated-list-notice'
import { type EpisodicSummary, useEpisodicSearch, useEpisodicSummaries } from '../use-memory'

const MAX_SUMMARIES = 50

/** The conversations that an agent remembers. */
export function EpisodicMemoryTab({ agentId }: { agentId: string }) {
  const { t } = useTexts('memory')
  const summaries = useEpisodicSummaries(agentId, MAX_SUMMARIES)
  const hits = useEpisodicSearch(agentId)
  const [text, setText] = useState('')
  if (!agentId)
    return (
      <p className="py-10 text-center text-muted-foreground text-sm">
        {t('episodic.selectAgent')}
        <span className="block">
          <NoAgents />
        </span>
      </p>
    )

  function search(event: SyntheticEvent) {
    event.preventDefault()
    if (text.trim()) void hits.fetch(text.trim())
    else hits.reset()
  }

  return (
    <DataState
      query={summaries}
      skeleton={<Skeleton className="h-40" />}
      isEmpty={(list) => list.length === 0 && !hits.request}
      empty={<EmptyState title={t('episodic.noData')} description={t('episodic.noDataHint')} />}
    >
      {(list) => (
        <div className="flex flex-col gap-3">
          <form onSubmit={search} className="flex gap-2">
            <Input
              type="search"
              value={text}
              onChange={(event) => setText(event.target.value)}
              aria-label={t('episodic.searchPlaceholder')}
              placeholder={t('episodic.searchPlaceholder')}
              className="sm:w-72"
            />
            <Button variant="outline" size="icon" loading={hits.isFetching} aria-label={t('search')}>
              <Search />
            </Button>
            {hits.request && !hits.isFetching && (
              <Button
                type="button"
                variant="ghost"
                onClick={() => {
                  hits.reset()
                  setText('')
                }}
              >
                {t('episodic.clearSearch')}
              </Button>
            )}
          </form>
          {hits.request ? (
            <DataState
              query={hits.query}
              skeleton={<Skeleton className="h-40" />}
              errorTitle={t('toast.episodicSearchFailed')}
            >
              {(found) => (
                <>
                  <p role="status" className="text-muted-foreground text-sm">
                    {found.length} {t('episodic.results')}
                  </p>
                  {found.map((hit) => (
                    <article
                      key={hit.episodic_id}
                      className="rounded-lg border border-border bg-surface px-4 py-3 text-sm"
                    >
                      <h3 className="wrap-anywhere font-medium">{hit.l0_abstract}</h3>
                      <p className="mt-1 flex flex-wrap items-center gap-2 text-muted-foreground text-xs">
                        <Badge variant="outline">{Math.round((hit.score ?? 0) * 100)}%</Badge>
                        <LocalTime date={hit.created_at} form="relative" />
                        <span className="wrap-anywhere font-mono">{hit.session_key}</span>
                      </p>
                    </article>
                  ))}
                </>
              )}
            </DataState>
          ) : (
            <>
              {list.map((summary) => (
                <SummaryCard key={summary.id} summary={summary} />
              ))}
              <TruncatedListNotice count={list.length} limit={MAX_SUMMARIES}>
                {t('episodic.findOthers')}
              </TruncatedListNotice>
            </>
          )}
        </div>
      )}
    </DataState>
  )
}

const SOURCES: Record<EpisodicSummary['source_type'], BadgeVariant> = {
  session: 'info',
  v2_daily: 'secondary',
  manual: 'success',
}

function SummaryCard({ summary }: { summary: EpisodicSummary }) {
  const { t, tOr } = useTexts('memory')
  const [isOpen, setOpen] = useState(false)
  const { source_type, turn_count, token_count, created_at } = summary
  const id = useId()
  return (
    <article className="flex flex-col gap-2 rounded-lg border border-border bg-surface px-4 py-3 text-sm">
      <h3 id={id} className="wrap-anywhere font-medium">
        {summary.l0_abstract}
      </h3>
      <div className="flex flex-wrap items-center gap-1.5">
        {source_type && (
          <Badge variant={SOURCES[source_type] ?? 'outline'}>
            {tOr(`episodic.source.${source_type}`, source_type)}
          </Badge>
        )}
        {[...new Set(summary.key_topics)].map((topic) => (
          <Badge key={topic} variant="outline">
            {topic}
          </Badge>
        ))}
        <span className="ml-auto text-muted-foreground text-xs tabular-nums">
          <Count value={turn_count} /> {t('episodic.turns')} · <Count value={token_count} /> {t('episodic.tokens')} ·{' '}
          <LocalTime date={created_at} form="relative" />
        </span>
      </div>
      <button
        type="button"
        aria-expanded={isOpen}
        aria-describedby={id}
        onClick={() => setOpen(!isOpen)}
        className="w-fit text-brand text-xs hover:underline pointer-coarse:min-h-11"
      >
        {t(isOpen ? 'episodic.collapse' : 'episodic.expand')}
      </button>
      {isOpen && <p className="wrap-anywhere whitespace-pre-wrap text-muted-foreground text-xs">{summary.summary}</p>}
    </article>
  )
}
