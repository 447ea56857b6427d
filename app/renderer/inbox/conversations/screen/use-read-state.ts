import { useState } from 'react'
import type { InboxConversation } from '../inbox-conversation'

type Dated = Pick<InboxConversation, 'lastInboundAt'> | null | undefined

/**
 * Read state is kept on this screen only: the server isn't told. A conversation is read once it was open, and unread
 * again when the customer writes. `records` are the known records of the open conversation.
 */
export function useReadState(openId: string | undefined, records: Dated[]) {
  /** The time of the customer's latest message that was shown, by conversation id. */
  const [readUntil, setReadUntil] = useState<Record<string, number>>({})
  const newest = Math.max(...records.map(timeOf))
  if (openId && newest > (readUntil[openId] ?? -1)) setReadUntil({ ...readUntil, [openId]: newest })

  return {
    isUnread: (conversation: InboxConversation) =>
      conversation.unread === true &&
      conversation.id !== openId &&
      timeOf(conversation) > (readUntil[conversation.id] ?? -1),
    forget: (id: string) => setReadUntil(({ [id]: _, ...others }) => others),
  }
}

function timeOf(record: Dated): number {
  return Date.parse(record?.lastInboundAt ?? '') || 0
}
