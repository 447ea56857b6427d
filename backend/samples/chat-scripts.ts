import { type Run, RunError } from '../chat-run'
import { sampleMedia } from '../media'
import { DRAFT_POST } from './conversations'

type Script = (run: Run, message: string) => Promise<void>

/**
 * The scripts of the agents, by words in the user's message. The first match is used. `areas/chat.ts` handles messages
 * about tasks.
 */
const scripts: [words: RegExp, script: Script][] = [
  [/forever|endless|never end|mãi mãi/i, endless],
  [/tool.*(fail|error)|(fail|error|broken).*tool|công cụ.*lỗi/i, failingTool],
  [/\b(fail|crash|error)|bị lỗi/i, failure],
  [/retr(y|ies)|overload|thử lại/i, retries],
  [/slow|silen(t|ce)|take your time|từ từ/i, silence],
  [/media|image|picture|photo|poster|video|hình|ảnh/i, media],
  [/tool|stock|check|sales|kiểm tra|doanh thu/i, tools],
  [/think|why|explain|tại sao|vì sao/i, thinking],
  [/table|code|formula|diagram|markdown|bảng|sơ đồ/i, everyBlock],
]

export function scriptFor(message: string): Script {
  return scripts.find(([words]) => words.test(message))?.[1] ?? plain
}

export const TASK_WORDS = /\btasks?\b|\bplan\b|approv|tác vụ|kế hoạch|phê duyệt/i

async function plain(run: Run, message: string) {
  await run.wait(500)
  if (/[ăâđêôơưạảấầẩậắằẳặẹẻẽếềểệỉịọỏốồổộớờởợụủứừửựỳỵỷỹ]/i.test(message)) return run.say(HELP.vi)
  await run.say(HELP.en)
}

/** The answer to all other messages. Without an AI the agent can only list its scripts. */
const HELP = {
  en: `I'm the local stand-in for a real agent, so I can't answer that. But I can play everything an agent does. Write, for example:

- **check the stock** to see tools at work, or **a tool fails**
- **explain why** to watch me think
- **a picture of the menu** for media
- **plan the opening** for a task with steps and an approval
- **a table** for an answer with tables, code, formulas and a diagram
- **retry**, **crash**, **slow** or **forever** for what can go wrong`,
  vi: `Mình là bản chạy thử tại máy, không có AI thật phía sau nên chưa trả lời được câu này. Nhưng mình diễn được mọi việc một trợ lý làm. Bạn thử viết:

- **kiểm tra kho** để xem các công cụ chạy
- **vì sao** để xem mình suy nghĩ
- **hình thực đơn** để nhận hình ảnh
- **kế hoạch khai trương** để có tác vụ nhiều bước cần phê duyệt
- **bảng** để xem bảng, mã, công thức và sơ đồ
- **thử lại**, **bị lỗi**, **từ từ** hoặc **mãi mãi** để xem những lúc trục trặc`,
}

async function thinking(run: Run) {
  await run.think(
    'The question is about a cause, so the numbers before and after matter more than the total. Sales fell on weekdays only. The street in front of the shop has been closed since the 3rd, which fits. Weather can be ruled out: the other shops nearby grew.',
  )
  await run.say(
    'Because of the road works. Sales in Phú Nhuận fell by 18 % **on weekdays only**, beginning on the day the street was closed. The shops nearby sold a little more than before, so neither the weather nor the menu is to blame.',
  )
}

async function tools(run: Run) {
  await run.think('Look at the counts first, then at the deliveries that are on their way.')
  await run.call(
    'query_stock',
    { product: 'oat milk 1L', shops: 'all' },
    'Bến Thành 14, Thảo Điền 5, Hội An 9, Đà Nẵng 11',
  )
  await run.call(
    'read_file',
    { path: 'operations/delivery/plan.md' },
    '- Tue: oat milk 6 boxes\n- Fri: oat milk 12 boxes',
  )
  await run.say(
    'Everything is in stock but one thing: **Thảo Điền has 5 cartons of oat milk left**, about one day. The next delivery comes on Friday. Shall I send it three cartons from Bến Thành?',
  )
}

async function failingTool(run: Run) {
  await run.call(
    'fetch_page',
    { url: 'https://caudat-farm.example/prices' },
    'The page did not answer within 30 seconds',
    {
      isError: true,
      durationMs: 2500,
    },
  )
  await run.call('write_post', { channel: 'facebook', state: 'draft' }, 'Saved as draft', { artifacts: [DRAFT_POST] })
  await run.say("The farm's price page doesn't answer. I saved the post without the new price; you can add it later.")
}

async function media(run: Run, message: string) {
  const isVideo = /video/i.test(message)
  await run.call('create_image', { prompt: 'Tết menu on a warm cream background' }, 'Generated 1 image artifact.', {
    durationMs: 2500,
  })
  run.attach(
    isVideo
      ? sampleMedia('pour-over.webm')
      : sampleMedia('tet-menu.jpg', { prompt: 'Tết menu on a warm cream background' }),
  )
  await run.say(isVideo ? 'Here is the clip for new colleagues.' : 'Here is the menu for the screens in the shops.')
}

async function retries(run: Run) {
  for (const attempt of [1, 2, 3]) {
    run.retry(attempt, 3)
    await run.wait(1800)
  }
  await run.say('The AI service was busy for a moment. The third try worked, and nothing of your message was lost.')
}

async function silence(run: Run) {
  run.block('That means going through all orders of the year. Give me a moment.')
  await run.wait(6000)
  run.sendIdleWarning()
  await run.wait(6000)
  await run.say('Sorry for the wait. Going through a whole year of orders took a while: 48.212 of them came by phone.')
}

async function failure(run: Run) {
  await run.think('Reading the request …')
  throw new RunError('provider error: 529 {"type":"overloaded_error","message":"Overloaded"}')
}

async function endless(run: Run) {
  await run.say('I count the cups until you stop me:')
  for (let cup = 1; ; cup++) {
    await run.wait(120)
    await run.say(`${cup} ${cup === 1 ? 'cup' : 'cups'}`)
  }
}

async function everyBlock(run: Run) {
  await run.say(`## Cold drinks this week

| Drink | Cups | Share |
| --- | ---: | ---: |
| Coconut coffee | 2.140 | 35 % |
| Peach tea | 1.985 | 33 % |
| Iced milk coffee | 1.920 | 32 % |

The share of a drink is $s_i = \\frac{c_i}{\\sum_j c_j}$. In the sales file it comes from this query:

\`\`\`sql
select drink, count(*) as cups
from sales
where sold_at > now() - interval '7 days'
group by drink
order by cups desc;
\`\`\`

And this is how a cup gets into it:

\`\`\`mermaid
sequenceDiagram
  Customer->>Till: orders
  Till->>Bar: prints the label
  Bar->>Customer: hands over the cup
  Till->>Sales: stores the line
\`\`\`

> [!TIP]
> Ask for a single shop to see its own numbers.`)
}
