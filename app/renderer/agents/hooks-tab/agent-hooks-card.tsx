import { ArrowRight, Plus, Webhook } from 'lucide-react'
import { useId } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { Disclosure } from '@/foundation/ui/disclosure'
import { Spinner } from '@/foundation/ui/spinner'
import { HookValueBadge } from '@/resources/hooks/hook-value-badge'
import { useHooks } from '@/resources/hooks/use-hooks'
import { SummaryBox } from '../sections/summary-box'
import { countByEvent } from './event-counts'

const SHOWN_EVENTS = 5

interface AgentHooksCardProps {
  agentId: string
  onViewAll: () => void
  onAdd: () => void
}

/** How many hooks an agent has on which events. */
export function AgentHooksCard({ agentId, onViewAll, onAdd }: AgentHooksCardProps) {
  const { t } = useTexts('agents')
  const query = useHooks({ agentId, scope: 'agent' })
  const id = useId()
  const title = (
    <h4 id={id} className="flex items-center gap-2 font-semibold text-base">
      <Webhook aria-hidden className="size-4 text-muted-foreground" />
      {t('hooks.title')}
      {query.data && query.data.length > 0 && <Badge variant="secondary">{query.data.length}</Badge>}
    </h4>
  )

  return (
    <section aria-labelledby={id} className="flex flex-col gap-2.5">
      {!query.data?.length && title}
      <DataState
        query={query}
        skeleton={
          <SummaryBox>
            <p aria-hidden className="flex items-center gap-2 text-muted-foreground text-sm">
              <Spinner />
              {t('hooks.loading')}
            </p>
          </SummaryBox>
        }
        isEmpty={(hooks) => hooks.length === 0}
        empty={
          <SummaryBox>
            <div className="min-w-0 flex-1 basis-64 text-sm">
              <p className="font-medium">{t('hooks.emptyTitle')}</p>
              <p className="text-muted-foreground">{t('hooks.emptyCardDescription')}</p>
            </div>
            <Button type="button" variant="outline" size="sm" onClick={onAdd}>
              <Plus />
              {t('hooks.add')}
            </Button>
          </SummaryBox>
        }
      >
        {(hooks) => (
          <Disclosure label={title}>
            <div className="flex flex-col gap-2 rounded-lg border border-border bg-surface p-4 text-sm">
              {countByEvent(hooks)
                .slice(0, SHOWN_EVENTS)
                .map(([event, count]) => (
                  <p key={event} className="flex items-center justify-between gap-4">
                    <HookValueBadge value={event} />
                    <span className="text-muted-foreground tabular-nums">{t('hooks.count', { count })}</span>
                  </p>
                ))}
              <Button type="button" variant="link" size="sm" className="-mb-1 self-start px-0" onClick={onViewAll}>
                {t('hooks.viewAll', { count: hooks.length })}
                <ArrowRight />
              </Button>
            </div>
          </Disclosure>
        )}
      </DataState>
    </section>
  )
}
