/** A program on the server that agents may run. What its variables hold is never sent here. */
export interface CliCredential {
  id: string
  binary_name: string
  /** Without one the server looks for the program by itself. */
  binary_path?: string
  description: string
  /** What agents may not pass. */
  deny_args: string[]
  deny_verbose: string[]
  timeout_seconds: number
  /** For the agent. */
  tips: string
  /** Else only agents with a grant may use it. */
  is_global: boolean
  enabled: boolean
  /** The names of the stored variables; a list may leave the field out. */
  env_keys?: string[] | null
}

export interface CliCredentialBody extends Omit<CliCredential, 'id' | 'env_keys'> {
  preset?: string
  /** All variables that it has from now on. An empty value keeps the stored one; without the field nothing changes. */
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

/** Lets one agent use a credential. What is null stays as the credential has it. */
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

/** Variables that take the place of a credential's own for one person. */
export interface CliUserCredential {
  id: string
  user_id: string
  has_env: boolean
  env_keys?: string[] | null
}
