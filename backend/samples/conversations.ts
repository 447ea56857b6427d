import type { ChatHistoryMessage, MediaRef } from '@/chat/chat-message'
import { parseSessionKey } from '@/foundation/format/session-key'
import type { Workspace } from '../area'
import { type Conversation, createConversation } from '../chat-run'
import { sampleMedia, textMedia } from '../media'
import type { Exchange, SampleFile } from './exchange'
import { operationsExchanges } from './operations-exchanges'

/**
 * Converts exchanges to messages as the server stores them. The last exchange begins at `end`, and there are `minutes`
 * between them.
 */
export function storedMessages(exchanges: Exchange[], end: Date, minutes = 95): ChatHistoryMessage[] {
  return exchanges.flatMap((exchange, index) => {
    const start = end.getTime() - (exchanges.length - 1 - index) * minutes * 60_000
    return storedExchange(exchange, index).map((message, position) => ({
      ...message,
      created_at: new Date(start + position * 4_200 + index).toISOString(),
    }))
  })
}

function storedExchange(exchange: Exchange, index: number): ChatHistoryMessage[] {
  const { ask, userFiles, think, tools = [], say, agentFiles, generated, task, steps = [] } = exchange
  const calls = tools.map(([name, args], position) => ({ id: `call-${index}-${position}`, name, arguments: args }))
  const media = agentFiles?.map(storedFile)
  return [
    { role: 'user', content: ask, ...(userFiles && { media_refs: userFiles.map(storedFile) }) },
    ...(calls.length ? [{ role: 'assistant', content: '', thinking: think, tool_calls: calls }] : []),
    ...tools.map(([name, , content, outcome], position) => ({
      role: 'tool',
      name,
      content,
      tool_call_id: `call-${index}-${position}`,
      ...(outcome === 'error' && { is_error: true }),
      ...(outcome === 'screenshot' && { ui_artifacts: [DRAFT_POST] }),
    })),
    {
      role: 'assistant',
      content: say,
      ...(!calls.length && think && { thinking: think }),
      ...(media && { media_refs: media }),
      ...(generated && { generated_media: [{ ...generated, media_ref_ids: media?.map(({ id }) => id) }] }),
      ...(task && { execution_task_refs: [{ task_id: task }] }),
    },
    ...steps.flatMap(({ key, title, call: [name, args, result], said }) => {
      const id = `call-${index}-${key}`
      const step = { visibility: 'execution_activity', execution_step_key: key, execution_step_title: title }
      return [
        { role: 'assistant', content: '', tool_calls: [{ id, name, arguments: args }], ...step },
        { role: 'tool', name, content: result, tool_call_id: id, ...step },
        { role: 'assistant', content: `${said}\nEXECUTION_STEP_RESULT: {"status":"completed"}`, ...step },
      ]
    }),
  ]
}

function storedFile(file: SampleFile): MediaRef {
  return 'sample' in file ? sampleMedia(file.sample, { prompt: file.prompt }) : textMedia(file.text, file.content)
}

/** A screenshot by a tool. Its URL isn't signed: the dashboard loads it with the user's access token. */
export const DRAFT_POST = { kind: 'debug_screenshot', view_url: '/v1/ui-artifacts/draft-post.png' }

/** Files in the agents' workspaces, which messages can mention. */
export const workspaceFiles: { path: string; is_dir?: boolean; text?: string; sample?: string }[] = [
  { path: 'operations', is_dir: true },
  {
    path: 'operations/delivery/plan.md',
    text: '# Delivery plan\n\n- Tue: oat milk 6 boxes\n- Fri: oat milk 12 boxes\n',
  },
  { path: 'operations/hygiene/remarks.md', text: '- Đà Nẵng: thermometer of fridge 2 reads 1.5 °C too low\n' },
  { path: 'operations/machines/offers.csv', text: 'model,price,groups\nAurora 2,148000000,2\nLinea S,176000000,2\n' },
  { path: 'training', is_dir: true },
  {
    path: 'training/complaints.md',
    text: '# Khi khách phàn nàn\n\n1. Lắng nghe, xin lỗi.\n2. Đổi ly mới hoặc hoàn tiền.\n',
  },
  { path: 'training/new-barista.md', text: '# Your first week\n\nDay 1: the machine. Day 2: milk.\n' },
  { path: 'menu/prices.csv', text: 'drink,price\nPeach tea,49000\nCoconut coffee,55000\n' },
  { path: 'menu/tet-menu.jpg', sample: 'tet-menu.jpg' },
]

