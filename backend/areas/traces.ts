import { gzipSync } from 'node:zlib'
import type { TraceDetail, TraceError } from '@/operations/traces/trace'
import { type Area, type Call, defineArea, notFound, pageOf } from '../area'
import { sampleTraces } from '../samples/traces'

interface TracesState {
  /** Newest first. */
  traces: TraceDetail[]
}

/** The steps of all agent runs. `trace-recorder.ts` adds the runs since the backend started. */
export const traces: Area<TracesState> = defineArea<TracesState>({
  name: 'traces',
  seed: ({ slug }) => ({ traces: slug === 'lotus-coffee' ? sampleTraces() : [] }),
  routes: {
    'GET /v1/traces': (call) => {
      const found = call.state.traces
        .map(({ trace }) => trace)
        .filter((trace) => matches(call, trace, ['agent_id', 'user_id', 'status', 'channel']))
      return { traces: pageOf(found, call.query, 50), total: found.length }
    },
    'GET /v1/traces/errors': (call) => {
      const tool = call.query.get('tool_name') ?? ''
      const found = call.state.traces
        .flatMap(errorsOf)
        .filter((error) => matches(call, error, ['agent_id', 'user_id', 'channel', 'span_type']))
        .filter(({ tool_name = '' }) => tool_name.includes(tool))
      return { errors: pageOf(found, call.query, 50), total: found.length }
    },
    'GET /v1/traces/:id': (call) => find(call),
    'GET /v1/traces/:id/export': (call) =>
      new Response(gzipSync(JSON.stringify(find(call), null, 2)), { headers: { 'content-type': 'application/gzip' } }),
  },
})

function find(call: Call<TracesState>): TraceDetail {
  const found = call.state.traces.find(({ trace }) => trace.id === call.path.id)
  if (!found) throw notFound('Trace')
  return found
}

function matches<Row extends object>({ query }: Call<TracesState>, row: Row, names: (keyof Row & string)[]): boolean {
  return names.every((name) => !query.get(name) || query.get(name) === row[name])
}

function errorsOf({ trace, spans }: TraceDetail): TraceError[] {
  const { agent_id, user_id, channel } = trace
  const common = { trace_id: trace.id, agent_id, user_id, channel }
  const steps = (spans ?? [])
    .filter(({ error }) => error)
    .map(({ status, start_time, end_time, created_at, parent_span_id, ...span }) => ({
      ...span,
      ...common,
      level: 'span',
      span_id: span.id,
      created_at: end_time ?? created_at ?? trace.created_at,
    }))
  if (!trace.error) return steps
  const { id, name, error, input_preview, duration_ms, end_time, created_at } = trace
  return [
    { ...common, id, level: 'trace', name, error, input_preview, duration_ms, created_at: end_time ?? created_at },
    ...steps,
  ]
}
