import { formatDuration } from '@/foundation/format/durations'
import { formatCount, formatNumber } from '@/foundation/format/numbers'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { errorRate } from '../usage-figures'
import type { UsageTimeseriesPoint } from '../use-usage-analytics'
import { ChartCard } from './chart-card'
import { CHART_PALETTE, ERROR_COLOUR } from './chart-palette'
import { SeriesChart } from './series-chart'

interface UsageChartsProps {
  points: UsageTimeseriesPoint[]
  loading: boolean
  granularity: string
}

const [GREEN = '', BLUE = '', ORANGE = '', , VIOLET = ''] = CHART_PALETTE

export function TokenUsageChart({ points, loading, granularity }: UsageChartsProps) {
  const { t } = useTexts('usage')
  const title = t('analytics.tokenUsage')
  const hasCache = points.some((point) => point.cache_read_tokens > 0)
  return (
    <ChartCard title={title} loading={loading} isEmpty={points.length === 0}>
      <SeriesChart
        title={title}
        points={points}
        granularity={granularity}
        dateLabel={t('analytics.tooltip.date')}
        formatLeft={formatCount}
        hasBrush
        series={[
          { name: t('analytics.inputTokens'), read: (point) => point.input_tokens, colour: GREEN, shape: 'area' },
          { name: t('analytics.outputTokens'), read: (point) => point.output_tokens, colour: BLUE, shape: 'area' },
          ...(hasCache
            ? [
                {
                  name: t('analytics.cacheReadTokens'),
                  read: (point: UsageTimeseriesPoint) => point.cache_read_tokens,
                  colour: ORANGE,
                  shape: 'dashed line' as const,
                },
              ]
            : []),
        ]}
      />
    </ChartCard>
  )
}

export function RequestVolumeChart({ points, loading, granularity }: UsageChartsProps) {
  const { t } = useTexts('usage')
  const title = t('analytics.requestVolume')
  return (
    <ChartCard title={title} loading={loading} isEmpty={points.length === 0}>
      <SeriesChart
        title={title}
        points={points}
        granularity={granularity}
        dateLabel={t('analytics.tooltip.date')}
        series={[
          { name: t('analytics.requests'), read: (point) => point.request_count, colour: GREEN, shape: 'bar' },
          {
            name: t('analytics.errors'),
            read: (point) => point.error_count,
            colour: ERROR_COLOUR,
            shape: 'dotted line',
            isRight: true,
            format: (errors, point) => `${formatNumber(errors, translator.language)} (${errorRate(point)}% rate)`,
          },
        ]}
      />
    </ChartCard>
  )
}

export function DurationChart({ points, loading, granularity }: UsageChartsProps) {
  const { t } = useTexts('usage')
  const title = t('analytics.durationPerformance')
  return (
    <ChartCard title={title} loading={loading} isEmpty={points.length === 0}>
      <SeriesChart
        title={title}
        points={points}
        granularity={granularity}
        formatLeft={formatDuration}
        formatRight={(value) => `${value}%`}
        series={[
          { name: t('analytics.avgDuration'), read: (point) => point.avg_duration_ms, colour: BLUE, shape: 'bar' },
          {
            name: t('analytics.errorRate'),
            read: errorRate,
            colour: ERROR_COLOUR,
            shape: 'dotted line',
            isRight: true,
          },
        ]}
      />
    </ChartCard>
  )
}

/** Hidden if the agents have no memory and no knowledge. */
export function KnowledgeGrowthChart({ points, loading, granularity }: UsageChartsProps) {
  const { t } = useTexts('usage')
  const title = t('analytics.knowledgeGrowth')
  const figures = ['memory_docs', 'memory_chunks', 'knowledge_entities', 'knowledge_relations'] as const
  const names = ['memoryDocs', 'memoryChunks', 'knowledgeEntities', 'knowledgeRelations'] as const
  const colours = [GREEN, BLUE, ORANGE, VIOLET]
  if (!loading && !points.some((point) => figures.some((figure) => point[figure] > 0))) return null
  return (
    <ChartCard title={title} loading={loading} isEmpty={false}>
      <SeriesChart
        title={title}
        points={points}
        granularity={granularity}
        series={figures.map((figure, index) => ({
          name: t(`analytics.${names[index] ?? 'memoryDocs'}`),
          read: (point) => point[figure],
          colour: colours[index] ?? GREEN,
          shape: 'line',
        }))}
      />
    </ChartCard>
  )
}
