import type { UseQueryResult } from '@tanstack/react-query'
import { ArrowRight, Sparkles } from 'lucide-react'
import { Link } from 'react-router'
import { inboxPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { buttonClasses } from '@/foundation/ui/button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/foundation/ui/card'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { LocalTime } from '@/foundation/ui/local-time'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import type { CustomerConversationSummary } from './use-customer'

/** The AI summaries of the customer's conversations, latest first. */
export function SummariesCard({ query }: { query: UseQueryResult<CustomerConversationSummary[]> }) {
  const { t } = useTexts('customers')
  return (
    <Card>
      <CardHeader className="flex-row items-start justify-between gap-2">
        <div className="min-w-0">
          <CardTitle className="flex items-center gap-2">
            <Sparkles aria-hidden className="size-4 shrink-0 text-brand" />
            {t('sections.aiInsights')}
          </CardTitle>
          <CardDescription>Tóm tắt và phân tích từ trợ lý AI</CardDescription>
        </div>
        <RefreshButton variant="ghost" refreshing={query.isFetching} onClick={() => query.refetch()} />
      </CardHeader>
      <CardContent className="flex flex-col gap-3">
        <DataState
          query={query}
          skeleton={<TableSkeleton rows={3} />}
          isEmpty={(summaries) => summaries.length === 0}
          empty={
            <EmptyState
              icon={Sparkles}
              title={t('summaries.emptyTitle')}
              description={t('summaries.emptyDescription')}
              className="rounded-md border border-border border-dashed py-6"
            />
          }
        >
          {(summaries) => (
            <ul className="flex flex-col gap-3">
              {summaries.map((summary) => (
                <Summary key={summary.conversationId} summary={summary} />
              ))}
            </ul>
          )}
        </DataState>
      </CardContent>
    </Card>
  )
}

function Summary({ summary }: { summary: CustomerConversationSummary }) {
  const { t, tOr } = useTexts('customers')
  const { conversationId, customName, displayName, channelDisplayName, summarySource, summaryGeneratedAt } = summary
  return (
    <li className="flex flex-col items-start gap-1.5 rounded-md border border-border p-3 text-sm first:border-brand-border first:bg-brand-muted">
      <div className="flex w-full flex-wrap items-center gap-2">
        <h4 className="wrap-anywhere font-medium">
          {customName?.trim() || displayName || channelDisplayName || 'Hội thoại'}
        </h4>
        {summarySource && <Badge variant="secondary">{tOr(`summaries.source.${summarySource}`, summarySource)}</Badge>}
        <span className="text-muted-foreground text-xs">
          <LocalTime date={summaryGeneratedAt} form="smart" />
        </span>
      </div>
      <p className="wrap-anywhere whitespace-pre-wrap">{summary.summary}</p>
      <Link to={inboxPath(conversationId)} className={`${buttonClasses({ variant: 'link', size: 'sm' })} -ml-2.5`}>
        {t('summaries.openConversation')}
        <ArrowRight />
      </Link>
    </li>
  )
}
