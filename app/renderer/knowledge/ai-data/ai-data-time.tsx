import { LocalTime } from '@/foundation/ui/local-time'

/** A time that can't be parsed is shown unchanged. */
export function AIDataTime({ time }: { time: string | null | undefined }) {
  return <LocalTime date={time} form="minute" none={time || '-'} />
}
