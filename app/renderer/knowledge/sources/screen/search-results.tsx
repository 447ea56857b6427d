import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { sourceHeading } from '../knowledge-labels'
import type { KnowledgeSearchResult, KnowledgeSource } from '../knowledge-source'
import { KnowledgeStatusBadge } from '../knowledge-status-badge'
import { wholePercent } from '../percent'
import { highlightTerms } from './highlight-terms'

interface KnowledgeSearchResultsProps {
  result: KnowledgeSearchResult
  /** The search text, which is highlighted in the results. */
  query: string
  /** Also receives the source if the response contains it. */
  onOpen: (sourceId: string, source?: KnowledgeSource) => void
}

export function KnowledgeSearchResults({ result, query, onOpen }: KnowledgeSearchResultsProps) {
  const { t } = useTexts('knowledge')
  const sources = result.sources ?? []
  const passages = result.chunks ?? []
  const open = (id: string) =>
    onOpen(
      id,
      sources.find((source) => source.id === id),
    )
  return (
    <div className="grid items-start gap-5 lg:grid-cols-2">
      <Section title={t('search.sources')} count={sources.length}>
        {sources.map((source) => (
          <ListRow
            key={source.id}
            onOpen={() => open(source.id)}
            title={<KnowledgeSearchHighlight text={sourceHeading(source)} query={query} />}
            details={
              <span className="wrap-anywhere line-clamp-2">
                <KnowledgeSearchHighlight text={source.summary || source.canonical_ref || ''} query={query} />
              </span>
            }
            actions={
              <Aside>
                <KnowledgeStatusBadge status={source.status} />
              </Aside>
            }
          />
        ))}
      </Section>
      <Section title={t('search.passages')} count={passages.length}>
        {passages.map(({ chunk, score }) => (
          <ListRow
            key={chunk.id}
            onOpen={() => open(chunk.source_id)}
            title={chunk.summary || t('search.passage')}
            details={
              <span className="wrap-anywhere line-clamp-3">
                <KnowledgeSearchHighlight text={chunk.content ?? ''} query={query} />
              </span>
            }
            actions={
              <Aside>
                <Match percent={wholePercent(score)} />
              </Aside>
            }
          />
        ))}
      </Section>
    </div>
  )
}

function Section({ title, count, children }: { title: string; count: number; children: ReactNode }) {
  return (
    <section className="flex min-w-0 flex-col gap-2">
      <h2 className="font-semibold text-base">
        {title} ({count})
      </h2>
      {count > 0 && <RowList>{children}</RowList>}
    </section>
  )
}

/** Stays on the right of the row, even if two narrow lists are side by side. Clicks pass through to the row. */
function Aside({ children }: { children: ReactNode }) {
  return <span className="pointer-events-none flex items-center gap-2 px-1">{children}</span>
}

function Match({ percent }: { percent: number }) {
  return (
    <>
      <span aria-hidden className="h-1 w-16 overflow-hidden rounded-full bg-muted max-sm:hidden">
        <span className="block h-full bg-info-solid" style={{ width: `${percent}%` }} />
      </span>
      <Badge variant="info">{percent}% match</Badge>
    </>
  )
}

function KnowledgeSearchHighlight({ text, query }: { text: string; query: string }) {
  let start = 0
  return highlightTerms(text, query).map((piece) => {
    const key = start
    start += piece.text.length
    return piece.matches ? (
      <mark key={key} className="rounded-xs bg-brand-muted font-medium text-brand">
        {piece.text}
      </mark>
    ) : (
      piece.text
    )
  })
}
