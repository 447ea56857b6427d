import type { PendingMessage, PendingMessageGroup } from '@/operations/pending-messages/use-pending-messages'
import { defineArea, notFound } from '../area'

interface Buffer {
  group: Omit<PendingMessageGroup, 'message_count' | 'has_summary' | 'last_activity'>
  messages: PendingMessage[]
}

export interface PendingMessagesState {
  buffers: Buffer[]
  /** The time until a summary is finished, in milliseconds. */
  compactMs: number
}

/** The assistant of this channel has no AI service for summaries: its messages are deleted instead. */
const CHANNEL_WITHOUT_AI = 'night-alerts'
const KEPT_MESSAGES = 15

/** The messages in group chats since the assistant's last turn. */
export const pendingMessages = defineArea<PendingMessagesState>({
  name: 'pending-messages',
  seed: ({ slug }) => ({ buffers: slug === 'lotus-coffee' ? sampleBuffers() : [], compactMs: 8000 }),
  routes: {
    'GET /v1/pending-messages': ({ state }) => ({ groups: state.buffers.map(groupOf) }),
    'GET /v1/pending-messages/messages': ({ state, query }) => ({
      messages: find(state, query.get('channel'), query.get('key')).messages,
    }),
    'POST /v1/pending-messages/compact': ({ state, params }) => {
      const buffer = find(state, params.channel_name, params.history_key)
      if (params.channel_name === CHANNEL_WITHOUT_AI) {
        state.buffers.splice(state.buffers.indexOf(buffer), 1)
        return { method: 'deleted' }
      }
      setTimeout(() => summarize(buffer), state.compactMs).unref()
      return { method: 'summarizing' }
    },
    'DELETE /v1/pending-messages': ({ state, query }) => {
      state.buffers.splice(state.buffers.indexOf(find(state, query.get('channel'), query.get('key'))), 1)
    },
  },
})

function find({ buffers }: PendingMessagesState, channel: string | null, key: string | null): Buffer {
  const buffer = buffers.find(({ group }) => group.channel_name === channel && group.history_key === key)
  if (!buffer) throw notFound('Message group')
  return buffer
}

function groupOf({ group, messages }: Buffer): PendingMessageGroup {
  return {
    ...group,
    message_count: messages.length,
    has_summary: messages.some(({ is_summary }) => is_summary),
    last_activity: messages.at(-1)?.created_at ?? '',
  }
}

function summarize(buffer: Buffer) {
  const recent = buffer.messages.slice(-KEPT_MESSAGES)
  const older = buffer.messages.length - recent.length
  buffer.messages = [
    {
      id: 'summary',
      sender: 'Tavelmir',
      is_summary: true,
      created_at: new Date().toISOString(),
      body: `${older} earlier messages: the morning shift swapped Tuesday and Thursday, the grinder at Quận 1 was repaired, and two more boxes of oat milk were ordered.`,
    },
    ...recent,
  ]
}

const SAMPLE_MESSAGES: [sender: string, body: string][] = [
  ['Vũ Gia Huy', 'Máy xay ở Quận 1 lại kêu to, ai gọi bảo trì giúp mình với?'],
  ['Phạm Ngọc Lan', 'Mình gọi rồi, chiều nay họ tới.'],
  ['Oscar', 'Thanks! Please note the time in the shift book:\n- arrived\n- done\n- parts changed'],
  ['Trần Quốc Bảo', 'Hết sữa yến mạch từ sáng, đặt thêm 2 thùng nhé.'],
  ['Lê Minh Đức', 'https://lotuscoffee.example/lich-lam-viec/quan-1/thang-1-2027?xem=theo-tuan&nhom=ca-sang&in=1'],
  ['Hoàng Anh Thư', 'Ca sáng thứ Ba mình đổi với Lan được không?'],
]

function sampleBuffers(): Buffer[] {
  const buffer = (channel_name: string, history_key: string, group_title: string, count: number): Buffer => ({
    group: { channel_name, history_key, ...(group_title && { group_title }) },
    messages: Array.from({ length: count }, (_, index) => {
      const [sender = '', body = ''] = SAMPLE_MESSAGES[(index + count) % SAMPLE_MESSAGES.length] ?? []
      const created_at = new Date(Date.now() - ((count - index) * 7 + count) * 60_000).toISOString()
      return { id: `${history_key}-${index}`, sender, body, created_at, is_summary: false }
    }),
  })
  const compacted = buffer('shift-plan', 'group:zalo:77120', 'Lịch ca Quận 3', 22)
  summarize(compacted)
  return [
    buffer('lotus-club', 'group:telegram:-1001482236', 'Ca sáng – Quận 1', 43),
    buffer('lotus-club', 'group:telegram:-1001482237:topic:42', 'Pha chế', 6),
    compacted,
    buffer('Barista Guild', 'group:discord:118204771', '', 9),
    buffer(CHANNEL_WITHOUT_AI, 'group:telegram:-1009917', 'Night alerts', 3),
  ]
}
