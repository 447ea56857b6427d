import type { CronDeliveryTarget, CronJob, CronRunEntry, CronSchedulerStatus } from '@/operations/jobs/cron-job'

/** A job and its past runs. */
export interface SampleJob {
  job: CronJob
  /** Newest first. */
  runs: CronRunEntry[]
  /** The error that every run ends with. */
  runError?: string
  /** Simulates a job that is due, but isn't run. */
  isStuck?: boolean
}

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
const SAIGON = 'Asia/Ho_Chi_Minh'

export const HEALTHY: CronSchedulerStatus = { enabled: true, scheduler: { stalled: false, consecutiveErrors: 0 } }

export function lotusJobs(): SampleJob[] {
  return [
    job(
      'morning-orders',
      {
        displayName: 'Đơn hàng buổi sáng',
        agentId: 'agent-orders',
        schedule: { kind: 'cron', expr: '0 7 * * *', tz: SAIGON },
        payload: {
          kind: 'agent_turn',
          message: 'List the orders that came in overnight, the oldest first, and mark those that wait for a payment.',
        },
        ...to('operations', 'C02SHOPS', 'group'),
        createdAtMs: ago(160 * DAY),
      },
      { runs: Array.from({ length: 34 }, (_, day) => morningRun(day)) },
    ),
    job(
      'stock-check',
      {
        displayName: 'Stock check',
        agentId: 'agent-suppliers',
        schedule: { kind: 'every', everyMs: 2 * HOUR },
        payload: { kind: 'agent_turn', message: 'Which beans last less than five days in any shop?' },
        ...to('lotus-zalo-oa', '6021175544', 'direct'),
        createdAtMs: ago(92 * DAY),
      },
      {
        runError:
          'The till system answered 503 after 5 attempts\nGET /stock/levels?shop=hcm-01\nNo stock level was read.',
        runs: [
          {
            ts: ago(35 * MINUTE),
            status: 'error',
            executionStatus: 'failed',
            durationMs: 61_300,
            error:
              'The till system answered 503 after 5 attempts\nGET /stock/levels?shop=hcm-01\nNo stock level was read.',
          },
          {
            ts: ago(155 * MINUTE),
            status: 'ok',
            executionStatus: 'validation_failed',
            durationMs: 18_400,
            summary: 'Robusta from Đắk Lắk lasts **3 days** in two shops.',
            validationReasonCode: 'missing_shop_names',
            deliveryStatus: 'not_requested',
            inputTokens: 5120,
            outputTokens: 210,
          },
          {
            ts: ago(275 * MINUTE),
            status: 'ok',
            durationMs: 9800,
            summary: 'Every shop has beans for at least five days.',
            deliveryStatus: 'unknown_outcome',
            deliveryErrorCode: 'recipient_unreachable',
            inputTokens: 4310,
            outputTokens: 64,
          },
        ],
      },
    ),
    job(
      'sunday-letter',
      {
        displayName: 'Sunday letter to the club',
        agentId: 'agent-club',
        schedule: { kind: 'cron', expr: '0 9 * * 7', tz: SAIGON },
        payload: { kind: 'agent_turn', message: 'Write to the club what is roasted this week and who roasted it.' },
        ...to('lotus-club', '-100123456', 'group'),
        createdAtMs: ago(61 * DAY),
      },
      { runs: [okRun(3 * DAY, 'Sent the letter about the new beans from Cầu Đất.', 12_600)] },
    ),
    job(
      'till-backup',
      {
        displayName: 'Nightly comparison of till and bank',
        agentId: 'agent-accounts',
        schedule: { kind: 'cron', expr: '30 23 * * 1-5', tz: SAIGON },
        payload: { kind: 'agent_turn', message: 'Compare the day’s takings with the bank and list every difference.' },
        createdAtMs: ago(40 * DAY),
        stateless: true,
        state: { nextRunAtMs: ago(3 * HOUR) },
      },
      { isStuck: true, runs: [okRun(27 * HOUR, 'No difference.', 7400)] },
    ),
    job('review-answers', {
      displayName: 'Answer new reviews',
      agentId: 'agent-care',
      schedule: { kind: 'every', everyMs: 90 * MINUTE },
      payload: { kind: 'agent_turn', message: 'Answer the reviews that came in since the last run.' },
      wakeHeartbeat: true,
      createdAtMs: ago(2 * HOUR),
    }),
    job(
      'monthly-report',
      {
        displayName: 'Monthly report',
        agentId: 'agent-reports',
        enabled: false,
        schedule: { kind: 'cron', expr: '15 9 1 * *' },
        payload: { kind: 'agent_turn', message: 'Write the report on last month’s sales, by shop and by product.' },
        ...to('browser', 'agent:weekly-report:main', 'direct'),
        createdAtMs: ago(300 * DAY),
      },
      {
        runs: [
          okRun(33 * DAY, '# Sales\n\n| Shop | Change |\n| --- | --- |\n| Huế | +12 % |\n| Hội An | −3 % |', 96_000),
        ],
      },
    ),
    job('lunar-new-year', {
      displayName: 'Greeting for the lunar new year',
      agentId: 'agent-content',
      schedule: { kind: 'at', atMs: ago(-36 * DAY) },
      payload: { kind: 'agent_turn', message: 'Post the greeting on every page.' },
      ...to('lotus-facebook', '104882217', 'direct'),
      createdAtMs: ago(DAY),
    }),
  ]
}

