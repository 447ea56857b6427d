/** One run of an agent, as the server recorded it. */
export interface Trace {
  id: string
  name?: string
  status?: TraceStatus
  /** May be the agent's id or its key. */
  agent_id?: string
  /** Who started the run: a user, or whoever wrote on a channel. */
  user_id?: string
  /** The conversation. With `run_id` it names the run to stop. */
  session_key?: string
  run_id?: string
  /** NAME of the channel instance. */
  channel?: string
  input_preview?: string
  output_preview?: string
  /** Why the run as a whole failed, as the agent said it. */
  error?: string
  start_time: string
  /** Absent while it runs. */
  end_time?: string
  created_at: string
  duration_ms?: number
  total_input_tokens?: number
  total_output_tokens?: number
  span_count?: number
  llm_call_count?: number
  tool_call_count?: number
  /** The trace whose run delegated this one. */
  parent_trace_id?: string
  metadata?: { total_cache_read_tokens?: number } | null
}

/** Others are shown as they are. */
export type TraceStatus = 'running' | 'pending' | 'completed' | 'ok' | 'success' | 'error' | 'failed' | (string & {})

export const SPAN_TYPES = ['tool_call', 'llm_call', 'agent', 'embedding', 'event'] as const
export type SpanType = (typeof SPAN_TYPES)[number]

/** One step of a run. */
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

/** How the effort of a model call was chosen. */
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

/** A failure of a whole run, or of one of its steps. Unique by `level` and `id` together. */
export interface TraceError {
  id: string
  /** `trace` for a whole run, anything else for a step. */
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
