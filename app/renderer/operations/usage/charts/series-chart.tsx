import { useId, useState } from 'react'
import {
  Area,
  Brush,
  CartesianGrid,
  ComposedChart,
  getNiceTickValues,
  Line,
  ResponsiveContainer,
  Tooltip,
  XAxis,
  YAxis,
} from 'recharts'
import { formatNumber } from '@/foundation/format/numbers'
import { useLocalTime } from '@/foundation/hooks/use-local-time'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { useAnnounced } from '@/foundation/ui/use-announced'
import type { UsageTimeseriesPoint } from '../use-usage-analytics'
import { Bars } from './bars'
import { ERROR_COLOUR } from './chart-palette'
import { StaggeredRender } from './staggered-render'

interface Series {
  name: string
  read: (point: UsageTimeseriesPoint) => number
  colour: string
  /** Areas are stacked in the given order. A "dotted line" has dots in the colour for errors. */
  shape: 'area' | 'bar' | 'line' | 'dotted line' | 'dashed line'
  /** Uses the axis on the right. */
  isRight?: boolean
  /** Formats the value in the tooltip. Default: the format of the axis. */
  format?: (value: number, point: UsageTimeseriesPoint) => string
}

interface SeriesChartProps {
  title: string
  points: UsageTimeseriesPoint[]
  granularity: string
  series: Series[]
  formatLeft?: (value: number) => string
  formatRight?: (value: number) => string
  /** Shown before the date in the tooltip. */
  dateLabel?: string
  /** Lets the user select a range below the chart. */
  hasBrush?: boolean
}

const plain = (value: number) => formatNumber(value, translator.language)

/** A chart of values over time. */
export function SeriesChart(props: SeriesChartProps) {
  const { title, points, granularity, series, formatLeft = plain, formatRight = plain, dateLabel, hasBrush } = props
  const { t } = useTexts('usage')
  const dotId = useId()
  const { range, setRange, restarts } = useRange(points)
  const shown = range ? points.slice(range.startIndex, range.endIndex + 1) : points
  const right = series.filter(({ isRight }) => isRight)
  const left = series.filter(({ isRight }) => !isRight)
  const localTime = useLocalTime()
  const dateForm = granularity === 'hour' ? 'chartHour' : 'chartDay'
  const nameOf = (time: string) => localTime(time, dateForm) || time
  const dateOf = (point: UsageTimeseriesPoint) => nameOf(point.bucket_time)
  const textOf = ({ format, isRight, read }: Series, point: UsageTimeseriesPoint) =>
    format?.(read(point), point) ?? (isRight ? formatRight : formatLeft)(read(point))
  const [first, last] = [shown[0], shown.at(-1)]
  const rangeText = first && last && t('analytics.rangeShown', { from: dateOf(first), to: dateOf(last) })
  useAnnounced(hasBrush ? rangeText : undefined)
  return (
    <div className="flex h-75 flex-col">
      <ResponsiveContainer width="100%" height="100%" className="min-h-0 flex-1">
        <ComposedChart
          key={restarts}
          // The arrow keys would announce nothing here. Screen readers use the table below.
          accessibilityLayer={false}
          role={hasBrush ? 'group' : 'img'}
          aria-label={title}
          data={points}
          margin={{ top: 8, right: 4, bottom: 0, left: 0 }}
        >
          {/* Without this function, the grid would measure all date labels again. */}
          <CartesianGrid
            yAxisId="left"
            vertical={false}
            verticalCoordinatesGenerator={() => []}
            stroke="var(--border)"
          />
          <XAxis
            dataKey="bucket_time"
            tickFormatter={nameOf}
            scale={series.some(({ shape }) => shape === 'bar') ? 'band' : 'auto'}
            tickLine={false}
            stroke="var(--muted-foreground)"
            minTickGap={24}
            // Any other setting measures the label of every point.
            interval="equidistantPreserveStart"
          />
          <YAxis yAxisId="left" {...axisOf(left, shown, formatLeft)} />
          {right.length > 0 && <YAxis yAxisId="right" orientation="right" {...axisOf(right, shown, formatRight)} />}
          <Tooltip
            isAnimationActive={false}
            cursor={{ fill: 'var(--muted)', stroke: 'var(--border-strong)' }}
            content={({ active, payload }) => {
              const point = payload?.[0]?.payload as UsageTimeseriesPoint | undefined
              if (!active || !point) return null
              return (
                <div className="rounded-md border border-border bg-raised px-3 py-2 text-xs shadow-lg">
                  <p className="mb-1 font-medium">
                    {dateLabel && `${dateLabel}: `}
                    {dateOf(point)}
                  </p>
                  {series.map((one) => (
                    <p key={one.name} className="flex items-center gap-2 tabular-nums">
                      <span
                        aria-hidden
                        className="size-2 rounded-full forced-color-adjust-none"
                        style={{ background: one.colour }}
                      />
                      <span className="flex-1">{one.name}</span>
                      {textOf(one, point)}
                    </p>
                  ))}
                </div>
              )
            }}
          />
          {/* SVG markers, because hundreds of dots as separate elements would be slow to render. */}
          <defs>
            <marker id={dotId} refX={3} refY={3} markerWidth={6} markerHeight={6} markerUnits="userSpaceOnUse">
              <circle cx={3} cy={3} r={2.5} fill={ERROR_COLOUR} />
            </marker>
          </defs>
          {series.map((one) =>
            renderSeries(one, shown.length, points.length > MAX_DOTS ? undefined : `url(#${dotId})`),
          )}
          {hasBrush && (
            <Brush
              {...range}
              onChange={({ startIndex, endIndex }) => setRange(startIndex, endIndex)}
              dataKey={dateOf}
              ariaLabel={rangeText}
              height={22}
              travellerWidth={8}
              stroke="var(--input)"
              fill="var(--background)"
            />
          )}
        </ComposedChart>
      </ResponsiveContainer>
      {/* With the built-in legend, the whole chart would render twice. */}
      <ul aria-hidden className="mt-2 flex flex-wrap justify-center gap-x-4 gap-y-1 text-muted-foreground">
        {series.map(({ name, colour }) => (
          <li key={name} className="flex items-center gap-1.5">
            <span className="size-2 rounded-full forced-color-adjust-none" style={{ background: colour }} />
            {name}
          </li>
        ))}
      </ul>
      <StaggeredRender>
        {/* For screen readers. */}
        <div className="sr-only">
          <table>
            <caption>{title}</caption>
            <tbody>
              {points.map((point) => (
                <tr key={point.bucket_time}>
                  <th scope="row">{dateOf(point)}</th>
                  {series.map((one) => (
                    <td key={one.name}>
                      {one.name}: {textOf(one, point)}
                    </td>
                  ))}
                </tr>
              ))}
            </tbody>
          </table>
        </div>
      </StaggeredRender>
    </div>
  )
}

