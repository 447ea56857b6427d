import { Cell, Label, Pie, PieChart, ResponsiveContainer, Tooltip } from 'recharts'
import { formatNumber } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { slicesOf } from '../usage-figures'
import { type UsageScope, useUsageFilterContext } from '../usage-filters'
import type { UsageBreakdownRow } from '../use-usage-analytics'
import { ChartCard } from './chart-card'
import { CHART_PALETTE } from './chart-palette'

interface DistributionDonutProps {
  title: string
  rows: UsageBreakdownRow[]
  loading: boolean
  metric?: 'request_count' | 'llm_call_count'
  /** Shown in the middle, below the total. */
  centerLabel: string
  /** The filter that a click on a slice sets. */
  scope: keyof UsageScope
}

export function DistributionDonut(props: DistributionDonutProps) {
  const { title, rows, loading, metric = 'request_count', centerLabel, scope } = props
  const { t, language } = useTexts('usage')
  const { filters, toggleFilter } = useUsageFilterContext()
  const slices = slicesOf(rows, metric, t('analytics.distribution.other'))
  const total = slices.reduce((sum, { value }) => sum + value, 0)
  const share = (value: number) =>
    `${formatNumber(value, language)} (${total ? ((value / total) * 100).toFixed(1) : 0}%)`
  const active = filters[scope]
  const colourOf = (index: number) => CHART_PALETTE[index % CHART_PALETTE.length]
  return (
    <ChartCard title={title} loading={loading} isEmpty={total === 0} height={240}>
      <ResponsiveContainer width="100%" height={200}>
        <PieChart accessibilityLayer={false} role="img" aria-label={`${title}: ${formatNumber(total, language)}`}>
          <Pie
            data={slices}
            dataKey="value"
            rootTabIndex={-1}
            nameKey="name"
            innerRadius="70%"
            outerRadius="100%"
            paddingAngle={slices.length > 1 ? 2 : 0}
            isAnimationActive={false}
            stroke="var(--surface)"
          >
            {slices.map(({ name, isRest }, index) => (
              <Cell
                key={name}
                fill={colourOf(index)}
                stroke={name === active ? 'var(--foreground)' : 'var(--surface)'}
                strokeWidth={name === active ? 2 : 1}
                opacity={active && name !== active ? 0.5 : 1}
                cursor={isRest ? undefined : 'pointer'}
                onClick={() => name && !isRest && toggleFilter(scope, name)}
              />
            ))}
            <Label
              position="center"
              content={() => (
                <text x="50%" y="50%" textAnchor="middle" fill="var(--foreground)">
                  <tspan x="50%" dy="-0.1em" className="font-semibold text-lg">
                    {formatNumber(total, language)}
                  </tspan>
                  <tspan x="50%" dy="1.4em" fill="var(--muted-foreground)" className="text-xs">
                    {centerLabel}
                  </tspan>
                </text>
              )}
            />
          </Pie>
          <Tooltip
            isAnimationActive={false}
            content={({ active: isShown, payload }) => {
              const slice = payload?.[0]
              if (!isShown || !slice) return null
              return (
                <p className="rounded-md border border-border bg-raised px-3 py-2 text-xs tabular-nums shadow-lg">
                  {slice.name}: {share(Number(slice.value))}
                </p>
              )
            }}
          />
        </PieChart>
      </ResponsiveContainer>
      {/* The legend does the same as a click on a slice, for keyboard users. */}
      <ul className="mt-4 flex flex-wrap justify-center gap-x-3 gap-y-1">
        {slices.map(({ name, value, isRest }, index) => (
          <li key={name}>
            <button
              type="button"
              disabled={isRest}
              aria-pressed={isRest ? undefined : name === active}
              aria-label={`${name}: ${share(value)}`}
              onClick={() => toggleFilter(scope, name)}
              className="flex items-center gap-1.5 rounded-sm enabled:hover:underline pointer-coarse:min-h-8"
            >
              <span
                aria-hidden
                className="size-2 rounded-full forced-color-adjust-none"
                style={{ background: colourOf(index) }}
              />
              {name}
            </button>
          </li>
        ))}
      </ul>
    </ChartCard>
  )
}
