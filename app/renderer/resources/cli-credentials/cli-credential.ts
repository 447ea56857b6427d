/** A program on the server that agents may run. The values of its variables are never sent to the browser. */
export interface CliCredential {
  id: string
  binary_name: string
  /** If missing, the server searches for the program itself. */
  binary_path?: string
  description: string
  /** The arguments that agents may not pass. */
  deny_args: string[]
  deny_verbose: string[]
  timeout_seconds: number
  /** Hints for the agent. */
  tips: string
  /** Whether all agents may use it. Otherwise they need a grant. */
  is_global: boolean
  enabled: boolean
  /** The names of the stored variables. Lists may omit them. */
  env_keys?: string[] | null
}

export interface CliCredentialBody extends Omit<CliCredential, 'id' | 'env_keys'> {
  preset?: string
  /** The complete set of variables. An empty value keeps the stored one. Without this field nothing changes. */
  env?: Record<string, string>
}

export interface CliCredentialPreset {
  binary_name: string
  description: string
  deny_args?: string[] | null
  deny_verbose?: string[] | null
  timeout: number
  tips?: string
  env_vars?: CliPresetEnvVar[] | null
}

interface CliPresetEnvVar {
  name: string
  desc?: string
  optional?: boolean
}

export interface CheckBinaryResult {
  found: boolean
  path?: string
  error?: string
}

/** Allows one agent to use a credential. Null fields inherit the credential's values. */
export interface CliAgentGrant {
  id: string
  agent_id: string
  deny_args: string[] | null
  deny_verbose: string[] | null
  timeout_seconds: number | null
  tips: string | null
  enabled: boolean
}

export type CliAgentGrantBody = Omit<CliAgentGrant, 'id'>

/** Variables that one user has instead of the credential's own. */
export interface CliUserCredential {
  id: string
  user_id: string
  has_env: boolean
  env_keys?: string[] | null
}
