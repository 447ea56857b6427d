/** A connection between an agent and a chat platform, as the backend stores it. */
export interface ChannelInstance {
  id: string
  /** The key chosen at creation. The channel's conversations refer to it. */
  name: string
  display_name?: string | null
  /** One of `CHANNEL_TYPES`. A newer server may send others. */
  channel_type: string
  /** Anything but "customer" is shown as internal. */
  purpose: ChannelPurpose
  /** The agent that answers, shown as the channel's manager. Empty for none. */
  agent_id: string
  team_id?: string | null
  enabled: boolean
  /** The workspace's default channel, which can't be deleted. */
  is_default: boolean
  /** Whether all credentials that the type needs are stored. */
  has_credentials: boolean
  /** Stored values by field. Secrets are masked. */
  credentials?: Record<string, unknown>
  config?: Record<string, unknown> | null
}

/** `customer`: for conversations with customers; `internal`: for the team, the agents' work and alerts. */
export type ChannelPurpose = 'customer' | 'internal'

export interface ChannelInstanceFilter {
  search?: string
  purpose?: ChannelPurpose
}

/** A group on the platform with managers, who may instruct the agent. The backend calls them writers. */
export interface ChannelManagerGroup {
  /** Such as "group:telegram:-100123456". */
  group_id: string
  writer_count?: number | null
}

export interface ChannelManager {
  user_id: string
  display_name?: string | null
  /** Without the "@". */
  username?: string | null
}

/** The state of a channel's connection, as the gateway reports it. Every field may be missing. */
export interface ChannelRuntimeStatus {
  enabled?: boolean
  running?: boolean
  /** `healthy`, `degraded`, `starting`, `registered`, `failed` or `stopped`. For other values, `running` decides. */
  state?: string
  /** One line in English, such as "Connected as lotus_bot". */
  summary?: string
  detail?: string
  /** `auth`, `config`, `network` or `unknown` */
  failure_kind?: string
  /** Whether a restart may help. */
  retryable?: boolean
  remediation?: ChannelRemediation
  checked_at?: string
  first_failed_at?: string
  last_healthy_at?: string
  consecutive_failures?: number
  failure_count?: number
  name?: string
  display_name?: string
}

/** What the user should do about a problem. */
interface ChannelRemediation {
  /** `reauth`: sign in again; `open_credentials`: complete the credentials. */
  code?: string
  headline?: string
  hint?: string
  /** What to open for it: `reauth`, `credentials`, `advanced` or `details` (the default). */
  target?: string
}
