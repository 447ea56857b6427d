import type { SpanMetadata, SpanType, Trace, TraceDetail, TraceSpan } from '@/operations/traces/trace'
import { lotusCoffeeAgents } from './agents'

interface Step {
  type: SpanType
  name?: string
  tool?: string
  /** The duration in milliseconds, without that of the nested steps. */
  ms: number
  /** Only for model calls. */
  tokens?: [input: number, output: number]
  details?: SpanMetadata
  asks?: string
  says?: string
  error?: string
  steps?: Step[]
}

interface SampleRun {
  /** The key of the agent. */
  agent: string
  /** The session key without "agent:<agent key>:" at its beginning. */
  scope: string
  channel?: string
  user?: string
  name?: string
  asks: string
  says?: string
  error?: string
  steps: Step[]
  /** The run of another agent that this run delegated work to. It has a trace of its own. */
  delegates?: SampleRun
}

const think = (tokens: [number, number], ms: number, says: string, details?: SpanMetadata): Step => ({
  type: 'llm_call',
  name: 'Model call',
  tokens,
  ms,
  says,
  details,
})
const use = (tool: string, ms: number, asks: object, says: string, more?: Partial<Step>): Step => ({
  type: 'tool_call',
  name: tool,
  tool,
  ms,
  asks: JSON.stringify(asks),
  says,
  ...more,
})
const turn = (...steps: Step[]): Step[] => [{ type: 'agent', name: 'Agent turn', ms: 40, steps }]

