import { serverTime } from '@/foundation/connection/server-clock'
import type { Texts } from '@/foundation/texts/use-texts'
import type { InboxConversation } from '../inbox-conversation'

type Waiting = Pick<InboxConversation, 'mode' | 'lastInboundAt' | 'lastOutboundAt'>

/** Since when the customer has been waiting for the staff. Undefined if the agent answers or the staff has replied. */
export function waitingSince({ mode, lastInboundAt, lastOutboundAt }: Waiting): string | undefined {
  const isAnswered = Date.parse(lastOutboundAt ?? '') >= Date.parse(lastInboundAt ?? '')
  return mode === 'human' && !isAnswered ? lastInboundAt : undefined
}

/** Formats the waiting time, such as "7 min". Empty for an invalid time and for one in the future. */
export function formatWaitingTime(since: string | undefined, t: Texts<'customer-inbox'>['t'], now = serverTime()) {
  // `trunc` accepts a time slightly in the future, since the server's time is only known to a second or two.
  const minutes = Math.trunc((now - Date.parse(since ?? '')) / 60_000)
  if (!(minutes >= 0)) return ''
  if (minutes < 1) return t('waiting.now')
  if (minutes < 60) return t('waiting.minutes', { count: minutes })
  const hours = Math.floor(minutes / 60)
  return hours < 24 ? t('waiting.hours', { count: hours }) : t('waiting.days', { count: Math.floor(hours / 24) })
}
