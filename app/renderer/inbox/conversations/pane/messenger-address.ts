import type { InboxConversation } from '../inbox-conversation'

const MESSENGER_INBOX = 'https://business.facebook.com/latest/inbox/messenger'

/** Where the conversation stands in the platform's own inbox. */
export function messengerAddress({ metadata, externalChatId }: InboxConversation): string {
  const stored = metadata?.fb_inbox_url
  // What a customer's platform sends must not become a script.
  if (typeof stored === 'string' && /^https?:\/\//i.test(stored)) return stored
  return `${MESSENGER_INBOX}?${new URLSearchParams({ selected_item_id: externalChatId ?? '' })}`
}
