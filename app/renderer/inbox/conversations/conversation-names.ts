import type { InboxConversation } from './inbox-conversation'

type Named = Pick<InboxConversation, 'id' | 'displayName' | 'customName' | 'externalChatId'>

/** The nickname, the customer's name on the channel, or else an id. */
export function getConversationDisplayName({ id, customName, displayName, externalChatId }: Named): string {
  return customName?.trim() || displayName.trim() || externalChatId?.trim() || id
}

/** The customer's name on the channel, if a nickname is shown instead of it. */
export function getConversationSecondaryName({ customName, displayName }: Named): string | undefined {
  const [nickname, name] = [customName?.trim(), displayName.trim()]
  return nickname && name && nickname !== name ? name : undefined
}
