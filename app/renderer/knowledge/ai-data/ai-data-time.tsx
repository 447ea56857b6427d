import { useUiStore } from '@/foundation/session/ui-store'
import { formatAIDataTime } from './ai-data-display'

/** A moment in the user's own time zone. */
export function AIDataTime({ time }: { time: string | null | undefined }) {
  const zone = useUiStore((state) => state.timezone)
  return formatAIDataTime(time, zone)
}
