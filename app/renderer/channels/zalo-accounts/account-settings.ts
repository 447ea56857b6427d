import type { ChannelInstance } from '../channel-instance'

export interface AccountSettings {
  /** Empty for an account without an agent. */
  agentId: string
  autoReply: boolean
  /** A new proxy. The stored one is never shown. */
  proxy: string
  clearsProxy: boolean
}

export function accountSettingsOf({ agent_id, config }: ChannelInstance): AccountSettings {
  return {
    agentId: agent_id,
    autoReply: config?.ai_auto_reply !== false,
    proxy: '',
    clearsProxy: false,
  }
}

/** The changes to save. An account with an agent becomes a customer channel. */
export function toAccountChanges(settings: AccountSettings, account: ChannelInstance): Partial<ChannelInstance> {
  const { agentId, autoReply, proxy, clearsProxy } = settings
  return {
    agent_id: agentId,
    purpose: agentId ? 'customer' : 'internal',
    ...(agentId && { config: { ...account.config, ai_auto_reply: autoReply } }),
    ...((proxy || clearsProxy) && { credentials: { proxy_url: clearsProxy ? '' : proxy } }),
  }
}
