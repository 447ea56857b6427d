import type { InboxConversation } from '../inbox-conversation'

const MESSENGER_INBOX = 'https://business.facebook.com/latest/inbox/messenger'

/** The URL of the conversation in the platform's own inbox. */
export function messengerUrl({ metadata, externalChatId }: InboxConversation): string {
  const stored = metadata?.fb_inbox_url
  // Accepts only http(s): a `javascript:` URL from the platform would run as a script.
  if (typeof stored === 'string' && /^https?:\/\//i.test(stored)) return stored
  return `${MESSENGER_INBOX}?${new URLSearchParams({ selected_item_id: externalChatId ?? '' })}`
}