/** The long conversation, which contains everything that a message can contain. */
export const OPERATIONS_KEY = 'agent:store-operations:ws:direct:k3v9xq2m'
export const CARE_KEY = 'agent:lotus-care:ws:direct:p8d4nz6t'

export function sampleConversations(workspace: Workspace): Conversation[] {
  if (workspace.slug === 'river-books')
    return [conversation('agent:bookseller:ws:direct:b7t2wq9c', 'Minh Anh – Bookseller', 3, bookshopExchanges)]
  if (workspace.slug !== 'lotus-coffee') return []
  return [
    {
      ...conversation(OPERATIONS_KEY, 'Store Operations', 0.2, operationsExchanges),
      label: 'Running the twelve shops',
      otherTokens: 96_400,
      compactionCount: 2,
      summary:
        'The owner runs twelve coffee shops and asks for opening lists, stock, waste and shifts. Croissants are baked once a day in Gò Vấp and Đà Nẵng since half as many again were thrown away. Oat milk is delivered on Tuesdays and Fridays. Orders above 5,000,000 ₫ need the owner’s word. The thermometer of the second fridge in Đà Nẵng reads 1.5 °C too low and will be changed. New baristas begin with the machine on their first day and with milk on the second. The team in Hội An opens later on rainy days. The weekly report goes to all managers on Mondays at eight, with sales by shop, best sellers and waste. Offers for a new espresso machine lie in the folder of machines; the decision waits for the figures of the quarter.',
      metadata: { last_compaction_at: hoursAgo(30).toISOString() },
    },
    conversation(CARE_KEY, 'Linh – Customer Care', 2, careExchanges),
    conversation('agent:mai-zalo:ws:direct:h5r1yk8w', 'Mai – Tư vấn Zalo', 26, menuExchanges),
    conversation('agent:barista-guide:ws:direct:c9m3uf7e', 'Barista Guide', 51, baristaExchanges),
    {
      ...conversation('agent:weekly-report:ws:direct:j2x6sb4a', 'Weekly Report', 170, reportExchanges),
      teamName: 'Managers',
    },
    // Written by another member, so the owner may only read it.
    conversation('agent:lotus-care:ws-user-admin-q7n5', 'Linh – Customer Care', 75, refundExchanges),
    ...customers('mai-zalo', 'Mai – Tư vấn Zalo', 'lotus-zalo-oa', 430),
    ...customers('lotus-care', 'Linh – Customer Care', 'lotus-facebook', 34),
  ]
}

function conversation(
  key: string,
  agentName: string,
  hours: number,
  exchanges: Exchange[],
  channel = 'ws',
): Conversation {
  const messages = storedMessages(exchanges, hoursAgo(hours))
  const title = exchanges[0]?.ask ?? ''
  return createConversation({
    key,
    agentKey: parseSessionKey(key).agentId,
    agentName,
    channel,
    metadata: { chat_title: title.length > 48 ? `${title.slice(0, 47)}…` : title },
    messages,
    updated: messages.at(-1)?.created_at ?? '',
  })
}

/** Creates short conversations with customers on a channel. */
function customers(agentKey: string, agentName: string, channel: string, count: number): Conversation[] {
  return Array.from({ length: count }, (_, index) => {
    const name = `${SURNAMES[index % SURNAMES.length]} ${GIVEN_NAMES[(index * 7) % GIVEN_NAMES.length]}`
    const exchanges = CUSTOMER_EXCHANGES[index % CUSTOMER_EXCHANGES.length] ?? []
    const key = `agent:${agentKey}:${channel}:direct:${8_400_000 + index * 137}`
    return {
      ...conversation(key, agentName, 1 + index * 3.1, exchanges, channel),
      metadata: { display_name: name, peer_kind: 'direct' },
    }
  })
}

