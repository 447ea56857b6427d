/** An AI agent as every screen reads it. Only `id`, `agent_key` and `status` are always there. */
export interface Agent {
  id: string
  /** Its name in addresses and session keys, unique in the workspace. A UUID when nobody chose one. */
  agent_key: string
  display_name?: string
  emoji?: string | null
  status: AgentStatus
  /** The workspace's default agent. */
  is_default?: boolean
  /** The user who created it; empty when none is recorded. */
  owner_id?: string
  agent_type?: AgentType
  /** Read it through `agentPurpose`: older agents keep it in `other_config`. */
  purpose?: AgentPurpose
  tenant_id?: string
  /** The text from which the server writes the agent's instruction files. */
  agent_description?: string | null
  /** What it is good at, in a few words. Other agents read it to decide whom to ask. */
  frontmatter?: string | null
  custom_instructions?: string
  provider?: string
  model?: string
  /** Its working folder on the server, given at creation. */
  workspace?: string
  /** Spending cap in US cents a month; null is unlimited. */
  budget_monthly_cents?: number | null
  memory_config?: MemoryConfig
  subagents_config?: SubagentsConfig | null
  tools_config?: ToolsConfig | null
  workspace_sharing?: WorkspaceSharingConfig
  compaction_config?: CompactionConfig
  context_pruning?: ContextPruningConfig
  sandbox_config?: SandboxConfig | null
  other_config?: OtherConfig
  context_window?: number
  max_tool_iterations?: number
  restrict_to_workspace?: boolean
  created_at?: string
  updated_at?: string
}

/**
 * `summoning`: the server is still writing the new agent's instruction files; `summon_failed`: that failed.
 * Servers may send further values, which are shown as they are.
 */
export type AgentStatus = 'active' | 'inactive' | 'summoning' | 'summon_failed' | (string & {})

/** `open`: each user has instruction files of their own; `predefined`: all users share them, with a part per user. */
export type AgentType = 'open' | 'predefined'

export type AgentPurpose = 'customer_service' | 'internal'

export interface OtherConfig {
  purpose?: AgentPurpose
  /** Slugs of the skills that stand in every prompt, at most 10; absent rather than empty. */
  pinned_skills?: string[]
  /** Set by the server, never written here. */
  prompt_mode?: string
  /** Everything else the server keeps here travels back unchanged. */
  [key: string]: unknown
}

/** Absent fields of all configuration records mean the system's defaults. */
export interface MemoryConfig {
  enabled?: boolean
  max_chunk_len?: number
  chunk_overlap?: number
  max_results?: number
  min_score?: number
  vector_weight?: number
  text_weight?: number
  dreaming?: DreamingConfig
}

/** The background work that turns summaries of conversations into long-term memory. */
interface DreamingConfig {
  enabled?: boolean
  threshold?: number
  debounce_ms?: number
  verbose_log?: boolean
}

export interface SubagentsConfig {
  maxConcurrent?: number
  maxSpawnDepth?: number
  maxChildrenPerAgent?: number
  archiveAfterMinutes?: number
  maxRetries?: number
  model?: string
}

/** Which tools an agent may use. Entries of the lists are names of tools or of whole groups (`group:web`). */
export interface ToolsConfig {
  profile?: string
  /** Unless empty, only these may be used. */
  allow?: string[]
  deny?: string[]
  /** Added to what the profile gives. */
  alsoAllow?: string[]
  byProvider?: Record<string, unknown>
  toolCallPrefix?: string
}

export interface WorkspaceSharingConfig {
  share_memory?: boolean
  share_sessions?: boolean
  shared_dm?: boolean
  shared_group?: boolean
  /** `channel:user`; absent rather than empty. */
  shared_users?: string[]
}

export interface CompactionConfig {
  maxHistoryShare?: number
  keepLastMessages?: number
  memoryFlush?: { enabled?: boolean }
}

export interface ContextPruningConfig {
  mode?: string
  keepLastAssistants?: number
  ttl?: string
  softTrimRatio?: number
  hardClearRatio?: number
  softTrim?: { maxChars?: number; headChars?: number; tailChars?: number }
  hardClear?: { enabled?: boolean }
}

export interface SandboxConfig {
  mode?: string
  workspace_access?: string
  image?: string
  scope?: string
  timeout_sec?: number
  memory_mb?: number
  cpus?: number
  network_enabled?: boolean
}

export interface CreateAgentRequest {
  agent_key: string
  display_name: string
  agent_type: AgentType
  emoji: string | null
  agent_description: string | null
  custom_instructions: string
  tools_config: ToolsConfig
  purpose: AgentPurpose
  other_config: OtherConfig
}

export const AGENT_KEY_UUID_PATTERN = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/i

/** The agent's name for people. `fallback` stands for an agent that has neither a name nor a key of its own. */
export function getAgentDisplayName(agent: Pick<Agent, 'display_name' | 'agent_key'>, fallback: string): string {
  if (agent.display_name) return agent.display_name
  return AGENT_KEY_UUID_PATTERN.test(agent.agent_key) ? fallback : agent.agent_key
}

export function shortAgentKey(key: string): string {
  return AGENT_KEY_UUID_PATTERN.test(key) ? `${key.slice(0, 8)}…` : key
}

export function agentPurpose(agent: Agent): AgentPurpose | undefined {
  return agent.purpose || agent.other_config?.purpose
}
