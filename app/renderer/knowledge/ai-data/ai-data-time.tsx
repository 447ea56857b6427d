import { LocalTime } from '@/foundation/ui/local-time'

/** What can't be read is shown as it came. */
export function AIDataTime({ time }: { time: string | null | undefined }) {
  return <LocalTime date={time} form="minute" none={time || '-'} />
}