function hoursAgo(hours: number): Date {
  return new Date(Date.now() - hours * 3_600_000)
}

const SURNAMES = ['Nguyễn', 'Trần', 'Lê', 'Phạm', 'Hoàng', 'Vũ', 'Đặng', 'Bùi', 'Đỗ']
const GIVEN_NAMES = ['Thị Lan', 'Minh Tuấn', 'Thu Hà', 'Quốc Bảo', 'Ngọc Anh', 'Văn Hùng', 'Thanh Mai', 'Gia Huy']

const CUSTOMER_EXCHANGES: Exchange[][] = [
  [{ ask: 'Quán mình mấy giờ mở cửa ạ?', say: 'Dạ quán mở cửa từ 6:30 đến 22:30 mỗi ngày ạ.' }],
  [
    { ask: 'Cho mình hỏi còn trà đào không?', say: 'Dạ còn ạ, size M 49.000đ, size L 55.000đ.' },
    { ask: 'Giao 2 ly size L đến 12 Lê Lợi nhé', say: 'Dạ đơn của anh/chị là 110.000đ, giao trong khoảng 30 phút ạ.' },
  ],
  [
    {
      ask: '[System Message] The customer came from an advertisement.\n\n**Campaign:** New shop in Hội An',
      say: 'Chào anh/chị, Lotus Coffee có thể giúp gì ạ?',
    },
    { ask: 'Có bán hạt cà phê không?', say: 'Dạ có ạ: Cầu Đất 250 g, rang vừa, 145.000đ.' },
  ],
]

const careExchanges: Exchange[] = [
  {
    ask: 'A customer writes that her coconut coffee was sour. What would you answer?',
    think:
      'Sour coconut milk has most likely stood too long. Apologise, offer a new drink, and tell the shop to check the batch.',
    say: `I'd write:

> Dear Ms Lan, I'm sorry about your coffee. Coconut milk must never taste sour. Please show this message in any of our shops: your next drink is on us. Thank you for telling us, we are checking the batch right now.

Shall I send it, and ask the Phú Nhuận shop to throw the open carton away?`,
  },
  {
    ask: 'Yes, both.',
    tools: [
      ['send_message', { to: 'Nguyễn Thị Lan', channel: 'zalo' }, 'Delivered'],
      ['send_message', { to: 'Phú Nhuận team' }, 'Delivered to 7 people'],
    ],
    say: 'Both are sent.',
  },
]

const refundExchanges: Exchange[] = [
  {
    ask: 'May I refund an order that was paid in cash?',
    say: 'Yes, up to 200.000đ without asking anybody. The customer signs the slip, and the slip goes into the till.',
  },
]

const menuExchanges: Exchange[] = [
  {
    ask: 'Viết giúp mình một dòng giới thiệu trà đào sen cho bảng menu.',
    say: '**Trà đào sen**: đào chín, hạt sen bùi, trà ướp hương, mát lành cả buổi chiều.',
  },
  { ask: 'Ngắn hơn chút nữa được không?', say: 'Được ạ: **Đào chín, sen bùi, mát cả chiều.**' },
]

const baristaExchanges: Exchange[] = [
  {
    ask: 'Recipe for a litre of cold brew?',
    say: `**Cold brew, 1 litre**

1. Grind 85 g of coffee as coarse as sea salt.
2. Pour 1 litre of cold water over it and stir once.
3. Leave it in the fridge for 16 hours.
4. Filter it twice. It keeps for 5 days.`,
  },
]

const reportExchanges: Exchange[] = [
  {
    ask: 'Best sellers of the week?',
    tools: [
      ['query_sales', { group_by: 'drink', top: 3 }, 'Coconut coffee 2140, Peach tea 1985, Iced milk coffee 1920'],
    ],
    say: '1. Coconut coffee, 2.140 cups\n2. Peach tea, 1.985 cups\n3. Iced milk coffee, 1.920 cups',
  },
]

const bookshopExchanges: Exchange[] = [
  {
    ask: 'Which novels should stand in the window in March?',
    say: 'I would show the three translated novels of the month, and the poems of our reading on the 14th.',
  },
]