interface Range {
  startIndex: number
  endIndex: number
}

/**
 * The range that the user has selected, if any. It is kept when the same period is refetched, limited to the available
 * points, and reset for another period.
 */
function useRange(points: UsageTimeseriesPoint[]) {
  const [state, setState] = useState<{ points: typeof points; range?: Range; restarts: number }>({
    points,
    restarts: 0,
  })
  if (state.points !== points) {
    const { range } = state
    const keepsRange =
      range && points[0]?.bucket_time === state.points[0]?.bucket_time && range.startIndex < points.length
    setState({
      points,
      range: keepsRange ? { ...range, endIndex: Math.min(range.endIndex, points.length - 1) } : undefined,
      // Remounts the chart. Otherwise it would lose the selected range when its points change.
      restarts: state.restarts + (range ? 1 : 0),
    })
  }
  function setRange(startIndex = 0, endIndex = points.length - 1) {
    const isWhole = startIndex === 0 && endIndex === points.length - 1
    setState({ ...state, range: isWhole ? undefined : { startIndex, endIndex } })
  }
  return { range: state.range, restarts: state.restarts, setRange }
}

/**
 * Ticks from 0 to the highest value, and the width of their labels. If the chart measured the labels itself, it would
 * render twice.
 */
function axisOf(series: Series[], points: UsageTimeseriesPoint[], format: (value: number) => string) {
  const areas = series.filter(({ shape }) => shape === 'area')
  const highest = points.map((point) =>
    Math.max(
      areas.reduce((sum, { read }) => sum + read(point), 0),
      ...series.map(({ read }) => read(point)),
    ),
  )
  const ticks = getNiceTickValues([0, Math.max(0, ...highest)], 5, false)
  return {
    ticks,
    domain: [0, ticks.at(-1) ?? 0],
    tickFormatter: format,
    width: 12 + 8 * Math.max(...ticks.map((tick) => format(tick).length)),
    stroke: 'var(--muted-foreground)',
    tickLine: false,
    axisLine: false,
  }
}

/** More dots would overlap. */
const MAX_DOTS = 60

function renderSeries({ name, read, colour, shape, isRight }: Series, count: number, dot: string | undefined) {
  const common = { name, dataKey: read, yAxisId: isRight ? 'right' : 'left', isAnimationActive: false }
  if (shape === 'area')
    return (
      <Area key={name} {...common} type="monotone" stackId="areas" stroke={colour} fill={colour} fillOpacity={0.3} />
    )
  if (shape === 'bar')
    // For a single point, a line renders a dot instead of its shape.
    return (
      <Line key={name} {...common} stroke={colour} shape={<Bars />} dot={count === 1 && <Bars />} activeDot={false} />
    )
  return (
    <Line
      key={name}
      {...common}
      type="linear"
      stroke={colour}
      strokeWidth={2}
      strokeDasharray={shape === 'dashed line' ? '5 4' : undefined}
      dot={false}
      {...(shape === 'dotted line' && { markerStart: dot, markerMid: dot, markerEnd: dot })}
    />
  )
}
