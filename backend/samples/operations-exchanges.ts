import type { Exchange } from './exchange'

/**
 * The owner's conversation with the "Store Operations" agent over a month. It contains everything that a message can
 * contain.
 */
export const operationsExchanges: Exchange[] = [
  {
    ask: 'Hello! What can you see of our shops?',
    tools: [['list_checklists', { day: 'today' }, '12 shops, 3 lists each']],
    say: 'The checklists, stock counts, sales and schedules of all twelve shops, and the files in the `operations` folder. I can write to the teams, but I ask you before I order or pay anything.',
  },
  {
    ask: 'Then start with the waste of last month.',
    think: 'Waste is logged by product. Milk and pastries will be the big ones; compare with the month before.',
    tools: [
      ['query_stock', { kind: 'waste', period: 'last month' }, 'milk 212 l, croissants 640, fruit 58 kg'],
      ['query_stock', { kind: 'waste', period: 'month before' }, 'milk 198 l, croissants 410, fruit 61 kg'],
    ],
    say: 'Milk and fruit are as always. **Croissants** stand out: 640 thrown away, half as many again as the month before. Most of them in Gò Vấp and Đà Nẵng, after 15:00.',
  },
  {
    ask: 'Bake fewer there in the afternoon.',
    tools: [
      [
        'write_file',
        { path: 'operations/bakery/plan.md', content: 'Gò Vấp, Đà Nẵng: no second batch' },
        'Saved operations/bakery/plan.md',
      ],
    ],
    say: 'From tomorrow on, both shops bake no second batch after 13:00.',
  },
  {
    ask: 'What time is it in Melbourne? I have to call the roaster.',
    tools: [['datetime', { zone: 'Australia/Melbourne' }, '2:40 pm']],
    say: 'Twenty to three in the afternoon, four hours ahead of you.',
  },
  {
    ask: 'Who has a birthday this month?',
    tools: [['read_file', { path: 'operations/people/birthdays.csv' }, 'name,day\nTuấn,12\nMy,27']],
    say: 'Tuấn on the 12th and My on the 27th.',
  },
  {
    ask: 'Good morning. Did all shops open on time today?',
    tools: [
      ['list_checklists', { day: 'today', list: 'opening' }, '11 of 12 complete. Missing: Hội An (machine warm-up).'],
    ],
    say: 'Eleven of twelve shops finished the opening list before 7:00. **Hội An** is late with the warm-up of the second machine; Thảo says it will be ready by 7:20.',
  },
  { ask: 'ok thanks', say: "You're welcome. I'll tell you if Hội An isn't open by half past seven." },
  {
    ask: 'Which shops ran out of oat milk last week?',
    think:
      'The stock log has one line for each delivery and each count. A shop ran out when a count is zero before the next delivery came.',
    tools: [
      [
        'query_stock',
        { product: 'oat milk 1L', from: 'Monday', to: 'Sunday' },
        'Bến Thành: 0 on Thu 16:10\nThảo Điền: 0 on Sat 11:45\nothers: never below 6',
      ],
    ],
    say: `Two of them did:

| Shop | Ran out | Next delivery | Cups not sold (estimate) |
| --- | --- | --- | ---: |
| Bến Thành | Thu 16:10 | Fri 06:30 | 18 |
| Thảo Điền | Sat 11:45 | Mon 06:30 | 64 |

Thảo Điền sells most of its oat milk at the weekend, but gets the same delivery as everybody else. I'd move six boxes from its Tuesday delivery to Friday.`,
  },
  {
    ask: 'Do that, and write it into the delivery plan.',
    tools: [
      [
        'read_file',
        { path: 'operations/delivery/plan.md' },
        '# Delivery plan\n\n- Tue: oat milk 12 boxes\n- Fri: oat milk 6 boxes',
      ],
      [
        'write_file',
        {
          path: 'operations/delivery/plan.md',
          content: '# Delivery plan\n\n- Tue: oat milk 6 boxes\n- Fri: oat milk 12 boxes',
        },
        'Saved operations/delivery/plan.md',
      ],
    ],
    say: 'Done: Thảo Điền now gets 6 boxes on Tuesday and 12 on Friday. The supplier has the change for this week.',
  },
  {
    ask: 'How do I work out how many beans to order? I always guess.',
    think: 'A reorder point with safety stock fits: average use over the lead time plus a margin for the variation.',
    say: `Order when the stock falls to the *reorder point*:

$$
R = d \\cdot L + z \\cdot \\sigma \\sqrt{L}
$$

where $d$ is what you use in a day, $L$ the days a delivery takes, $\\sigma$ how much a day differs from the average and $z = 1.65$ for being safe 19 times out of 20.

For Bến Thành: $4.2 \\cdot 3 + 1.65 \\cdot 0.8 \\cdot \\sqrt{3} \\approx 14.9$, so **order at 15 kg**.`,
  },
  {
    ask: 'Can you give me that as a script? Minh wants to run it for all shops.',
    say: `Here it is. It reads the stock file and prints the point for each shop:

\`\`\`python
import csv
from math import sqrt
from statistics import mean, stdev

LEAD_DAYS = 3
SAFETY = 1.65  # enough 19 times out of 20


def reorder_point(daily_use: list[float]) -> float:
    return mean(daily_use) * LEAD_DAYS + SAFETY * stdev(daily_use) * sqrt(LEAD_DAYS)


with open("beans.csv") as file:
    use_by_shop: dict[str, list[float]] = {}
    for row in csv.DictReader(file):
        use_by_shop.setdefault(row["shop"], []).append(float(row["kg"]))

for shop, use in sorted(use_by_shop.items()):
    print(f"{shop:<12} {reorder_point(use):5.1f} kg")
\`\`\`

It needs at least two weeks of days, or the margin is too small.`,
  },
  {
    ask: 'He says the file has commas as decimal points.',
    say: 'Then replace them before reading the number: `float(row["kg"].replace(",", "."))`.',
  },
  {
    ask: 'What happens exactly when a customer complains? New people keep asking me.',
    say: `This is the way it goes today:

\`\`\`mermaid
flowchart TD
  A[Complaint arrives] --> B{Injury or allergy?}
  B -- yes --> C[Call the shop manager at once]
  B -- no --> D[Linh answers within 10 minutes]
  D --> E{Drink at fault?}
  E -- yes --> F[New drink or refund]
  E -- no --> G[Apologise, explain]
  F --> H[Note in the shop's log]
  G --> H
\`\`\`

I can put it on the wall sheet for new colleagues.`,
  },
  {
    ask: 'Yes please, in Vietnamese as well.',
    say: 'Both versions are in `training/complaints.md`, Vietnamese first.',
  },
  {
    ask: 'Show me revenue by shop for last week',
    tools: [
      [
        'query_sales',
        { group_by: 'shop', period: 'last week' },
        'Bến Thành 92, Thảo Điền 84, Phú Nhuận 71, Gò Vấp 63, Đà Nẵng 58, Hội An 49 (million VNĐ)',
      ],
      ['draw_chart', { kind: 'bar', title: 'Revenue by shop' }, 'revenue-by-shop.png'],
    ],
    agentFiles: [{ sample: 'revenue-by-shop.png' }],
    say: 'Bến Thành leads again with 92 million, 9 % more than the week before. Hội An is down by 14 %: it was closed on Wednesday afternoon because of the power cut.',
  },
  {
    ask: 'Look at this photo from Gò Vấp. Is the milk right?',
    userFiles: [{ sample: 'latte.jpg' }],
    say: 'The foam is fine and the pattern stands well. The cup is filled to the rim, though: for delivery it should stay **1 cm below** it, or the lid presses milk out.',
  },
  {
    ask: 'Why is the air conditioning bill of Phú Nhuận so high?',
    think:
      'Compare the meter readings with opening hours and the outside temperature. If the night use is high, something is left running.',
    tools: [
      ['query_meter', { shop: 'phu-nhuan', days: 30 }, 'average night use 41 kWh (others: 9 to 12 kWh)'],
      ['list_checklists', { shop: 'phu-nhuan', list: 'closing' }, '"Air conditioning off" ticked on 6 of 30 days'],
    ],
    say: 'It runs through the night. Phú Nhuận uses 41 kWh between closing and opening, the others about 10. The closing list has "air conditioning off" ticked on only 6 of 30 days. That alone costs some **2.9 million VNĐ a month**.',
  },
  {
    ask: 'Remind them kindly.',
    tools: [['send_message', { to: 'Phú Nhuận team' }, 'Delivered to 7 people']],
    say: 'Sent, with the numbers and without a raised finger. Two have already answered with a thumbs-up.',
  },
  {
    ask: 'Check the price of arabica from the Cầu Đất farm',
    tools: [
      [
        'fetch_page',
        { url: 'https://caudat-farm.example/prices' },
        'The page did not answer within 30 seconds',
        'error',
      ],
    ],
    say: "The farm's price page doesn't answer at the moment. The last price I have is 182.000đ a kilo, from nine days ago. I'll try again tonight.",
  },
  { ask: 'No need, Mr Hòa just called: 179.000.', say: 'Noted: 179.000đ a kilo, valid until the end of the month.' },
  {
    ask: 'We need a post for the peach tea weekend. Prepare it, I publish it myself.',
    tools: [
      ['use_skill', { name: 'brand-voice' }, 'Skill loaded'],
      ['write_post', { channel: 'facebook', state: 'draft' }, 'Saved as draft', 'screenshot'],
    ],
    say: `The draft is saved:

> **Peach weekend 🍑**
> Buy two peach teas, get the third one free until Sunday. In all twelve shops, as long as the peaches last.

One thing: Facebook has signed the shop's page out. Log in again before you publish.`,
  },
  {
    ask: 'And a picture of the new menu for the screens in the shops?',
    agentFiles: [
      {
        sample: 'tet-menu.jpg',
        prompt: 'Tết menu of a Vietnamese coffee shop, warm cream background, three iced drinks with green lids',
      },
    ],
    generated: {
      tool_name: 'create_image',
      kind: 'image',
      prompt: 'Tết menu of a Vietnamese coffee shop',
      mode: 'text-to-image',
    },
    say: 'Here it is, in the format of the shop screens.',
  },
  { ask: 'Beautiful! Use it.', say: 'It goes live on all screens tomorrow at 6:30.' },
  {
    ask: 'What did we decide about tips last month?',
    tools: [['memory_search', { query: 'tips decision' }, '3 notes found; the newest from the managers meeting']],
    say: 'The managers decided to share tips **by hours worked**, each Sunday, and to show the sum on the board in the kitchen. Đà Nẵng keeps its own way until the end of the quarter.',
  },
  {
    ask: 'How long should a pour-over take? There was a video.',
    agentFiles: [{ sample: 'pour-over.webm' }],
    say: 'About three minutes in all. The first pour takes 25 seconds, as in the clip; then wait until the bed has stopped bubbling.',
  },
  {
    ask: 'Compare the three coffee machines Minh proposed.',
    tools: [
      [
        'read_file',
        { path: 'operations/machines/offers.csv' },
        'model,price,groups,power\nAurora 2,148000000,2,3.2\nLinea S,176000000,2,3.9\nBora 3,201000000,3,5.1',
      ],
    ],
    say: `| | Aurora 2 | Linea S | Bora 3 |
| --- | :-: | :-: | :-: |
| Price (million VNĐ) | 148 | 176 | 201 |
| Groups | 2 | 2 | 3 |
| Power (kW) | 3.2 | 3.9 | 5.1 |
| Service in Đà Nẵng | next day | 3 days | next day |

For Hội An I'd take the **Aurora 2**:

1. It manages 90 cups an hour; the busiest hour there had 71.
2. The house has a single-phase line, which the Bora 3 would overload.
3. Service comes the next day.`,
  },
  {
    ask: 'Plan the move of the Gò Vấp shop for me: permits, movers, the message to customers, everything.',
    say: "That's a bigger job, so I made a task of it. I'll ask you before anything is signed or paid.",
    task: 'task-move',
    steps: [
      {
        key: 'permits',
        title: 'Find out which permits are needed',
        call: [
          'fetch_page',
          { url: 'https://govap.example/permits/food' },
          'Food safety certificate, fire safety check, sign permit',
        ],
        said: 'Three permits are needed. The food safety certificate takes longest: 15 working days.',
      },
      {
        key: 'movers',
        title: 'Compare movers',
        call: [
          'send_message',
          { to: ['Thành Hưng', 'Kiến Vàng', 'Sao Việt'] },
          '3 offers received: 18, 21 and 17.5 million VNĐ',
        ],
        said: 'Sao Việt is the cheapest and insures the coffee machines.',
      },
    ],
  },
  { ask: 'Perfect.', say: 'You can follow each step in the card above.' },
  {
    ask: 'Here are the new opening hours, please check them.',
    userFiles: [
      {
        text: 'opening-hours.csv',
        content:
          'shop,weekdays,weekend\nBến Thành,06:30-22:30,06:30-23:00\nThảo Điền,07:00-22:00,07:00-22:00\nHội An,07:00-21:30,07:00-22:00\nGò Vấp,06:30-22:00,07:30-22:00\n',
      },
    ],
    say: 'They fit the staff plan, with one exception: Bến Thành closes at 23:00 at the weekend, but the security guard leaves at 22:45.',
  },
  { ask: 'Change it to 22:30 then.', say: 'Changed on the web site, on the maps and on the door sign file.' },
  {
    ask: 'Quán Hội An hỏi: khách mang ly riêng thì giảm bao nhiêu?',
    say: 'Khách mang ly riêng được giảm **5.000đ** mỗi ly, áp dụng ở tất cả các quán. Nhân viên chọn nút "Ly riêng" trên máy tính tiền để giảm tự động.',
  },
  {
    ask: 'How many people do we need in Thảo Điền on Saturday?',
    think: 'Last four Saturdays: 410, 455, 438, 470 cups. Forecast 460. One barista manages 55 cups an hour at peak.',
    tools: [
      [
        'query_sales',
        { shop: 'thao-dien', day: 'Saturday', weeks: 4 },
        '410, 455, 438, 470 cups; busiest hour 9:00 to 10:00 with 96',
      ],
    ],
    say: 'Seven: **three baristas** from 8:00 to 12:00, two after that, and two people for tables and the till. The busiest hour is nine to ten, with about 96 cups.',
  },
  {
    ask: 'Who is free?',
    tools: [['read_schedule', { day: 'Saturday' }, 'Free: Ngọc, Tuấn, Bảo, My']],
    say: 'Ngọc, Tuấn, Bảo and My. Tuấn worked the last three Saturdays, so I would ask the others first.',
  },
  {
    ask: 'Ask them.',
    tools: [['send_message', { to: ['Ngọc', 'Bảo', 'My'] }, 'Delivered to 3 people']],
    say: 'Asked. Ngọc and My have said yes.',
  },
  {
    ask: 'Is there anything I should know before the inspection on Thursday?',
    tools: [
      ['list_checklists', { list: 'hygiene', days: 14 }, '12 of 12 shops complete, 2 remarks'],
      [
        'read_file',
        { path: 'operations/hygiene/remarks.md' },
        '- Đà Nẵng: thermometer of fridge 2 reads 1.5 °C too low\n- Gò Vấp: soap dispenser broken',
      ],
    ],
    say: `Two small things, both easy to settle before Thursday:

- **Đà Nẵng**: the thermometer of fridge 2 reads 1.5 °C too low. A new one costs 120.000đ.
- **Gò Vấp**: the soap dispenser at the sink is broken.

Everything else is in order, and the lists of the last 14 days are complete.`,
  },
  {
    ask: 'Order both. Anything else today?',
    say: 'Both are ordered and arrive tomorrow. Nothing else is waiting for you. Have a good evening!',
  },
]
