import { isPlainObject } from '@/foundation/data/is-equal'

/** A customer's conversation with the workspace on one of its chat channels. */
export interface InboxConversation {
  id: string
  /** The name of the customer or group on the channel; the conversation's id if there is none. */
  displayName: string
  /** A nickname given by the staff. */
  customName?: string
  channelInstanceId: string
  channelDisplayName: string
  channelType: string
  /** `group` for a group chat. */
  peerKind: string
  /** The chat's id on the platform. */
  externalChatId?: string
  metadata?: Record<string, unknown>
  /** The agent that answers in the mode `ai`. */
  agentName: string
  /** Whether the agent or the staff answers. */
  mode: HandlingMode
  lastMessagePreview: string
  lastSeenAt: string
  /** The time of the customer's last message. */
  lastInboundAt?: string
  lastOutboundAt?: string
  /** Only `eligible` conversations can be answered. The others are `disabled`, `stale`, `invalid` or `unknown`. */
  status: string
  /** For example why the agent handed the conversation over to the staff. */
  statusReason?: string
  channelRuntime?: ChannelRuntime
  unread?: boolean
  lastReadAt?: string
  assigneeUserId?: string
  assigneeName?: string
  contactHint: ContactHint | null
  summary: string
  summaryDetails: SummaryDetails | null
  summaryGeneratedAt?: string
  /** How the summary was created: `auto`, `manual`, `agent` or `cron`. */
  summarySource?: string
  summaryRounds?: number
  customer: LinkedCustomer | null
}

export type HandlingMode = 'ai' | 'human'

/** Whether the channel can deliver a reply now. */
export interface ChannelRuntime {
  available?: boolean
  /** `registered`, `starting`, `degraded`, `failed`, `stopped`, `disabled`, `unavailable` or another value. */
  state?: string
  /** `auth`, `config` or another value. */
  failureKind?: string
  /** `reauth` means that signing in again solves the problem. */
  remediationCode?: string
  retryable?: boolean
}

/** The customer's profile on the channel. */
interface ContactHint {
  displayName?: string
  username?: string
  gender?: string
  avatarUrl?: string
}

interface SummaryDetails {
  summary?: string
  /** `positive`, `neutral`, `negative`, `mixed` or another value. */
  sentiment?: string
  openIssues: string[]
  nextAction?: string
  keyFacts: Record<string, string>
}

export interface LinkedCustomer {
  id: string
  displayName: string
  email?: string
  phone?: string
  gender?: string
  status?: string
}

type WireRecord = Record<string, unknown>

/** Accepts fields in snake case and in camel case: servers send either, and some send both in one record. */
export function normalizeInboxConversation(row: WireRecord): InboxConversation {
  const read = <Value = string>(snakeName: string) =>
    (row[snakeName] ?? row[camelCase(snakeName)] ?? undefined) as Value | undefined
  const id = read('id') ?? ''
  return {
    id,
    displayName: read('display_name') ?? id,
    customName: textOf(read('custom_name'))?.trim() || undefined,
    channelInstanceId: read('channel_instance_id') ?? '',
    channelDisplayName: read('channel_display_name') ?? '',
    channelType: read('channel_type') ?? '',
    peerKind: read('peer_kind') ?? '',
    externalChatId: read('external_chat_id'),
    metadata: read('metadata'),
    agentName: read('agent_name') ?? '',
    mode: read<HandlingMode>('handling_mode') ?? 'ai',
    lastMessagePreview: read('last_message_preview') ?? '',
    lastSeenAt: read('last_seen_at') ?? '',
    lastInboundAt: read('last_inbound_at'),
    lastOutboundAt: read('last_outbound_at'),
    status: read('status') ?? 'unknown',
    statusReason: read('status_reason'),
    channelRuntime: read('channelRuntime'),
    unread: read('unread'),
    lastReadAt: read('lastReadAt'),
    assigneeUserId: read('assigneeUserId'),
    assigneeName: read('assigneeName'),
    contactHint: contactHintOf(read('contact_hint')),
    summary: read('summary') ?? '',
    summaryDetails: summaryDetailsOf(read('summaryDetails')),
    summaryGeneratedAt: read('summary_generated_at'),
    summarySource: read('summary_source'),
    summaryRounds: read('summary_rounds'),
    customer: linkedCustomerOf(read('customer')),
  }
}

function camelCase(name: string): string {
  return name.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase())
}

function contactHintOf(hint: WireRecord | undefined): ContactHint | null {
  if (!hint) return null
  return {
    displayName: textOf(hint.displayName ?? hint.display_name),
    username: textOf(hint.username),
    gender: textOf(hint.gender),
    avatarUrl: textOf(hint.avatar_url ?? hint.avatarUrl),
  }
}

/** Checks the type of every field, because the details are written by the model. */
function summaryDetailsOf(details: unknown): SummaryDetails | null {
  if (!isPlainObject(details)) return null
  const { summary, sentiment, open_issues, next_action, key_facts } = details
  const facts = isPlainObject(key_facts) ? Object.entries(key_facts) : []
  return {
    summary: textOf(summary),
    sentiment: textOf(sentiment),
    openIssues: Array.isArray(open_issues) ? open_issues.filter((issue) => typeof issue === 'string') : [],
    nextAction: textOf(next_action),
    keyFacts: Object.fromEntries(facts.filter((fact): fact is [string, string] => typeof fact[1] === 'string')),
  }
}

function linkedCustomerOf(customer: WireRecord | undefined): LinkedCustomer | null {
  if (!customer) return null
  const id = textOf(customer.id) ?? ''
  return {
    id,
    displayName: textOf(customer.display_name) ?? id,
    email: textOf(customer.email),
    phone: textOf(customer.phone),
    gender: textOf(customer.gender),
    status: textOf(customer.status),
  }
}

function textOf(value: unknown): string | undefined {
  return typeof value === 'string' ? value : undefined
}
