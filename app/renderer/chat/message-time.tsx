import { LocalTime } from '@/foundation/ui/local-time'
import type { ChatMessage } from './chat-message'

/** When it was said; nothing where that is unknown. */
export function MessageTime({ message }: { message: ChatMessage }) {
  const { timestamp } = message
  if (!timestamp) return null
  return (
    <p className="text-muted-foreground text-xs">
      <LocalTime date={timestamp} form="smart" />
    </p>
  )
}
