import type { ReactNode } from 'react'
import { type DateLike, type TimeForm, toTime } from '../format/dates'
import { type FixedZone, useLocalTime } from '../hooks/use-local-time'
import { useTimedText } from '../hooks/use-timed-text'

interface LocalTimeProps {
  date: DateLike
  /** The forms stand in `foundation/format/dates.ts`. */
  form?: TimeForm
  /** For a moment that isn't told in the zone which the reader has chosen. */
  zone?: FixedZone
  /** Stands for what is no date. */
  none?: ReactNode
  /** The form of the title. */
  hint?: TimeForm
}

/**
 * A moment in the reader's language and time zone, with the whole of it as its title where the text tells less. A
 * text such as "5m ago" stays true while it is shown.
 */
export function LocalTime({ date, form = 'full', zone, none, hint }: LocalTimeProps) {
  const localTime = useLocalTime(zone)
  const text = useTimedText(() => localTime(date, form), MOVING.has(form))
  const time = toTime(date)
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

const MOVING = new Set<TimeForm>(['smart', 'relative', 'recent', 'words', 'weeks'])
