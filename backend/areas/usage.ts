import type {
  UsageBreakdownRow,
  UsageSummary,
  UsageTimeseriesPoint,
  UsageTotals,
} from '@/operations/usage/use-usage-analytics'
import type { UsageRecord } from '@/operations/usage/use-usage-records'
import { type Area, type Call, defineArea } from '../area'
import { sampleUsage, type UsageRow } from '../samples/usage'

const HOUR = 3_600_000
const VND_PER_USD = 26_300

interface UsageState {
  /** The usage of all runs since the backend started. `trace-recorder.ts` adds it. */
  rows: UsageRow[]
}

/** The usage of the agents: sample data, and all runs since the backend started. */
export const usage: Area<UsageState> = defineArea<UsageState>({
  name: 'usage',
  seed: () => ({ rows: [] }),
  reads: {
    'usage.get': (call) => {
      const { agentId, limit = 20, offset = 0, from, to } = call.params
      const rows = rowsOf(call, Date.parse(from), Date.parse(to)).filter((row) => !agentId || row.agent_id === agentId)
      const sessions = groupBy(
        rows.sort((a, b) => b.time - a.time),
        ({ session }) => session,
      )
      return { records: sessions.slice(offset, offset + limit).map(recordOf), total: sessions.length }
    },
    'usage.summary': () => ({}),
  },
  routes: {
    'GET /v1/usage/timeseries': (call) => {
      const step = call.query.get('group_by') === 'day' ? 24 * HOUR : HOUR
      const buckets = groupBy(rowsOf(call, ...rangeOf(call)), ({ time }) => Math.floor(time / step) * step)
      return { points: buckets.sort(([a], [b]) => a - b).map((bucket) => pointOf(call, bucket)) }
    },
    'GET /v1/usage/breakdown': (call) => {
      const dimension = call.query.get('group_by') as 'provider' | 'model' | 'channel'
      const groups = groupBy(rowsOf(call, ...rangeOf(call)), (row) => row[dimension])
      return {
        rows: groups.map(([key, rows]): UsageBreakdownRow => {
          const ofModel = dimension === 'model' && { model: key, provider: rows[0]?.provider }
          return { key, ...sumOf(rows), ...ofModel }
        }),
      }
    },
    'GET /v1/usage/summary': (call): UsageSummary => {
      const [from, to] = rangeOf(call)
      return {
        current: { ...totalsOf(call, from, to), fx_fetched_at: new Date(Math.floor(to / HOUR) * HOUR).toISOString() },
        previous: totalsOf(call, from - (to - from), from),
      }
    },
  },
})

/** The usage since midnight in Vietnam. */
export function usedToday(call: Call<unknown>): UsageTotals {
  const now = Date.now()
  return totalsOf(call, now - ((now + 7 * HOUR) % (24 * HOUR)), now)
}

function rangeOf({ query }: Call<unknown>): [from: number, to: number] {
  return [Date.parse(query.get('from') ?? ''), Date.parse(query.get('to') ?? '')]
}

function rowsOf({ query, stateOf, workspace }: Call<unknown>, from: number, to: number): UsageRow[] {
  const samples = workspace.slug === 'lotus-coffee' ? sampleUsage(from, to) : []
  const real = stateOf(usage).rows.filter(({ time }) => time >= from && time < to)
  const filters = (['agent_id', 'provider', 'model', 'channel'] as const).filter((name) => query.get(name))
  return [...real, ...samples].filter((row) => filters.every((name) => row[name] === query.get(name)))
}

function groupBy<Name>(rows: UsageRow[], nameOf: (row: UsageRow) => Name): [Name, UsageRow[]][] {
  const groups = new Map<Name, UsageRow[]>()
  for (const row of rows) {
    const group = groups.get(nameOf(row))
    if (group) group.push(row)
    else groups.set(nameOf(row), [row])
  }
  return [...groups]
}

type NumericField = { [Name in keyof UsageRow]: UsageRow[Name] extends number ? Name : never }[keyof UsageRow]

export function sumOf(rows: UsageRow[]) {
  const sum = (name: NumericField) => rows.reduce((total, row) => total + row[name], 0)
  const request_count = sum('request_count')
  const input_tokens = sum('input_tokens')
  const output_tokens = sum('output_tokens')
  const cost_local = sum('cost_vnd')
  return {
    request_count,
    error_count: sum('error_count'),
    llm_call_count: sum('llm_call_count'),
    tool_call_count: sum('tool_call_count'),
    input_tokens,
    output_tokens,
    cache_read_tokens: sum('cache_read_tokens'),
    avg_duration_ms: request_count && sum('duration_ms') / request_count,
    total_cost: cost_local / VND_PER_USD,
    cost_local,
    currency: 'VND',
  }
}

function totalsOf(call: Call<unknown>, from: number, to: number): UsageTotals {
  const rows = rowsOf(call, from, to)
  const { input_tokens, output_tokens, cost_local, currency, avg_duration_ms, ...sums } = sumOf(rows)
  return {
    requests: sums.request_count,
    input_tokens,
    output_tokens,
    cost: sums.total_cost,
    cost_local,
    currency,
    errors: sums.error_count,
    unique_users: new Set(rows.map(({ user }) => user)).size,
    llm_calls: sums.llm_call_count,
    tool_calls: sums.tool_call_count,
    avg_duration_ms,
  }
}

function pointOf({ workspace }: Call<unknown>, [time, rows]: [number, UsageRow[]]): UsageTimeseriesPoint {
  const documents = workspace.slug === 'lotus-coffee' ? (time / (24 * HOUR)) % 400 : 0
  return {
    bucket_time: new Date(time).toISOString(),
    ...sumOf(rows),
    memory_docs: Math.round(documents),
    memory_chunks: Math.round(documents * 6),
    knowledge_entities: Math.round(documents * 2.5),
    knowledge_relations: Math.round(documents * 4),
  }
}

function recordOf([, rows]: [string, UsageRow[]]): UsageRecord {
  const { agent_id: agentId = '', model = '', provider = '', channel } = rows[0] ?? {}
  const { input_tokens, output_tokens } = sumOf(rows)
  return { agentId, model, provider, channel, inputTokens: input_tokens, outputTokens: output_tokens }
}