const RUNS: SampleRun[] = [
  {
    agent: 'lotus-care',
    scope: 'lotus-facebook:direct:24680135791',
    channel: 'lotus-facebook',
    user: 'facebook:24680135791',
    asks: 'Is the shop in Thảo Điền open on Sunday evening?',
    says: 'Yes, until 22:30. The kitchen closes at 21:45.',
    steps: turn(
      think([6120, 88], 1240, 'I look up the opening hours.', { cache_read_tokens: 5400 }),
      use(
        'knowledge_search',
        180,
        { query: 'opening hours Thảo Điền' },
        '{"hits":[{"title":"Opening hours","score":0.91}]}',
      ),
      think([6390, 64], 980, 'Yes, until 22:30. The kitchen closes at 21:45.', { cache_read_tokens: 6100 }),
    ),
  },
  {
    agent: 'mai-zalo',
    scope: 'lotus-zalo-oa:direct:8801234567890',
    channel: 'lotus-zalo-oa',
    user: 'zalo:8801234567890',
    asks: '<media:image> Ly này tên gì vậy shop?',
    says: 'Dạ đây là trà đào sen ạ, size M 49.000đ, size L 55.000đ. <media:image>',
    steps: turn(
      think([7020, 120], 2100, 'Khách gửi ảnh một ly trà có hạt sen.', {
        cache_read_tokens: 6200,
        thinking_tokens: 74,
      }),
      use(
        'product_catalog_search',
        240,
        { query: 'trà đào sen', limit: 3 },
        '{"products":[{"name":"Trà đào sen","price":49000}]}',
      ),
      use('product_catalog_send_media', 610, { product: 'tra-dao-sen', role: 'cover' }, 'Sent 1 picture'),
      think([7480, 52], 1130, 'Dạ đây là trà đào sen ạ, size M 49.000đ, size L 55.000đ.', { cache_read_tokens: 7020 }),
    ),
  },
  {
    agent: 'store-operations',
    scope: 'cron:evening-stock-count',
    name: 'Evening stock count',
    asks: 'Compare the stock counts of all shops with what was sold today, and order what runs out before Friday.',
    error: 'provider_unavailable: the supplier portal did not answer in time (504 Gateway Timeout)',
    steps: turn(
      think([9800, 240], 3900, 'Twelve shops, so I ask for all counts at once.', {
        cache_read_tokens: 7200,
        cache_creation_tokens: 2400,
        thinking_tokens: 180,
        reasoning: {
          requested_effort: 'high',
          source: 'reasoning',
          effective_effort: 'medium',
          fallback: 'nearest',
          reason: 'The model has no level "high".',
          supported_levels: ['low', 'medium'],
        },
      }),
      use(
        'query_stock',
        820,
        { shops: 'all', day: 'today' },
        '{"shops":12,"below_minimum":["oat milk","cups 500 ml"]}',
      ),
      {
        type: 'agent',
        name: 'Order from suppliers',
        ms: 60,
        asks: 'Order 18 boxes of oat milk and 4,000 cups.',
        steps: [
          think([4200, 130], 1600, 'Milk first: it is needed tomorrow.'),
          use('place_order', 410, { item: 'oat milk', boxes: 18 }, 'Order 20418 confirmed for Thursday, 6:00'),
          use('place_order', 30_000, { item: 'cups 500 ml', count: 4000 }, '', {
            error: '504 Gateway Timeout: the supplier portal did not answer within 30 s',
          }),
        ],
      },
    ),
  },
  {
    agent: 'store-operations',
    scope: 'shift-plan:group:-1001482236',
    channel: 'shift-plan',
    user: '386246616',
    asks: 'Who can take the early shift in Hội An tomorrow?',
    says: 'Thảo and Tuấn are free. I asked Thảo first, since she lives closer.',
    steps: turn(
      think([8100, 96], 1480, 'I need the plan and the list of free people.'),
      use('read_file', 35, { path: 'operations/people/shifts.csv' }, 'name,day,shift\nThảo,Tue,free\nTuấn,Tue,free'),
      use('send_message', 260, { to: 'Thảo', text: 'Can you open Hội An tomorrow at 6?' }, 'Delivered'),
      think([8460, 58], 910, 'Thảo and Tuấn are free. I asked Thảo first, since she lives closer.'),
    ),
  },
  {
    agent: 'barista-guide',
    scope: 'barista-guild:group:-1001482237:topic:42',
    channel: 'barista-guild',
    user: '386246614',
    asks: 'How long may cold brew stand in the fridge?',
    says: 'Five days in a closed bottle, two once it is open.',
    steps: turn(
      { type: 'embedding', name: 'Search the recipes', ms: 44, tokens: [18, 0], says: '6 passages' },
      think([3900, 70], 860, 'Five days in a closed bottle, two once it is open.', { cache_read_tokens: 3600 }),
    ),
  },
  {
    agent: 'weekly-report',
    scope: 'ws:direct:j2x6sb4a',
    channel: 'ws',
    user: 'user-owner',
    asks: 'Best sellers of the week, and what changed?',
    says: 'Coconut coffee leads with 2,140 cups. Peach tea grew by 12 %.',
    steps: turn(
      think([5200, 140], 2200, 'Sales by drink, this week and the one before.', {
        reasoning: { source: 'provider_default', used_provider_default: true, effective_effort: 'medium' },
      }),
      use(
        'query_sales',
        1240,
        { group_by: 'drink', weeks: 2 },
        '[{"drink":"Coconut coffee","cups":2140},{"drink":"Peach tea","cups":1985}]',
      ),
      use('delegate', 5200, { to: 'huong-content', task: 'Write a post about coconut coffee' }, 'The draft is ready'),
      think([6100, 110], 1700, 'Coconut coffee leads with 2,140 cups. Peach tea grew by 12 %.'),
    ),
    delegates: {
      agent: 'huong-content',
      scope: 'ws:direct:j2x6sb4a:delegate',
      channel: 'ws',
      user: 'user-owner',
      asks: 'Write a post about coconut coffee, the best seller of the week.',
      says: 'Dừa Bến Tre, cà phê Cầu Đất: 2.140 ly trong một tuần. Cảm ơn bạn!',
      steps: turn(think([3100, 210], 4100, 'Dừa Bến Tre, cà phê Cầu Đất: 2.140 ly trong một tuần. Cảm ơn bạn!')),
    },
  },
  {
    agent: 'order-desk',
    scope: 'lotus-pancake:direct:24680200000',
    channel: 'lotus-pancake',
    user: 'facebook:24680200000',
    asks: 'Đổi đơn của mình thành 3 ly size L nhé',
    says: 'Dạ em đã đổi thành 3 ly size L, tổng cộng 165.000đ ạ.',
    steps: turn(
      think([7700, 110], 1900, 'Khách muốn đổi số lượng và size.', { cache_read_tokens: 6900 }),
      use('orders_update', 340, { order: 'DH-1042', quantity: 3 }, '', {
        error: 'revision_conflict: the order was changed by somebody else',
      }),
      use('orders_get', 90, { order: 'DH-1042' }, '{"revision":4,"quantity":2}'),
      use('orders_update', 280, { order: 'DH-1042', quantity: 3, revision: 4 }, 'Saved'),
      think([8300, 60], 1010, 'Dạ em đã đổi thành 3 ly size L, tổng cộng 165.000đ ạ.'),
    ),
  },
  {
    agent: 'lotus-club',
    scope: 'heartbeat',
    name: 'Members who were away',
    asks: 'Look for members who have not come for 60 days.',
    error: 'rate_limit_exceeded: 429 Too many requests, retry after 20 s',
    steps: turn({
      ...think([5100, 0], 640, ''),
      error: 'rate_limit_exceeded: 429 Too many requests, retry after 20 s',
    }),
  },
]

