import type { ChatHistoryMessage, MediaRef } from '@/chat/chat-message'
import type { HandlingMode } from '@/inbox/conversations/inbox-conversation'
import type { Conversation } from '../chat-run'
import { sampleMedia, textMedia } from '../media'
import { customerId, samplePerson } from './customers'

/** A customer's conversation as it is stored. `conversationRow` computes the other fields of a response. */
export interface InboxConversation {
  id: string
  channelId: string
  displayName: string
  customName?: string
  isGroup?: boolean
  externalChatId: string
  metadata?: Record<string, unknown>
  mode: HandlingMode
  status: string
  statusReason?: string
  unread?: boolean
  assigneeId?: string
  contactHint?: Record<string, unknown>
  customerId?: string
  summary?: ConversationSummary
  /** Simulates a summary that never finishes. */
  isNeverSummarized?: boolean
  messages: ChatHistoryMessage[]
  /** The chat session of a web chat visitor, which is shared with the agent that answers. */
  session?: Conversation
}

interface ConversationSummary {
  source: 'auto' | 'manual' | 'agent' | 'cron'
  generatedAt: string
  details: Record<string, unknown>
}

type Line = [who: 'customer' | 'ai' | 'staff', text: string, more?: Partial<ChatHistoryMessage>]

const MINUTE = 60_000
const ago = (minutes: number) => new Date(Date.now() - minutes * MINUTE).toISOString()

/** Creates the messages of a conversation. The last one is `minutesAgo` old. */
function createMessages(id: string, minutesAgo: number, lines: Line[]): ChatHistoryMessage[] {
  return lines.map(([who, content, more], index) => ({
    id: `${id}-${index + 1}`,
    role: who === 'customer' ? 'user' : 'assistant',
    ...(who === 'staff' && { visibility: 'human_operator' }),
    content,
    created_at: ago(minutesAgo + (lines.length - 1 - index) * 2.5),
    ...more,
  }))
}

function createConversation(
  id: string,
  minutesAgo: number,
  lines: Line[],
  more: Partial<InboxConversation> = {},
): InboxConversation {
  return {
    id,
    channelId: 'channel-lotus-zalo-oa',
    displayName: '',
    externalChatId: String(8_400_000 + lines.length * 137 + id.length * 7),
    mode: 'ai',
    status: 'eligible',
    messages: createMessages(id, minutesAgo, lines),
    ...more,
  }
}

const photo = (): MediaRef => sampleMedia('latte.jpg')

export function lotusInbox(): InboxConversation[] {
  return [
    ...specialConversations(),
    longConversation(),
    ...Array.from({ length: 160 }, (_, index) => ordinaryConversation(index)),
  ]
}

