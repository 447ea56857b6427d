import { formatSmartDateTime } from '@/foundation/format/dates'
import { useTimedText } from '@/foundation/hooks/use-timed-text'
import { useUiStore } from '@/foundation/session/ui-store'
import type { ChatMessage } from './chat-message'

/** When it was said; nothing where that is unknown. */
export function MessageTime({ message }: { message: ChatMessage }) {
  const zone = useUiStore(({ timezone }) => timezone)
  const { timestamp } = message
  // At midnight a mere time becomes one with a day.
  const time = useTimedText(() => (Number.isFinite(timestamp) && timestamp ? formatSmartDateTime(timestamp, zone) : ''))
  if (!time) return null
  return <p className="text-muted-foreground text-xs tabular-nums">{time}</p>
}
