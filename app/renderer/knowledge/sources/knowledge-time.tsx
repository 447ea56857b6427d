import { formatSmartDateTime } from '@/foundation/format/dates'
import { useUiStore } from '@/foundation/session/ui-store'

/** As much of a moment as is needed to place it. */
export function KnowledgeTime({ time }: { time: string }) {
  const zone = useUiStore((state) => state.timezone)
  return (
    <time dateTime={time} className="whitespace-nowrap tabular-nums">
      {formatSmartDateTime(time, zone)}
    </time>
  )
}
