/** An AI agent. Only `id`, `agent_key` and `status` are always set. */
export interface Agent {
  id: string
  /** The agent's name in URLs and session keys, unique in the workspace. A UUID if the user has chosen none. */
  agent_key: string
  display_name?: string
  emoji?: string | null
  status: AgentStatus
  /** The workspace's default agent. */
  is_default?: boolean
  /** The id of the user who created the agent; empty if unknown. */
  owner_id?: string
  agent_type?: AgentType
  /** Use `agentPurpose` to read it: older agents store it in `other_config`. */
  purpose?: AgentPurpose
  tenant_id?: string
  /** The text from which the server writes the agent's instruction files. */
  agent_description?: string | null
  /** The agent's skills in a few words. Other agents read it to decide which agent to ask. */
  frontmatter?: string | null
  custom_instructions?: string
  provider?: string
  model?: string
  /** The agent's working folder on the server, set when the agent is created. */
  workspace?: string
  /** The monthly spending limit in US cents; null means no limit. */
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
 * `summoning`: the server is still writing the new agent's instruction files. `summon_failed`: that failed. Servers may
 * send further values, which are shown unchanged.
 */
export type AgentStatus = 'active' | 'inactive' | 'summoning' | 'summon_failed' | (string & {})

/** `open`: each user has instruction files of their own; `predefined`: all users share them, with a part per user. */
export type AgentType = 'open' | 'predefined'

export type AgentPurpose = 'customer_service' | 'internal'

export interface OtherConfig {
  purpose?: AgentPurpose
  /** Slugs of the skills that are part of every prompt, at most 10. Omitted instead of empty. */
  pinned_skills?: string[]
  /** Only set by the server. */
  prompt_mode?: string
  /** The server stores further fields here. They have to be sent back unchanged. */
  [key: string]: unknown
}

/** In all configurations, omitted fields have the system's default values. */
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

/** The tools that an agent may use. The lists contain names of tools and of groups, such as `group:web`. */
export interface ToolsConfig {
  profile?: string
  /** If it isn't empty, only these tools may be used. */
  allow?: string[]
  deny?: string[]
  /** Added to the tools of the profile. */
  alsoAllow?: string[]
  byProvider?: Record<string, unknown>
  toolCallPrefix?: string
}

export interface WorkspaceSharingConfig {
  share_memory?: boolean
  share_sessions?: boolean
  shared_dm?: boolean
  shared_group?: boolean
  /** In the form `channel:user`. Omitted instead of empty. */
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

/** The name to show. `fallback` is for agents that have neither a name nor a chosen key. */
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
