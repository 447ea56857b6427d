import { Minus, TrendingDown, TrendingUp } from 'lucide-react'
import { formatUsd } from '@/foundation/format/money'
import { formatCount } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { FiveStatCards, StatCard } from '@/foundation/ui/stat-card'
import { formatCurrencyAmount, trendPercent } from './usage-figures'
import { EMPTY_USAGE_TOTALS, type UsageSummary, type UsageTotals } from './use-usage-analytics'

interface KpiCardsProps {
  summary: UsageSummary | undefined
  loading: boolean
}

/** The totals of the selected period, compared with the previous one. */
export function KpiCards({ summary, loading }: KpiCardsProps) {
  const { t } = useTexts('usage')
  const current = summary?.current ?? EMPTY_USAGE_TOTALS
  const previous = summary?.previous ?? EMPTY_USAGE_TOTALS
  const tokens = (totals: UsageTotals) => totals.input_tokens + totals.output_tokens
  const isUnpriced = current.cost === 0 && previous.cost === 0
  const cards: { label: string; value: string | number; measure: (totals: UsageTotals) => number; hint?: string }[] = [
    {
      label: t('analytics.requests'),
      value: current.requests,
      measure: ({ requests }) => requests,
    },
    { label: t('analytics.tokens'), value: formatCount(tokens(current)), measure: tokens },
    {
      label: t('analytics.cost'),
      value: formatCurrencyAmount(
        current.cost_local ?? current.cost,
        current.cost_local === undefined ? 'USD' : current.currency,
      ),
      measure: ({ cost }) => cost,
      hint: isUnpriced ? t('analytics.configurePricing') : `~ ${formatUsd(current.cost)}`,
    },
    { label: t('analytics.errors'), value: current.errors, measure: ({ errors }) => errors },
    {
      label: t('analytics.uniqueUsers'),
      value: current.unique_users,
      measure: ({ unique_users }) => unique_users,
    },
  ]
  return (
    <FiveStatCards>
      {cards.map(({ label, value, measure, hint }) => (
        <StatCard
          key={label}
          label={label}
          value={summary ? value : '—'}
          hint={summary && hint}
          loading={loading}
          sub={!loading && summary && <Trend percent={trendPercent(measure(current), measure(previous))} />}
        />
      ))}
    </FiveStatCards>
  )
}

function Trend({ percent }: { percent: number | undefined }) {
  const { t } = useTexts('usage')
  if (percent === undefined) return `${t('analytics.vsPrevious')}: N/A`
  const value = Math.abs(percent).toFixed(1)
  const [Icon, tone, text] =
    percent > 0
      ? [TrendingUp, 'text-success', t('analytics.trendUp', { value })]
      : percent < 0
        ? [TrendingDown, 'text-danger', t('analytics.trendDown', { value })]
        : [Minus, '', '0%']
  return (
    <>
      <span className={`inline-flex items-center gap-1 align-bottom ${tone}`}>
        <Icon aria-hidden className="size-3.5" />
        {text}
      </span>{' '}
      <span className="inline-block align-bottom">{t('analytics.vsPrevious')}</span>
    </>
  )
}
