import type { InboxConversation } from './inbox-conversation'

type Named = Pick<InboxConversation, 'id' | 'displayName' | 'customName' | 'externalChatId'>

/** The staff's nickname, else what the channel calls the customer. */
export function getConversationDisplayName({ id, customName, displayName, externalChatId }: Named): string {
  return customName?.trim() || displayName.trim() || externalChatId?.trim() || id
}

/** The channel's own name where a nickname hides it. */
export function getConversationSecondaryName({ customName, displayName }: Named): string | undefined {
  const [nickname, name] = [customName?.trim(), displayName.trim()]
  return nickname && name && nickname !== name ? name : undefined
}
