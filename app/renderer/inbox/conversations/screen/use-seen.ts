import { useState } from 'react'
import type { InboxConversation } from '../inbox-conversation'

type Dated = Pick<InboxConversation, 'lastInboundAt'> | null | undefined

/**
 * Nobody tells the server what has been read. On this screen a conversation counts as read once it was open, until its
 * customer writes again. `records` is what is known of the open one.
 */
export function useSeen(openId: string | undefined, records: Dated[]) {
  /** By conversation: when the customer wrote the latest message that was on screen. */
  const [seen, setSeen] = useState<Record<string, number>>({})
  const newest = Math.max(...records.map(timeOf))
  if (openId && newest > (seen[openId] ?? -1)) setSeen({ ...seen, [openId]: newest })

  return {
    isUnread: (conversation: InboxConversation) =>
      conversation.unread === true &&
      conversation.id !== openId &&
      timeOf(conversation) > (seen[conversation.id] ?? -1),
    forget: (id: string) => setSeen(({ [id]: _, ...others }) => others),
  }
}

function timeOf(record: Dated): number {
  return Date.parse(record?.lastInboundAt ?? '') || 0
}
