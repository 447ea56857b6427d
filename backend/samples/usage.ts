import { lotusCoffeeAgents } from './agents'

/** The usage of one run. In the sample data, a row contains all runs of an hour with one model. */
export interface UsageRow {
  /** The start time. */
  time: number
  session: string
  user: string
  agent_id: string
  provider: string
  model: string
  channel: string
  request_count: number
  error_count: number
  llm_call_count: number
  tool_call_count: number
  input_tokens: number
  output_tokens: number
  cache_read_tokens: number
  duration_ms: number
  cost_vnd: number
}

const HOUR = 3_600_000
/** In VNĐ. */
const COST_PER_REQUEST = 108

const MODELS: [provider: string, model: string, share: number][] = [
  ['lotus-ai', 'atlas-large', 0.34],
  ['lotus-ai', 'atlas-small', 0.21],
  ['northwind', 'summit-3', 0.14],
  ['northwind', 'summit-3-mini', 0.1],
  ['local', 'river-8b', 0.07],
  ['lotus-ai', 'atlas-vision', 0.05],
  ['northwind', 'quill', 0.04],
  ['northwind', 'quill-mini', 0.03],
  ['local', 'echo-embed', 0.01],
  ['local', 'echo-rank', 0.01],
]
const CHANNELS = [
  'lotus-zalo-oa',
  'lotus-facebook',
  'lotus-zalo-oa',
  'lotus-website',
  'lotus-facebook',
  'lotus-zalo-oa',
  'lotus-club',
]
// Not the current agents: a new one hasn't been used yet.
const AGENT_IDS = lotusCoffeeAgents().map(({ id }) => id)

/** Creates the usage in a time range. An hour has the same figures in each response. */
export function sampleUsage(from: number, to: number): UsageRow[] {
  const rows: UsageRow[] = []
  for (let hour = Math.ceil(from / HOUR); hour * HOUR < to; hour++) {
    // Most usage is between morning and evening in Vietnam.
    const busy = 8 + 48 * Math.max(0, Math.sin((((hour % 24) + 1) / 15) * Math.PI))
    const noise = 0.75 + ((hour * 7919) % 50) / 100
    for (const [index, [provider, model, share]] of MODELS.entries()) {
      const request_count = Math.round(busy * noise * share)
      if (request_count === 0) continue
      const session = `${hour}-${index}`
      rows.push({
        time: hour * HOUR,
        session,
        user: session,
        agent_id: AGENT_IDS[(hour + index) % AGENT_IDS.length] ?? '',
        provider,
        model,
        channel: CHANNELS[(hour + index) % CHANNELS.length] ?? '',
        request_count,
        error_count: (hour * 31 + index) % 37 < request_count / 4 ? 1 : 0,
        llm_call_count: request_count * 2,
        tool_call_count: Math.round(request_count * 1.4),
        input_tokens: request_count * 2_140,
        output_tokens: request_count * 385,
        cache_read_tokens: request_count * 910,
        duration_ms: Math.round(request_count * (900 + index * 340) * noise),
        cost_vnd: request_count * COST_PER_REQUEST,
      })
    }
  }
  return rows
}
