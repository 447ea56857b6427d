import { serverTime } from '@/foundation/connection/server-clock'
import { saveFile } from '@/foundation/files/save-file'
import { useLocalTime } from '@/foundation/hooks/use-local-time'
import { useTexts } from '@/foundation/texts/use-texts'
import { LoadFailure } from '@/foundation/ui/data-state'
import { ErrorBoundary } from '@/foundation/ui/error-boundary'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { DistributionDonut } from './charts/distribution-donut'
import { DurationChart, KnowledgeGrowthChart, RequestVolumeChart, TokenUsageChart } from './charts/usage-charts'
import { KpiCards } from './kpi-cards'
import { RecentRecords } from './recent-records'
import { TopModelsTable } from './top-models-table'
import { usageCsv } from './usage-figures'
import { UsageFilterBar } from './usage-filter-bar'
import { UsageFilterProvider, useUsageFilterContext } from './usage-filters'
import { useUsageAnalytics } from './use-usage-analytics'
import { useUsageRecords } from './use-usage-records'

export function UsagePage() {
  return (
    <UsageFilterProvider>
      <ErrorBoundary>
        <UsageAnalyticsView />
      </ErrorBoundary>
    </UsageFilterProvider>
  )
}

function UsageAnalyticsView() {
  const { t } = useTexts('usage')
  const { filters } = useUsageFilterContext()
  const analytics = useUsageAnalytics(filters)
  const records = useUsageRecords(filters)
  const { timeseries, providerBreakdown, modelBreakdown, channelBreakdown, summary, loading, error, retry } = analytics
  const series = { ...timeseries, loading }
  const localTime = useLocalTime()
  const rateTime = summary?.current.fx_fetched_at

  function exportUsageCsv() {
    const day = new Date(serverTime()).toISOString().slice(0, 10)
    saveFile(`usage-${filters.period}-${day}.csv`, new Blob([usageCsv(timeseries.points)], { type: 'text/csv' }))
  }

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('analytics.title')}
        description={`${t('description')}${rateTime ? ` · FX updated: ${localTime(rateTime)}` : ''}`}
        actions={<RefreshButton refreshing={records.query.isFetching} onClick={() => records.query.refetch()} />}
      />
      <UsageFilterBar
        providers={providerBreakdown}
        channels={channelBreakdown}
        onExport={timeseries.points.length > 0 ? exportUsageCsv : undefined}
        isExportLoading={analytics.isPreviousSeries}
      />
      {error && <LoadFailure error={error} errorTitle={() => t('errorLoad')} onRetry={retry} />}
      <ErrorBoundary>
        <KpiCards summary={summary} loading={loading} />
      </ErrorBoundary>
      <div className="grid gap-4 xl:grid-cols-2">
        <TokenUsageChart {...series} />
        <RequestVolumeChart {...series} />
      </div>
      <div className="grid gap-4 lg:grid-cols-3">
        <DistributionDonut
          title={t('analytics.distribution.providers')}
          rows={providerBreakdown}
          loading={loading}
          metric="llm_call_count"
          centerLabel={t('analytics.distribution.aiCalls')}
          scope="provider"
        />
        <DistributionDonut
          title={t('analytics.distribution.models')}
          rows={modelBreakdown}
          loading={loading}
          metric="llm_call_count"
          centerLabel={t('analytics.distribution.aiCalls')}
          scope="model"
        />
        <DistributionDonut
          title={t('analytics.distribution.channels')}
          rows={channelBreakdown}
          loading={loading}
          centerLabel={t('analytics.distribution.requests')}
          scope="channel"
        />
      </div>
      <div className="grid gap-4 xl:grid-cols-2">
        <DurationChart {...series} />
        <KnowledgeGrowthChart {...series} />
      </div>
      <ErrorBoundary>
        <TopModelsTable rows={modelBreakdown} loading={loading} />
      </ErrorBoundary>
      <RecentRecords records={records} />
    </div>
  )
}
