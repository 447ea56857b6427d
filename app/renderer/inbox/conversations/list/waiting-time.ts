import { serverTime } from '@/foundation/connection/server-clock'
import type { Texts } from '@/foundation/texts/use-texts'
import type { InboxConversation } from '../inbox-conversation'

type Waiting = Pick<InboxConversation, 'mode' | 'lastInboundAt' | 'lastOutboundAt'>

/** Since when the customer waits for the staff; nothing while the agent answers or nobody owes an answer. */
export function waitingSince({ mode, lastInboundAt, lastOutboundAt }: Waiting): string | undefined {
  const isAnswered = Date.parse(lastOutboundAt ?? '') >= Date.parse(lastInboundAt ?? '')
  return mode === 'human' && !isAnswered ? lastInboundAt : undefined
}

/** "7 min". Nothing for a time that is unreadable or still to come. */
export function formatWaitingTime(since: string | undefined, t: Texts<'customer-inbox'>['t'], now = serverTime()) {
  // The server's time is known to a second or two only: who has just written may seem to do so in a moment.
  const minutes = Math.trunc((now - Date.parse(since ?? '')) / 60_000)
  if (!(minutes >= 0)) return ''
  if (minutes < 1) return t('waiting.now')
  if (minutes < 60) return t('waiting.minutes', { count: minutes })
  const hours = Math.floor(minutes / 60)
  return hours < 24 ? t('waiting.hours', { count: hours }) : t('waiting.days', { count: Math.floor(hours / 24) })
}
