import type { Skill } from '@/resources/skills/use-skills'

export interface StoredSkill extends Skill {
  slug: string
}

/** The files of one version, by path. */
export type SkillFiles = Record<string, string>

interface SampleSkill extends StoredSkill {
  /** Oldest first. */
  versions: SkillFiles[]
}

const CUSTOM = { is_system: false, enabled: true, source: 'upload', author: 'Lan Nguyễn', status: 'active' } as const
const CORE = { is_system: true, enabled: true, source: 'bundled', author: 'Tavelmir', status: 'active' } as const

export function sampleCoreSkills(): SampleSkill[] {
  return [
    {
      ...CORE,
      id: 'skill-documents',
      name: 'Documents',
      slug: 'documents',
      description: 'Reads and writes text documents, tables and slides.',
      visibility: 'public',
      tags: ['office'],
      status: 'archived',
      missing_deps: ['libreoffice', 'pip:openpyxl', 'npm:pptxgenjs', 'pip:python-docx'],
      versions: [
        {
          'SKILL.md': manifest(
            'Documents',
            'documents',
            `
# Documents

Use this when somebody sends a document, or asks for one.

| They want | Do |
|---|---|
| a figure from a table | \`scripts/read_table.py FILE SHEET\` |
| a new document | write Markdown first, then \`scripts/to_docx.py\` |
| slides | one idea a slide, at most eight |

Never send back a document without reading it once yourself.
`,
          ),
          'scripts/read_table.py':
            'import sys\nfrom openpyxl import load_workbook\n\nsheet = load_workbook(sys.argv[1], data_only=True)[sys.argv[2]]\nfor row in sheet.iter_rows(values_only=True):\n    print("\\t".join("" if cell is None else str(cell) for cell in row))\n',
          'scripts/to_docx.py': 'import sys\nfrom docx import Document\n\nDocument().save(sys.argv[1])\n',
        },
      ],
    },
    {
      ...CORE,
      id: 'skill-web-research',
      name: 'Web research',
      slug: 'web-research',
      description: 'Looks a question up in several places and names its sources.',
      visibility: 'public',
      tags: ['search'],
      versions: [
        {
          'SKILL.md': manifest(
            'Web research',
            'web-research',
            '\n# Web research\n\n1. Look in at least three places.\n2. Say where each figure comes from.\n3. Where sources differ, say so.\n',
          ),
        },
      ],
    },
    // A skill that is built into the runtime: users can read it, but not change it.
    {
      ...CORE,
      name: 'Calculator',
      slug: 'calculator',
      description: 'Adds up bills, splits them and converts between units.',
      source: '',
      versions: [{ 'SKILL.md': manifest('Calculator', 'calculator', '\nCompute it. Never guess a sum.\n') }],
    },
  ]
}

export function sampleCustomSkills(): SampleSkill[] {
  return [
    {
      ...CUSTOM,
      id: 'skill-returns',
      name: 'Returns and refunds',
      slug: 'returns-and-refunds',
      description: 'When a drink is remade, when money goes back, and who has to agree.',
      visibility: 'internal',
      tags: ['service', 'money'],
      versions: [
        {
          'SKILL.md': manifest(
            'Returns and refunds',
            'returns-and-refunds',
            '\n# Returns and refunds\n\nRemake any drink that is wrong. Ask the shop lead before money goes back.\n',
          ),
          'old-price-list.csv': 'drink,price\nEgg coffee,45000\nLotus tea,39000\n',
        },
        {
          'SKILL.md': manifest(
            'Returns and refunds',
            'returns-and-refunds',
            `
# Returns and refunds

Be quick and kind: most people only want the drink they ordered.

## What to offer

1. **Wrong or cold drink:** remake it at once, no questions.
2. **Late delivery** (over 30 minutes): the drink is free, and so is the delivery.
3. **Money back** up to 200,000 ₫: do it yourself. Above that, ask the shop lead.

> Never ask for a photo before you have said sorry.

The words to use are in \`replies/vi.md\`.
`,
          ),
          'replies/vi.md':
            '# Câu trả lời mẫu\n\n- Dạ, em xin lỗi anh/chị về ly nước ạ. Em làm lại ngay.\n- Dạ, tiền sẽ về tài khoản trong 24 giờ ạ.\n',
          'replies/en.md': "# Replies\n\n- We're sorry about your drink. A new one is on its way.\n",
          'limits.json': '{\n  "refund_limit_vnd": 200000,\n  "late_after_minutes": 30\n}\n',
        },
      ],
    },
    {
      ...CUSTOM,
      id: 'skill-order-lookup',
      name: 'Order lookup',
      slug: 'order-lookup',
      description: 'Finds an order by phone number, name or the last digits of its code.',
      visibility: 'public',
      tags: ['orders'],
      versions: [
        {
          'SKILL.md': manifest(
            'Order lookup',
            'order-lookup',
            '\n# Order lookup\n\nAsk for the phone number first. Read the last four digits of the code back before you tell anything.\n',
          ),
        },
      ],
    },
    {
      ...CUSTOM,
      id: 'skill-zalo-tone',
      name: 'Zalo tone of voice',
      slug: 'zalo-tone-of-voice',
      description: 'Short, warm answers with the right forms of address for every age.',
      author: 'Minh Trần',
      visibility: 'internal',
      tags: ['zalo', 'tone'],
      versions: [
        {
          'SKILL.md': manifest(
            'Zalo tone of voice',
            'zalo-tone-of-voice',
            '\n# Giọng nói trên Zalo\n\nXưng "em", gọi khách là "anh/chị". Mỗi tin nhắn tối đa hai câu.\n',
          ),
        },
      ],
    },
    {
      ...CUSTOM,
      id: 'skill-allergens',
      name: 'Allergens',
      slug: 'allergens',
      description: 'Milk, nuts and gluten in every drink and pastry on the menu.',
      visibility: 'public',
      tags: ['menu', 'safety'],
      versions: [
        {
          'SKILL.md': manifest(
            'Allergens',
            'allergens',
            '\n# Allergens\n\nLook it up in `menu.csv` every time. When it is not listed, say that you do not know.\n',
          ),
          'menu.csv': 'item,milk,nuts,gluten\nEgg coffee,yes,no,no\nLotus tea,no,no,no\nAlmond croissant,yes,yes,yes\n',
        },
      ],
    },
    {
      ...CUSTOM,
      id: 'skill-shift-plan',
      name: 'Shift plan',
      slug: 'shift-plan',
      description: '',
      visibility: 'private',
      tags: [],
      status: 'archived',
      missing_deps: ['pip:ortools'],
      versions: [
        { 'SKILL.md': manifest('Shift plan', 'shift-plan', '\nPlan a week with `plan.py`.\n'), 'plan.py': '' },
      ],
    },
  ]
}

function manifest(name: string, slug: string, text: string): string {
  return `---\nname: ${name}\nslug: ${slug}\n---\n${text}`
}
