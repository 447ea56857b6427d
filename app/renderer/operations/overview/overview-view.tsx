import type { ReactNode } from 'react'
import { useLocalTime } from '@/foundation/hooks/use-local-time'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { LoadFailure } from '@/foundation/ui/data-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { type AttentionRules, buildAttentionItems } from './attention'
import { AttentionCenter } from './attention-center'
import { OnboardingChecklist } from './onboarding-checklist'
import { OverviewHealthPanel } from './overview-health-panel'
import { OverviewStatCards } from './overview-stat-cards'
import { RecentActivityCard } from './recent-activity-card'
import type { OverviewData } from './use-overview-data'

interface OverviewViewProps {
  data: OverviewData
  refreshAll: () => void
  /** Only for admins, like the next two. */
  adminRules?: AttentionRules
  costCard?: ReactNode
  channelPanel?: ReactNode
}

export function OverviewView({ data, refreshAll, adminRules, costCard, channelPanel }: OverviewViewProps) {
  const { t } = useTexts('overview')
  const localTime = useLocalTime()
  const { lastUpdated, refreshing, loading, failure, isAdmin, status, traces } = data
  const hasHealth = isAdmin || !!status?.agents?.length
  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('description')}
        actions={
          <>
            {lastUpdated && (
              <span className="text-muted-foreground text-xs tabular-nums max-sm:hidden">
                {t('lastUpdated', { time: localTime(lastUpdated, 'timeOfDay') })}
              </span>
            )}
            <RefreshButton refreshing={refreshing} onClick={refreshAll} />
          </>
        }
      />
      {failure && !loading && (
        <LoadFailure error={failure} errorTitle={t('partlyFailed')} retrying={refreshing} onRetry={refreshAll} />
      )}
      <OnboardingChecklist data={data} />
      <AttentionCenter items={buildAttentionItems(data, t, adminRules)} />
      <OverviewStatCards data={data} costCard={costCard} />
      <div className={cn('grid items-start gap-4', hasHealth && 'lg:grid-cols-[1.65fr_1fr]')}>
        <RecentActivityCard traces={traces} loading={loading} />
        {hasHealth && <OverviewHealthPanel data={data} channelPanel={channelPanel} />}
      </div>
    </div>
  )
}
