import { Bot, Clock, type LucideIcon, Sparkles, UserCheck } from 'lucide-react'
import { useLocalTime } from '@/foundation/hooks/use-local-time'
import { useTickingText } from '@/foundation/hooks/use-ticking-text'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge, type BadgeVariant } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import type { InboxConversation } from '../inbox-conversation'
import { useSummarize } from '../use-conversation-changes'
import { PanelCard } from './panel-card'

/** The AI summary of the conversation, with a button to update it. */
export function SummaryCard({ conversation }: { conversation: InboxConversation }) {
  const { t } = useTexts('customer-inbox')
  const summarize = useSummarize(conversation.id)
  const text = conversation.summary.trim() || conversation.summaryDetails?.summary?.trim()
  return (
    <PanelCard
      icon={Sparkles}
      title={t('summary.heading')}
      action={
        <Button
          type="button"
          variant="ghost"
          size="xs"
          title={t('summary.now')}
          loading={summarize.isPending}
          onClick={() => summarize.mutate()}
        >
          {t(summarize.isPending ? 'summary.processing' : 'summary.refresh')}
        </Button>
      }
    >
      {text ? (
        <Summary conversation={conversation} text={text} />
      ) : (
        <>
          <p className="text-muted-foreground text-sm">{t('summary.none')}</p>
          <Button
            type="button"
            variant="outline"
            size="sm"
            className="w-fit"
            loading={summarize.isPending}
            onClick={() => summarize.mutate()}
          >
            <Sparkles />
            {t('summary.now')}
          </Button>
        </>
      )}
    </PanelCard>
  )
}

function Summary({ conversation, text }: { conversation: InboxConversation; text: string }) {
  const { t, tOr } = useTexts('customer-inbox')
  const localTime = useLocalTime()
  const time = useTickingText(() => localTime(conversation.summaryGeneratedAt, 'smart'))
  const { sentiment, openIssues = [], nextAction, keyFacts = {} } = conversation.summaryDetails ?? {}
  const issues = openIssues.filter((issue) => issue.trim())
  const facts = Object.entries(keyFacts).filter((fact) => fact.every((part) => part.trim()))
  return (
    <div className="flex flex-col gap-2.5 text-sm">
      <div className="flex flex-wrap gap-1.5 empty:hidden">
        <SourceBadge source={conversation.summarySource} />
        {sentiment && (
          <Badge variant={SENTIMENT_BADGE_VARIANTS[sentiment] ?? 'secondary'}>
            {tOr(`summary.sentiment.${sentiment}`, sentiment)}
          </Badge>
        )}
      </div>
      <p className="wrap-anywhere whitespace-pre-wrap">{text}</p>
      {issues.length > 0 && (
        <div className="rounded-md border border-warning-border bg-warning-muted px-2.5 py-2">
          <p className="font-medium text-warning">{t('summary.openIssues')}</p>
          <ul className="list-disc pl-4">
            {[...new Set(issues)].map((issue) => (
              <li key={issue}>{issue}</li>
            ))}
          </ul>
        </div>
      )}
      {nextAction?.trim() && (
        <p className="rounded-md bg-muted px-2.5 py-2">
          <span className="font-medium">{t('summary.nextAction')}</span>: {nextAction.trim()}
        </p>
      )}
      {facts.length > 0 && (
        <div className="flex flex-col gap-1.5">
          <p className="font-medium">{t('summary.keyFacts')}</p>
          <div className="flex flex-wrap gap-1.5">
            {facts.map(([key, value]) => (
              <Badge key={key} variant="outline" title={`${key}: ${value}`}>
                <span className="truncate">
                  {key}: {value}
                </span>
              </Badge>
            ))}
          </div>
        </div>
      )}
      {time && <p className="text-muted-foreground text-xs">{t('summary.generated', { time })}</p>}
    </div>
  )
}

const SENTIMENT_BADGE_VARIANTS: Record<string, BadgeVariant | undefined> = {
  positive: 'success',
  neutral: 'secondary',
  negative: 'destructive',
  mixed: 'warning',
}

const SOURCE_ICONS: Record<string, LucideIcon | undefined> = { auto: Bot, manual: UserCheck, agent: Bot, cron: Clock }

function SourceBadge({ source = '' }: { source?: string }) {
  const { tOr } = useTexts('customer-inbox')
  const Icon = SOURCE_ICONS[source]
  if (!Icon) return null
  return (
    <Badge variant="outline">
      <Icon />
      {tOr(`summary.source.${source}`, source)}
    </Badge>
  )
}
