import { zoneOf } from '../format/time-zones'
import { useUiStore } from '../session/ui-store'

/** A moment in full, in the format of the user's system. What can't be read as a date is shown as it came. */
export function LocalTime({ date }: { date: string }) {
  const zone = useUiStore((state) => state.timezone)
  const time = new Date(date)
  if (Number.isNaN(time.getTime())) return date
  return <time dateTime={date}>{time.toLocaleString(undefined, { timeZone: zoneOf(zone) })}</time>
}