/** One conversation for each special case. */
function specialConversations(): InboxConversation[] {
  return [
    createConversation(
      'talk-sour-coffee',
      3,
      [
        ['customer', 'Chào shop, ly cà phê dừa sáng nay mình đặt bị chua.'],
        [
          'ai',
          'Dạ em rất xin lỗi chị ạ. Chị cho em xin mã đơn và một tấm hình được không ạ?',
          {
            thinking: 'A complaint about quality. Apologise first, then ask for the order and a picture.',
            tool_calls: [{ id: 'call-1', name: 'order_search', arguments: { phone: '0912345678' } }],
          },
        ],
        ['ai', 'LC-2041: 1 coconut coffee, 55.000đ, delivered 08:42', { role: 'tool', tool_call_id: 'call-1' }],
        ['customer', 'Đơn LC-2041 nhé, hình đây', { media_refs: [photo()] }],
        ['ai', 'Em cảm ơn chị. Em chuyển cho bạn phụ trách hỗ trợ chị ngay ạ.'],
        ['customer', 'Mình cần hoàn tiền trong hôm nay nha'],
      ],
      {
        displayName: 'Mai Nguyễn',
        customName: 'Chị Mai - văn phòng Q1',
        customerId: customerId(0),
        mode: 'human',
        statusReason: 'The customer asks for a refund',
        unread: true,
        contactHint: { display_name: 'Mai Nguyễn', gender: 'female' },
        summary: {
          source: 'agent',
          generatedAt: ago(4),
          details: {
            summary: 'Khách báo ly cà phê dừa của đơn LC-2041 bị chua và gửi kèm hình.\nKhách muốn được hoàn tiền.',
            sentiment: 'negative',
            open_issues: ['Hoàn 55.000đ cho đơn LC-2041', 'Kiểm tra lô nước cốt dừa ở quán Quận 1'],
            next_action: 'Xin lỗi, hoàn tiền và tặng một ly mới',
            key_facts: { 'Mã đơn': 'LC-2041', 'Sản phẩm': 'Cà phê dừa' },
          },
        },
      },
    ),
    createConversation(
      'talk-wedding',
      11,
      [
        ['customer', 'Hi! Do you cater weddings? We expect 120 guests on June 14th.'],
        ['ai', 'Congratulations! Yes, we bring a coffee bar with two baristas. Where will it be?'],
        ['customer', 'At the beach in Mỹ Khê, Đà Nẵng. Could you send me a price list?'],
      ],
      {
        channelId: 'channel-lotus-facebook',
        displayName: 'Emma Carter',
        externalChatId: '24680135791',
        unread: true,
        contactHint: { display_name: 'Emma Carter', username: 'emma.carter' },
      },
    ),
    createConversation(
      'talk-wholesale',
      26,
      [
        ['customer', 'Anh lấy 20kg hạt Cầu Đất thì giá sao em?'],
        ['staff', 'Dạ chào anh, 20kg trở lên bên em tính 480.000đ/kg, giao trong hai ngày ạ.'],
        ['customer', 'Ok em, gửi anh báo giá có dấu nhé'],
        ['staff', 'Dạ em gửi anh báo giá.', { media_refs: [textMedia('bao-gia-20kg.csv', 'kg,đồng\n20,9600000\n')] }],
      ],
      {
        displayName: samplePerson(1).name,
        customerId: customerId(1),
        mode: 'human',
        assigneeId: 'user-owner',
        summary: {
          source: 'manual',
          generatedAt: ago(20),
          details: {
            summary: 'Khách hỏi giá sỉ 20 kg hạt Cầu Đất, đã nhận báo giá.',
            sentiment: 'positive',
            open_issues: [''],
            key_facts: { 'Số lượng': '20 kg' },
          },
        },
      },
    ),
    createConversation(
      'talk-hotline-group',
      34,
      [
        ['ai', 'Dạ chào cả nhóm, em là trợ lý của Lotus Coffee ạ.'],
        [
          'customer',
          `[Chat messages since your last reply - for context]
Hạnh: mai họp lớp mấy giờ vậy mọi người
Tú: 9h sáng nha, đặt nước luôn đi
Hạnh: ok để hỏi quán

[Your current message]
[From: Hạnh] Quán ơi sáng mai giao 15 ly trà đào tới 12 Lê Lợi lúc 9h được không?`,
        ],
      ],
      {
        channelId: 'channel-zalo-hotline',
        displayName: 'Họp lớp 12A1',
        isGroup: true,
        unread: true,
        externalChatId: '7710293847561',
      },
    ),
    createConversation(
      'talk-team-group',
      95,
      [
        ['customer', '[From: Dũng] <media:image>', { media_refs: [sampleMedia('tet-menu.jpg')] }],
        ['staff', 'Cảm ơn anh Dũng, em in thêm 50 tờ nhé.'],
      ],
      {
        channelId: 'channel-zalo-hotline',
        displayName: 'Đại lý miền Trung',
        isGroup: true,
        mode: 'human',
        externalChatId: '7710293847999',
      },
    ),
    createConversation('talk-expired', 48, [['customer', 'Còn hạt Robusta loại 1 không shop?']], {
      channelId: 'channel-zalo-wholesale',
      displayName: samplePerson(2).name,
      customerId: customerId(2),
      mode: 'human',
      unread: true,
    }),
    createConversation(
      'talk-missing-media',
      63,
      [
        ['customer', '[User sent an image: hoa-don.jpg]'],
        ['customer', '', { media_refs: [{ id: 'lost', status: 'missing', kind: 'image', file_name: 'ban-ve.png' }] }],
        ['customer', '[User sent a non-text message]'],
        ['ai', 'Dạ em chưa xem được hình, anh gửi lại giúp em với ạ.'],
        [
          'customer',
          'Đây em',
          {
            media_refs: [
              photo(),
              sampleMedia('tet-menu.jpg'),
              sampleMedia('pour-over.webm'),
              textMedia('dia-chi.md', '12 Lê Lợi, Quận 1\n'),
            ],
          },
        ],
      ],
      { channelId: 'channel-lotus-club', displayName: 'Hoàng Anh Tuấn', contactHint: { username: 'tuan.ha' } },
    ),
    createConversation('talk-stale', 60 * 26, [['customer', 'Cảm ơn shop nha!']], {
      channelId: 'channel-lotus-facebook',
      displayName: 'Phạm Ngọc Lan',
      externalChatId: '24680135888',
      status: 'stale',
      statusReason: 'Facebook allows replies only within 24 hours after the last message.',
    }),
    createConversation('talk-quiet', 60 * 5, [['customer', 'Quán có chỗ đậu xe hơi không?']], {
      channelId: 'channel-lotus-instagram',
      displayName: 'vu.gia.huy',
      mode: 'human',
      isNeverSummarized: true,
    }),
    { ...createConversation('talk-nameless', 60 * 7, []), messages: [] },
  ]
}