/** The chats that the output of jobs can be sent to. */
export const LOTUS_TARGETS: CronDeliveryTarget[] = [
  { channel: 'operations', chatId: 'C02SHOPS', title: 'Cửa hàng – ca sáng', kind: 'group', peerKind: 'group' },
  { channel: 'operations', chatId: 'C07ALERTS', title: 'Store alerts', kind: 'group', peerKind: 'group' },
  { channel: 'operations', chatId: 'U11MAI', title: 'Trần Thị Mai', kind: 'dm', peerKind: 'direct' },
  { channel: 'lotus-club', chatId: '-100123456', kind: 'group', peerKind: 'group' },
  { channel: 'lotus-club', chatId: '-100123456:topic:7', title: 'Tastings', kind: 'topic', peerKind: 'group' },
  {
    channel: 'lotus-zalo-oa',
    chatId: '6021175544',
    title: 'Nguyễn Văn Hùng',
    kind: 'dm',
    peerKind: 'direct',
    conversationId: 'conversation-hung',
  },
].map((target) => ({ ...target, source: 'contacts' }))

function job(name: string, fields: Partial<CronJob>, more: Partial<SampleJob> = {}): SampleJob {
  const [last] = more.runs ?? []
  return {
    runs: [],
    ...more,
    job: {
      id: `job-${name}`,
      name,
      enabled: true,
      deliver: false,
      deliveryMode: 'none',
      schedule: { kind: 'every', everyMs: DAY },
      createdAtMs: 0,
      updatedAtMs: fields.createdAtMs ?? 0,
      ...fields,
      state: {
        ...(last && { lastRunAtMs: last.ts, lastStatus: last.status, lastError: last.error }),
        ...fields.state,
      },
    },
  }
}

function to(deliverChannel: string, deliverTo: string, deliverPeerKind: string): Partial<CronJob> {
  return { deliver: true, deliveryMode: 'direct', deliverChannel, deliverTo, deliverPeerKind }
}

function ago(milliseconds: number): number {
  return Date.now() - milliseconds
}

function okRun(before: number, summary: string, durationMs: number): CronRunEntry {
  return {
    ts: ago(before),
    status: 'ok',
    durationMs,
    summary,
    deliveryStatus: 'sent',
    inputTokens: 2400 + (durationMs % 1700),
    outputTokens: 90 + (durationMs % 310),
  }
}

/** A run at midnight UTC, which is 7:00 in Vietnam. */
function morningRun(day: number): CronRunEntry {
  const before = (Date.now() % DAY) + day * DAY
  if (day === 6)
    return {
      ts: ago(before),
      status: 'error',
      durationMs: 30_000,
      error: 'The model provider refused the call: too many requests',
      deliveryStatus: 'not_requested',
    }
  const count = 9 + ((day * 7) % 13)
  const summary = `**${count} orders** came in overnight, ${1 + (day % 3)} of them wait for a payment.`
  return okRun(before, summary, 8200 + day * 340)
}
