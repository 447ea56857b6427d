import { LocalTime } from '@/foundation/ui/local-time'
import type { ChatMessage } from './chat-message'

/** The time of a message. Renders nothing if it is unknown. */
export function MessageTime({ message }: { message: ChatMessage }) {
  const { timestamp } = message
  if (!timestamp) return null
  return (
    <p className="text-muted-foreground text-xs">
      <LocalTime date={timestamp} form="smart" />
    </p>
  )
}
