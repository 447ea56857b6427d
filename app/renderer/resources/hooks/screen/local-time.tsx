import { zoneOf } from '@/foundation/format/time-zones'
import { useUiStore } from '@/foundation/session/ui-store'

/** A moment in full, in the format of the user's system. What can't be read as a date is shown as it came. */
export function LocalTime({ date }: { date: string }) {
  const zone = useUiStore((state) => state.timezone)
  const time = new Date(date)
  if (Number.isNaN(time.getTime())) return date
  return <time dateTime={date}>{time.toLocaleString(undefined, { timeZone: zoneOf(zone) })}</time>
}
