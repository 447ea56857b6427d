import type { Workspace } from '../area'
import type { Run } from '../chat-run'

/** The answers to visitors by words in their messages. Each text is sent as a message of its own. */
const answers: [words: RegExp, english: string[], vietnamese: string[]][] = [
  [
    /open|hour|when|mở cửa|mấy giờ/i,
    ['Our shops are open every day from 7:00 to 22:00.', 'On Sundays Thảo Điền opens an hour later.'],
    ['Quán mở cửa mỗi ngày từ 7:00 đến 22:00 ạ.', 'Riêng Thảo Điền chủ nhật mở trễ hơn một tiếng.'],
  ],
  [
    /deliver|ship|giao|phí/i,
    ['Beans reach you within two days. Delivery is free from 300,000 ₫.'],
    ['Cà phê hạt giao trong hai ngày, miễn phí cho đơn từ 300.000 ₫ ạ.'],
  ],
  [
    /price|menu|cost|coffee|latte|giá|thực đơn|cà phê/i,
    [
      'A coconut coffee is 55,000 ₫, an iced milk coffee 39,000 ₫.',
      'Do you like it strong? Then take the Cầu Đất roast.',
    ],
    ['Cà phê dừa 55.000 ₫, cà phê sữa đá 39.000 ₫ ạ.', 'Nếu bạn thích vị đậm, hãy thử hạt Cầu Đất nhé.'],
  ],
  [
    /(?:)/,
    ["Thanks for writing! I'm a stand-in without AI.", 'Ask me about opening hours, prices or delivery.'],
    ['Cảm ơn bạn đã nhắn! Mình là bản chạy thử, chưa có AI.', 'Bạn hỏi mình về giờ mở cửa, giá hay giao hàng nhé.'],
  ],
]

/** The answer of all other workspaces. */
const NOTHING_KNOWN = [
  /(?:)/,
  ["Thanks for writing! I'm a stand-in without AI."],
  ['Cảm ơn bạn đã nhắn! Mình là bản chạy thử, chưa có AI.'],
] as const

export async function answerVisitor(run: Run, message: string, { slug }: Workspace) {
  const [, english, vietnamese] =
    (slug === 'lotus-coffee' && answers.find(([words]) => words.test(message))) || NOTHING_KNOWN
  // English messages may contain a few such letters, in the names of places.
  const isVietnamese = (message.match(/[ăâđêôơưà-ỹ]/gi) ?? []).length > 2
  for (const line of isVietnamese ? vietnamese : english) {
    await run.wait(900)
    run.block(line)
  }
}
