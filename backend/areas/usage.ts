import type {
  UsageBreakdownRow,
  UsageSummary,
  UsageTimeseriesPoint,
  UsageTotals,
} from '@/operations/usage/use-usage-analytics'
import type { UsageRecord } from '@/operations/usage/use-usage-records'
import { type Call, defineArea } from '../area'
import { agents } from './agents'

const HOUR = 3_600_000
const VND_PER_USD = 26_300

/** What the agents took. Every hour has figures of its own, which are the same whenever one asks. */
export const usage = defineArea({
  name: 'usage',
  seed: () => ({}),
  reads: {
    'usage.get': (call) => {
      const { agentId, limit = 20, offset = 0, from, to } = call.params
      const hours = Math.max(0, Math.ceil((Date.parse(to) - Date.parse(from)) / HOUR))
      const records = recordsOf(call, Math.min(hours * 6, 90)).filter((one) => !agentId || one.agentId === agentId)
      return { records: records.slice(offset, offset + limit), total: records.length }
    },
    'usage.summary': () => ({}),
  },
  routes: {
    'GET /v1/usage/timeseries': (call) => ({ points: pointsOf(call) }),
    'GET /v1/usage/breakdown': (call) => ({ rows: rowsOf(call) }),
    'GET /v1/usage/summary': (call): UsageSummary => {
      const [from = 0, to = 0] = ['from', 'to'].map((name) => Date.parse(call.query.get(name) ?? ''))
      const current = totalsOf(pointsOf(call))
      return {
        current: { ...current, fx_fetched_at: new Date(Math.floor(to / HOUR) * HOUR).toISOString() },
        previous: totalsOf(pointsOf(call, from - (to - from), from)),
      }
    },
  },
})

const SHARES = {
  provider: [
    ['lotus-ai', 0.62],
    ['northwind', 0.27],
    ['local', 0.11],
  ],
  model: [
    ...[
      ['atlas-large', 0.34],
      ['atlas-small', 0.21],
      ['summit-3', 0.14],
      ['summit-3-mini', 0.1],
      ['river-8b', 0.07],
    ],
    ...[
      ['atlas-vision', 0.05],
      ['quill', 0.04],
      ['quill-mini', 0.03],
      ['echo-embed', 0.01],
      ['echo-rank', 0.01],
    ],
  ],
  channel: [
    ['zalo', 0.44],
    ['facebook', 0.3],
    ['webchat', 0.18],
    ['telegram', 0.08],
  ],
} as Record<'provider' | 'model' | 'channel', [name: string, share: number][]>

/** The part of everything that the filters leave. */
function shareOf({ query, of }: Call<unknown>): number {
  const shares = Object.entries(SHARES).map(([name, all]) => {
    const wanted = query.get(name)
    return wanted ? (all.find(([one]) => one === wanted)?.[1] ?? 0) : 1
  })
  const count = of(agents).agents.length
  return shares.reduce((product, share) => product * share, query.get('agent_id') && count ? 1 / count : 1)
}

/** Since midnight in Vietnam. */
export function usedToday(call: Call<unknown>): UsageTotals {
  const now = Date.now()
  return totalsOf(pointsOf(call, now - ((now + 7 * HOUR) % (24 * HOUR)), now))
}

function pointsOf(call: Call<unknown>, ...range: number[]): UsageTimeseriesPoint[] {
  const { query, workspace } = call
  if (workspace.slug !== 'lotus-coffee') return []
  const [from = Date.parse(query.get('from') ?? ''), to = Date.parse(query.get('to') ?? '')] = range
  const step = query.get('group_by') === 'day' || query.get('period') === '30d' ? 24 * HOUR : HOUR
  const share = shareOf(call)
  const points: UsageTimeseriesPoint[] = []
  for (let time = Math.ceil(from / step) * step; time < to; time += step) points.push(pointAt(time, step / HOUR, share))
  return points
}

function pointAt(time: number, hours: number, share: number): UsageTimeseriesPoint {
  const hour = new Date(time).getUTCHours()
  // Busy from the Vietnamese morning to the evening.
  const busy = hours > 1 ? 9 : 2 + 12 * Math.max(0, Math.sin(((hour + 1) / 15) * Math.PI))
  const noise = 0.75 + (((time / HOUR) * 7919) % 50) / 100
  const requests = Math.round(busy * noise * hours * share * 4)
  const day = time / (24 * HOUR)
  return {
    bucket_time: new Date(time).toISOString(),
    input_tokens: requests * 2_140,
    output_tokens: requests * 385,
    cache_read_tokens: requests * 910,
    request_count: requests,
    error_count: Math.floor(requests / 37),
    llm_call_count: requests * 2,
    tool_call_count: Math.round(requests * 1.4),
    total_cost: requests * 0.0041,
    avg_duration_ms: Math.round(2_100 * noise),
    memory_docs: Math.round(day % 400),
    memory_chunks: Math.round((day % 400) * 6),
    knowledge_entities: Math.round((day % 400) * 2.5),
    knowledge_relations: Math.round((day % 400) * 4),
  }
}

function totalsOf(points: UsageTimeseriesPoint[]): UsageTotals {
  const sum = (field: keyof UsageTimeseriesPoint) => points.reduce((total, point) => total + Number(point[field]), 0)
  const cost = sum('total_cost')
  return {
    requests: sum('request_count'),
    input_tokens: sum('input_tokens'),
    output_tokens: sum('output_tokens'),
    cost,
    cost_local: cost * VND_PER_USD,
    currency: 'VND',
    errors: sum('error_count'),
    unique_users: Math.ceil(sum('request_count') / 6),
    llm_calls: sum('llm_call_count'),
    tool_calls: sum('tool_call_count'),
    avg_duration_ms: points.length ? sum('avg_duration_ms') / points.length : 0,
  }
}

function rowsOf(call: Call<unknown>): UsageBreakdownRow[] {
  const dimension = call.query.get('group_by') as keyof typeof SHARES
  const wanted = call.query.get(dimension)
  const all = totalsOf(pointsOf(call))
  return SHARES[dimension]
    .filter(([name]) => !wanted || name === wanted)
    .map(([key, share], index) => {
      const part = (total: number) => Math.round(total * (wanted ? 1 : share))
      return {
        key,
        request_count: part(all.requests),
        llm_call_count: part(all.llm_calls),
        input_tokens: part(all.input_tokens),
        output_tokens: part(all.output_tokens),
        avg_duration_ms: 900 + index * 340,
        total_cost: all.cost * share,
        cost_local: all.cost * share * VND_PER_USD,
        currency: 'VND',
        ...(dimension === 'model' && { model: key, provider: SHARES.provider[index % 3]?.[0] }),
      }
    })
    .filter(({ request_count }) => request_count > 0)
}

function recordsOf({ of, workspace }: Call<unknown>, count: number): UsageRecord[] {
  const known = workspace.slug === 'lotus-coffee' ? of(agents).agents : []
  return Array.from({ length: known.length ? count : 0 }, (_, index) => ({
    agentId: known[index % known.length]?.id ?? '',
    model: SHARES.model[index % 4]?.[0] ?? '',
    provider: SHARES.provider[index % 2]?.[0] ?? '',
    channel: index % 7 === 0 ? '' : (SHARES.channel[index % 4]?.[0] ?? ''),
    inputTokens: 800 + ((index * 977) % 9_000),
    outputTokens: 60 + ((index * 131) % 1_200),
  }))
}
