import type { ReactNode } from 'react'
import { type DateLike, type TimeFormat, toTimestamp } from '../format/dates'
import { type FixedZone, useLocalTime } from '../hooks/use-local-time'
import { useTickingText } from '../hooks/use-ticking-text'

interface LocalTimeProps {
  date: DateLike
  /** One of the formats in `foundation/format/dates.ts`. */
  form?: TimeFormat
  /** A fixed time zone instead of the user's preference. */
  zone?: FixedZone
  /** Shown in place of a missing or invalid date. */
  none?: ReactNode
  /** The format of the tooltip. */
  hint?: TimeFormat
}

/**
 * A date in the user's language and time zone. If the text is short, a tooltip shows the full date. Relative times such
 * as "5m ago" are kept up to date. Within a text use `useLocalTime`.
 */
export function LocalTime({ date, form = 'full', zone, none, hint }: LocalTimeProps) {
  const localTime = useLocalTime(zone)
  const text = useTickingText(() => localTime(date, form), RELATIVE_FORMS.has(form))
  const time = toTimestamp(date)
  if (time === undefined) return none
  const title = localTime(date, hint ?? (form === 'full' ? form : 'exact'))
  return (
    <time
      dateTime={new Date(time).toISOString()}
      title={title === text ? undefined : title}
      className="whitespace-nowrap tabular-nums"
    >
      {text}
    </time>
  )
}

const RELATIVE_FORMS = new Set<TimeFormat>(['smart', 'relative', 'recent', 'words', 'weeks'])
