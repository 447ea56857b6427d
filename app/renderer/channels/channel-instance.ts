/** One connection of one agent to one chat platform, as the backend keeps it. */
export interface ChannelInstance {
  id: string
  /** The key chosen at creation; the channel's conversations are filed under it. */
  name: string
  display_name?: string | null
  /** A value of `CHANNEL_TYPES`; a newer server may send others. */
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
  /** Stored values by field; secret ones come masked. */
  credentials?: Record<string, unknown>
  config?: Record<string, unknown> | null
}

/** `customer`: talks with customers; `internal`: the team, the agents' work, alerts. */
export type ChannelPurpose = 'customer' | 'internal'

export interface ChannelInstanceFilter {
  search?: string
  purpose?: ChannelPurpose
}

/** A group on the platform whose managers may give the agent orders; the backend calls them writers. */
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

/** How a channel's connection is doing, as the gateway reports it. Every field may be missing. */
export interface ChannelRuntimeStatus {
  enabled?: boolean
  running?: boolean
  /** `healthy`, `degraded`, `starting`, `registered`, `failed` or `stopped`; others are judged by `running`. */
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
  /** `reauth`: sign in again; `open_credentials`: complete them. */
  code?: string
  headline?: string
  hint?: string
  /** Where it is done: `reauth`, `credentials`, `advanced` or `details` (the default). */
  target?: string
}
