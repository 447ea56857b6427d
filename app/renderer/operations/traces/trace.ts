/** A run of an agent, as recorded by the server. */
export interface Trace {
  id: string
  name?: string
  status?: TraceStatus
  /** Either the agent's id or its key. */
  agent_id?: string
  /** The user who started the run, or the sender of the message on a channel. */
  user_id?: string
  /** The session key. Stopping a run requires this and `run_id`. */
  session_key?: string
  run_id?: string
  /** The name of the channel instance, not its id. */
  channel?: string
  input_preview?: string
  output_preview?: string
  /** The error of the run as a whole. */
  error?: string
  start_time: string
  /** Undefined while the run is active. */
  end_time?: string
  created_at: string
  duration_ms?: number
  total_input_tokens?: number
  total_output_tokens?: number
  span_count?: number
  llm_call_count?: number
  tool_call_count?: number
  /** The trace of the run that delegated this one. */
  parent_trace_id?: string
  metadata?: { total_cache_read_tokens?: number } | null
}

/** Unknown values are displayed unchanged. */
export type TraceStatus = 'running' | 'pending' | 'completed' | 'ok' | 'success' | 'error' | 'failed' | (string & {})

export const SPAN_TYPES = ['tool_call', 'llm_call', 'agent', 'embedding', 'event'] as const
export type SpanType = (typeof SPAN_TYPES)[number]

/** A step of a run. */
export interface TraceSpan {
  id: string
  /** The enclosing step. */
  parent_span_id?: string
  span_type?: SpanType
  name?: string
  tool_name?: string
  provider?: string
  model?: string
  status?: TraceStatus
  error?: string
  input_preview?: string
  output_preview?: string
  start_time?: string
  end_time?: string
  created_at?: string
  duration_ms?: number
  input_tokens?: number
  output_tokens?: number
  metadata?: SpanMetadata | null
}

export interface SpanMetadata {
  cache_read_tokens?: number
  cache_creation_tokens?: number
  thinking_tokens?: number
  reasoning?: SpanReasoning | null
}

/** How the reasoning effort of a model call was chosen. */
export interface SpanReasoning {
  requested_effort?: string
  source?: 'provider_default' | 'reasoning' | 'thinking_level' | 'unset'
  effective_effort?: string
  fallback?: string
  used_provider_default?: boolean
  reason?: string
  supported_levels?: string[] | null
}

export interface TraceDetail {
  trace: Trace
  spans?: TraceSpan[] | null
}

/** A failed run or step. Unique by `level` and `id`. */
export interface TraceError {
  id: string
  /** "trace" for a run, any other value for a step. */
  level?: string
  trace_id: string
  span_id?: string
  span_type?: SpanType
  tool_name?: string
  name?: string
  provider?: string
  model?: string
  error?: string
  output_preview?: string
  input_preview?: string
  agent_id?: string
  user_id?: string
  channel?: string
  created_at: string
  duration_ms?: number
}
