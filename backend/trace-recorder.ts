import { randomUUID } from 'node:crypto'
import type { AgentEventPayload } from '@/chat/run/agent-event'
import type { Trace, TraceDetail, TraceSpan } from '@/operations/traces/trace'
import type { Call } from './area'
import { agents } from './areas/agents'
import { billing } from './areas/billing'
import { traces } from './areas/traces'
import { usage } from './areas/usage'
import { sumsOf } from './samples/traces'
import type { UsageRow } from './samples/usage'

interface AgentEvent {
  type: string
  runId: string
  agentId: string
  sessionKey: string
  channel: string
  payload: AgentEventPayload
}

type RecordedCall = Pick<Call<unknown>, 'stateOf' | 'send'> & Partial<Pick<Call<unknown>, 'user' | 'params'>>

/** Wraps `send`: sends all events on, and records the trace and the usage of each agent run from them. */
export function recordingSend(call: RecordedCall): Call<unknown>['send'] {
  return (event, payload) => {
    const change = event === 'agent' ? record(call, payload as AgentEvent) : undefined
    call.send(event, payload)
    if (change) call.send(change.event, change.payload)
  }
}

/** Ends a trace that is still running, such as the one in the sample data. Returns false if there is none. */
export function endRunningTrace(call: RecordedCall, runId: string): boolean {
  const detail = runningTrace(call, runId)
  if (!detail) return false
  endTrace(detail, 'error', 'The run was stopped')
  call.send('trace.status', { traceId: detail.trace.id, status: 'error' })
  return true
}

function record(call: RecordedCall, { type, payload, ...run }: AgentEvent) {
  if (type === 'run.started') call.stateOf(traces).traces.unshift(startTrace(call, run))
  const detail = runningTrace(call, run.runId)
  if (!detail) return
  const { trace, spans } = detail as Required<TraceDetail> & { spans: TraceSpan[] }
  const current = spans.at(-1)
  const status = { event: 'trace.status', payload: { traceId: trace.id } }
  switch (type) {
    case 'run.started':
      return status
    case 'chunk':
    case 'block.reply':
      trace.output_preview = ((trace.output_preview ?? '') + (payload.content ?? '')).slice(0, 500)
      if (current) current.output_preview = trace.output_preview
      return
    case 'tool.call':
      finishSpan(current)
      addStep(detail, { span_type: 'tool_call', name: payload.name, tool_name: payload.name })
      Object.assign(spans.at(-1) ?? {}, { input_preview: JSON.stringify(payload.arguments) })
      break
    case 'tool.result': {
      const output = String(payload.result ?? payload.content ?? '')
      finishSpan(current, payload.is_error ? { error: output } : { output_preview: output })
      addStep(detail, MODEL_CALL)
      break
    }
    case 'run.completed':
    case 'run.failed':
    case 'run.cancelled':
      endTrace(
        detail,
        type === 'run.completed' ? 'completed' : 'error',
        type === 'run.cancelled' ? 'The run was stopped' : payload.error,
      )
      call.stateOf(usage).rows.push(usageOf(trace, call))
      return status
    default:
      return
  }
  return { event: 'trace.updated', payload: { trace_ids: [trace.id] } }
}

function startTrace(call: RecordedCall, { runId, agentId, sessionKey, channel }: Omit<AgentEvent, 'type' | 'payload'>) {
  const now = new Date().toISOString()
  const trace: Trace = {
    id: randomUUID(),
    status: 'running',
    agent_id: call.stateOf(agents).agents.find((one) => one.agent_key === agentId)?.id ?? agentId,
    user_id: call.user?.id,
    session_key: sessionKey,
    run_id: runId,
    channel,
    input_preview: call.params?.message,
    start_time: now,
    created_at: now,
  }
  const detail: TraceDetail = { trace, spans: [] }
  addStep(detail, { span_type: 'agent', name: 'Agent turn' })
  addStep(detail, MODEL_CALL)
  return detail
}

const MODEL_CALL: Partial<TraceSpan> = {
  span_type: 'llm_call',
  name: 'Model call',
  provider: 'lotus-ai',
  model: 'atlas-large',
  input_tokens: 6240,
}

function addStep({ trace, spans }: TraceDetail, step: Partial<TraceSpan>) {
  const now = new Date().toISOString()
  const parent_span_id = spans?.[0]?.id
  spans?.push({ id: randomUUID(), parent_span_id, status: 'running', start_time: now, created_at: now, ...step })
  Object.assign(trace, sumsOf(spans ?? []))
}

function finishSpan(span: TraceSpan | undefined, result: Partial<TraceSpan> = {}) {
  if (span?.status !== 'running') return
  const written = span.span_type === 'llm_call' && { output_tokens: Math.ceil((span.output_preview ?? '').length / 4) }
  Object.assign(span, {
    status: result.error ? 'error' : 'completed',
    ...endFields(span.start_time),
    ...written,
    ...result,
  })
}

function endTrace({ trace, spans }: TraceDetail, status: string, error?: string) {
  const last = spans?.at(-1)
  for (const span of spans ?? []) finishSpan(span, span === last && error ? { error } : {})
  Object.assign(trace, { status, error, ...endFields(trace.start_time), ...sumsOf(spans ?? []) })
}

function usageOf(trace: Trace, { stateOf }: RecordedCall): UsageRow {
  const session = trace.session_key ?? ''
  const { total_input_tokens: input_tokens = 0, total_output_tokens: output_tokens = 0 } = trace
  const { combos, selected_combo_id } = stateOf(billing).catalog
  const { input_micro_vnd_per_million = 0, output_micro_vnd_per_million = 0 } =
    combos.find(({ id }) => id === selected_combo_id) ?? {}
  return {
    time: Date.parse(trace.start_time),
    session,
    user: trace.user_id ?? session,
    agent_id: trace.agent_id ?? '',
    provider: MODEL_CALL.provider ?? '',
    model: MODEL_CALL.model ?? '',
    channel: trace.channel ?? '',
    request_count: 1,
    error_count: trace.error ? 1 : 0,
    llm_call_count: trace.llm_call_count ?? 0,
    tool_call_count: trace.tool_call_count ?? 0,
    input_tokens,
    output_tokens,
    cache_read_tokens: 0,
    duration_ms: trace.duration_ms ?? 0,
    cost_vnd: (input_tokens * input_micro_vnd_per_million + output_tokens * output_micro_vnd_per_million) / 1e12,
  }
}

function endFields(start = '') {
  const now = new Date()
  return { end_time: now.toISOString(), duration_ms: now.getTime() - Date.parse(start) }
}

function runningTrace(call: RecordedCall, runId: string): TraceDetail | undefined {
  return call.stateOf(traces).traces.find(({ trace }) => trace.run_id === runId && trace.status === 'running')
}
