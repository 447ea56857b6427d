import { ArrowRight, Plus, Webhook } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { SettingsRow, SettingsSection } from '@/foundation/ui/settings-row'
import { Spinner } from '@/foundation/ui/spinner'
import { HookValueBadge } from '@/resources/hooks/hook-value-badge'
import { useHooks } from '@/resources/hooks/use-hooks'
import { countByEvent } from './event-counts'

const SHOWN_EVENTS = 5

interface AgentHooksCardProps {
  agentId: string
  onViewAll: () => void
  onAdd: () => void
}

/** The number of an agent's hooks for each event. */
export function AgentHooksCard({ agentId, onViewAll, onAdd }: AgentHooksCardProps) {
  const { t } = useTexts('agents')
  const query = useHooks({ agentId, scope: 'agent' })
  const count = query.data?.length

  return (
    <SettingsSection
      title={
        <span className="flex items-center gap-2">
          <Webhook aria-hidden className="size-4 text-muted-foreground" />
          {t('hooks.title')}
          {!!count && <Badge variant="secondary">{count}</Badge>}
        </span>
      }
    >
      <DataState
        query={query}
        skeleton={
          <p aria-hidden className="flex items-center gap-2 py-3 text-muted-foreground text-sm">
            <Spinner />
            {t('hooks.loading')}
          </p>
        }
        isEmpty={(hooks) => hooks.length === 0}
        empty={
          <SettingsRow label={t('hooks.emptyTitle')} hint={t('hooks.emptyCardDescription')}>
            <Button type="button" variant="outline" size="sm" onClick={onAdd}>
              <Plus />
              {t('hooks.add')}
            </Button>
          </SettingsRow>
        }
      >
        {(hooks) => (
          <>
            {countByEvent(hooks)
              .slice(0, SHOWN_EVENTS)
              .map(([event, number]) => (
                <p key={event} className="flex min-h-11 items-center justify-between gap-4 text-sm">
                  <HookValueBadge value={event} />
                  <span className="text-muted-foreground tabular-nums">{t('hooks.count', { count: number })}</span>
                </p>
              ))}
            <Button type="button" variant="link" className="self-start px-0" onClick={onViewAll}>
              {t('hooks.viewAll', { count: hooks.length })}
              <ArrowRight />
            </Button>
          </>
        )}
      </DataState>
    </SettingsSection>
  )
}