const QUESTIONS: [string, string][] = [
  ['Mấy giờ quán mở cửa ạ?', 'Dạ quán mở cửa từ 6:30 đến 22:30 mỗi ngày ạ.'],
  ['Cho mình hỏi còn trà đào không?', 'Dạ còn ạ, size M 49.000đ, size L 55.000đ.'],
  ['Giao 2 ly size L đến 12 Lê Lợi nhé', 'Dạ đơn của mình là 110.000đ, giao trong khoảng 30 phút ạ.'],
  ['Shop có bán hạt cà phê không?', 'Dạ có ạ: Cầu Đất 250 g, rang vừa, 145.000đ.'],
  ['Do you have oat milk?', 'Yes, in all our shops, for 10,000 ₫ more.'],
  ['Thẻ thành viên của mình còn bao nhiêu điểm?', 'Dạ thẻ của mình còn 128 điểm, đổi được một ly cà phê sữa ạ.'],
]

/** A conversation with over a hundred messages, some of them without an id. */
function longConversation(): InboxConversation {
  const id = 'talk-regular'
  const lines = Array.from({ length: 70 }, (_, index): Line[] => {
    const [question, answer] = QUESTIONS[index % QUESTIONS.length] ?? ['', '']
    const number = `#${index + 1}`
    return [
      ['customer', `${question} (${number})`, index % 5 === 0 ? { id: undefined } : {}],
      [index % 3 === 0 ? 'staff' : 'ai', `${answer} (${number})`],
    ]
  }).flat()
  return createConversation(id, 80, lines, {
    displayName: samplePerson(7).name,
    customerId: customerId(7),
    contactHint: { display_name: samplePerson(7).name, avatar_url: '/v1/no-such-picture.jpg' },
  })
}

const CHANNELS = ['lotus-zalo-oa', 'lotus-facebook', 'lotus-club', 'lotus-pancake', 'facebook-1', 'facebook-2']

/** An everyday conversation: up to three questions with their answers. */
export function ordinaryConversation(index: number): InboxConversation {
  const { name, gender } = samplePerson(index + 3)
  const count = 1 + (index % 3)
  const lines = Array.from({ length: count }, (_, line): Line[] => {
    const [question, answer] = QUESTIONS[(index + line) % QUESTIONS.length] ?? ['', '']
    return [
      ['customer', question],
      [index % 4 === 3 ? 'staff' : 'ai', answer],
    ]
  }).flat()
  const isWaiting = index % 9 === 4
  return createConversation(`talk-${index + 1}`, 130 + index * 47, isWaiting ? lines.slice(0, -1) : lines, {
    channelId: `channel-${CHANNELS[index % CHANNELS.length]}`,
    displayName: name,
    externalChatId: String(8_800_000 + index * 137),
    mode: index % 4 === 3 ? 'human' : 'ai',
    unread: isWaiting && index < 60,
    ...(index % 8 === 3 && { assigneeId: 'user-operator' }),
    ...(index % 2 === 0 && index < 50 && { customerId: customerId(index + 3) }),
    contactHint: { display_name: name, gender },
  })
}