const MINUTE = 60_000

/** Two days of agent runs, newest first, and one run that hasn't ended. */
export function sampleTraces(): TraceDetail[] {
  const agents = lotusCoffeeAgents()
  const traces = Array.from({ length: 96 }, (_, index) => {
    const run = RUNS[(index * 5) % RUNS.length] as SampleRun
    return recorded(run, index, Date.now() - (6 + index * 29) * MINUTE)
  })
  const all = [runningTrace(), ...traces.flat()]
  for (const { trace } of all) trace.agent_id = agents.find((one) => one.agent_key === trace.agent_id)?.id
  return all
}

function recorded(run: SampleRun, index: number, start: number, parent?: Trace): TraceDetail[] {
  const id = sampleId(index, parent ? 2 : 1)
  const spans: TraceSpan[] = []
  const end = writeSteps(run.steps, spans, id, start)
  const trace: Trace = {
    id,
    name: run.name,
    status: run.error ? 'error' : 'completed',
    agent_id: run.agent,
    user_id: run.user,
    session_key: `agent:${run.agent}:${run.scope}`,
    run_id: sampleId(index, 3),
    channel: run.channel,
    input_preview: run.asks,
    output_preview: run.says,
    error: run.error,
    start_time: iso(start),
    end_time: iso(end),
    duration_ms: end - start,
    created_at: iso(start),
    parent_trace_id: parent?.id,
    ...sumsOf(spans),
  }
  const below = run.delegates ? recorded(run.delegates, index, start + 3600, trace) : []
  return [...below, { trace, spans }]
}

/** Adds spans for the steps and their nested steps, one after the other. Returns the end time of the last one. */
function writeSteps(steps: Step[], spans: TraceSpan[], traceId: string, start: number, parent?: TraceSpan): number {
  return steps.reduce((time, step) => {
    const span: TraceSpan = {
      id: `${String(spans.length + 1).padStart(8, '0')}${traceId.slice(8)}`,
      parent_span_id: parent?.id,
      span_type: step.type,
      name: step.name,
      tool_name: step.tool,
      ...(step.type === 'llm_call' && { provider: 'openbridge', model: 'atlas-large' }),
      status: step.error ? 'error' : 'completed',
      error: step.error,
      input_preview: step.asks,
      output_preview: step.says,
      start_time: iso(time),
      created_at: iso(time),
      input_tokens: step.tokens?.[0],
      output_tokens: step.tokens?.[1],
      metadata: step.details,
    }
    spans.push(span)
    const end = writeSteps(step.steps ?? [], spans, traceId, time, span) + step.ms
    span.end_time = iso(end)
    span.duration_ms = end - time
    return end
  }, start)
}

/** Returns the totals that a trace contains for its spans. */
export function sumsOf(spans: TraceSpan[]): Partial<Trace> {
  const sum = (of: (span: TraceSpan) => number | undefined) => spans.reduce((total, span) => total + (of(span) ?? 0), 0)
  return {
    total_input_tokens: sum((span) => span.input_tokens),
    total_output_tokens: sum((span) => span.output_tokens),
    span_count: spans.length,
    llm_call_count: spans.filter(({ span_type }) => span_type === 'llm_call').length,
    tool_call_count: spans.filter(({ span_type }) => span_type === 'tool_call').length,
    metadata: { total_cache_read_tokens: sum((span) => span.metadata?.cache_read_tokens) },
  }
}

function runningTrace(): TraceDetail {
  const start = Date.now() - 40_000
  const [turn] = recorded(RUNS[2] as SampleRun, 999, start)
  const spans = (turn?.spans ?? []).slice(0, 3)
  const last = spans.at(-1)
  for (const span of [spans[0], last]) {
    Object.assign(span ?? {}, {
      status: 'running',
      end_time: undefined,
      duration_ms: undefined,
      output_preview: undefined,
    })
  }
  const trace = {
    ...(turn?.trace as Trace),
    status: 'running',
    error: undefined,
    end_time: undefined,
    duration_ms: undefined,
    ...sumsOf(spans),
  }
  return { trace, spans }
}

function sampleId(index: number, kind: number): string {
  return `${(0x5a3c91e0 + index * 0x1f35b7 + kind * 0x2000003).toString(16).slice(-8)}-7c21-4d0${kind}-9e5b-${String(index).padStart(12, '0')}`
}

function iso(time: number): string {
  return new Date(time).toISOString()
}
