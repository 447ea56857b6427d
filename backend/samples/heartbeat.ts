import type { HeartbeatConfig, HeartbeatLogEntry, HeartbeatTarget } from '@/agent-editor/heartbeat/use-heartbeat'

export interface Heartbeat {
  config?: HeartbeatConfig
  checklist: string
  /** Newest first. */
  logs: HeartbeatLogEntry[]
}

const MINUTE = 60_000
const fromNow = (minutes: number) => new Date(Date.now() + minutes * MINUTE).toISOString()

/** The chats that results can be sent to. */
export const LOTUS_TARGETS: HeartbeatTarget[] = [
  { kind: 'group', channel: 'operations', chatId: 'C02SHOPS', title: 'Cửa hàng – ca sáng' },
  { kind: 'group', channel: 'operations', chatId: 'C07ALERTS', title: 'Store alerts' },
  { kind: 'direct', channel: 'operations', chatId: 'U11MAI', title: 'Trần Thị Mai' },
  { kind: 'group', channel: 'lotus-club', chatId: '-100123456' },
]

export function sampleHeartbeats(): Record<string, Heartbeat> {
  const logs = operationsLogs()
  return {
    'agent-operations': {
      config: {
        enabled: true,
        intervalSec: 1800,
        activeHoursStart: '05:30',
        activeHoursEnd: '22:30',
        timezone: 'Asia/Ho_Chi_Minh',
        channel: 'operations',
        chatId: 'C07ALERTS',
        providerId: 'prov-lotus',
        model: 'atlas-small',
        ackMaxChars: 300,
        maxRetries: 2,
        isolatedSession: true,
        lightContext: false,
        nextRunAt: fromNow(12),
        lastRunAt: logs[0]?.ranAt,
        lastStatus: 'ok',
        runCount: logs.length,
        suppressCount: logs.filter(({ status }) => status === 'suppressed').length,
      },
      checklist: `# Every half hour

- Has every open shop sent its opening checklist? Ask the shift lead if not.
- Are fridge temperatures between 1 and 5 °C?
- Is an order waiting for more than 20 minutes?

Write only when something needs a person.
`,
      logs,
    },
    'agent-reports': {
      config: {
        enabled: false,
        intervalSec: 21_600,
        ackMaxChars: 0,
        maxRetries: 5,
        isolatedSession: false,
        lightContext: true,
        lastRunAt: fromNow(-3 * 1440),
        lastStatus: 'error',
        lastError: 'The sales table could not be read: the till system answered 503 after 5 attempts',
        runCount: 61,
        suppressCount: 8,
      },
      checklist: '',
      logs: [],
    },
  }
}

function operationsLogs(): HeartbeatLogEntry[] {
  const outcomes: Omit<HeartbeatLogEntry, 'id' | 'ranAt'>[] = [
    {
      status: 'ok',
      summary: 'All twelve shops are open and have sent their checklists. Fridges are between 2 and 4 °C.',
      inputTokens: 2310,
      outputTokens: 118,
      durationMs: 6400,
    },
    { status: 'suppressed', skipReason: 'Nothing new since the last run', inputTokens: 640, durationMs: 820 },
    {
      status: 'ok',
      summary:
        'Cửa hàng Hội An chưa gửi danh sách mở cửa. Đã nhắn cho trưởng ca Phạm Quốc Bảo, anh trả lời sau bốn phút và gửi đủ ảnh quầy, tủ lạnh và máy pha. Các cửa hàng khác không có vấn đề gì.',
      inputTokens: 3904,
      outputTokens: 402,
      durationMs: 71_500,
    },
    { status: 'error', error: 'openbridge answered 529 (overloaded) three times in a row', durationMs: 30_020 },
    { status: 'skipped', skipReason: 'Outside the active hours' },
  ]
  return Array.from({ length: 45 }, (_, index) => ({
    id: `heartbeat-run-${45 - index}`,
    ranAt: fromNow(-18 - index * 30),
    ...(outcomes[index % outcomes.length] as (typeof outcomes)[number]),
  }))
}
