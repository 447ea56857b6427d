import { slugify } from '@/foundation/format/slugs'
import type { AIDataField, AIDataFieldType, AIDataRecord } from '@/knowledge/ai-data/ai-data'

export interface StoredDataset {
  id: string
  slug: string
  name: string
  description: string
  status: 'active' | 'archived'
  archived_at: string | null
  fields: AIDataField[]
  records: AIDataRecord[]
}

/** Two everyday datasets, one with many columns, and several small ones. */
export function sampleDatasets(): StoredDataset[] {
  return [suppliers(), deliveries(), tastings(), ...SMALL.map(small)]
}

/** A dataset with all types of fields. */
function suppliers(): StoredDataset {
  return dataset({
    slug: 'suppliers',
    name: 'Suppliers',
    description: 'Who delivers to the shops. The ordering assistant looks up contacts and terms here.',
    fields: [
      field('name', 'Name', 'text', { required: true }),
      field('kind', 'Kind', 'enum', { options: ['Beans', 'Dairy', 'Packaging', 'Machines, repairs'] }),
      field('rating', 'Rating', 'number', { description: 'From 1 to 5, set after each delivery.' }),
      field('delivers_weekends', 'Weekends', 'boolean'),
      field('since', 'Since', 'date'),
      field('last_order', 'Last order', 'datetime'),
      field('website', 'Website', 'url'),
      field('email', 'E-mail', 'email', { required: true }),
      field('bank_account', 'Bank account', 'text', { sensitive: true }),
      field('notes', 'Notes', 'long_text'),
      field('terms', 'Terms', 'json'),
      field('fax', 'Fax', 'text', { archived: true }),
    ],
    records: SUPPLIERS.map(([name, kind], index) => ({
      name,
      kind,
      rating: 5 - (index % 3),
      delivers_weekends: index % 3 === 1,
      since: `20${10 + index}-0${(index % 9) + 1}-15`,
      last_order: `2026-12-${String(10 + index).padStart(2, '0')}T0${7 + (index % 3)}:30`,
      website: `https://${slugify(name)}.example`,
      email: `sales@${slugify(name)}.example`,
      bank_account: `VN${String(9_704_000_100 + index * 7919).padStart(14, '0')}`,
      notes: index % 4 === 0 ? 'Call before eight in the morning.\nInvoices come by e-mail.' : null,
      terms: { payment_days: index % 2 ? 30 : 14, discounts: [{ from: 10, percent: 3 }] },
      fax: null,
    })),
  })
}

const SUPPLIERS = [
  ['Đà Lạt Highland Beans', 'Beans'],
  ['Buôn Ma Thuột Roastery', 'Beans'],
  ['Cầu Đất Farm', 'Beans'],
  ['Mekong Dairy', 'Dairy'],
  ['Ba Vì Milk', 'Dairy'],
  ['Green Cup Packaging', 'Packaging'],
  ['Sài Gòn Paper', 'Packaging'],
  ['Barista Machines', 'Machines, repairs'],
  ['Phin & Co', 'Machines, repairs'],
] as const

/** A dataset with more records than a response contains. */
function deliveries(): StoredDataset {
  const shops = ['Quận 1', 'Quận 3', 'Thảo Điền', 'Phú Nhuận']
  return dataset({
    slug: 'deliveries',
    name: 'Deliveries',
    description: 'What came to which shop, written by the stock assistant from delivery notes.',
    fields: [
      field('note_number', 'Note', 'text', { required: true }),
      field('shop', 'Shop', 'enum', { options: shops }),
      field('item', 'Item', 'text'),
      field('quantity', 'Quantity', 'number'),
      field('delivered_on', 'Delivered on', 'date'),
      field('complete', 'Complete', 'boolean'),
    ],
    records: Array.from({ length: 168 }, (_, index) => ({
      note_number: `DN-${4200 + index}`,
      shop: shops[index % shops.length],
      item: ['Robusta beans 5 kg', 'Fresh milk 1 l', 'Cups 350 ml', 'Condensed milk', 'Straws'][index % 5],
      quantity: ((index * 7) % 40) + 2,
      delivered_on: new Date(Date.UTC(2026, 11, 28 - (index % 28))).toISOString().slice(0, 10),
      complete: index % 9 !== 0,
    })),
  })
}

/** A dataset with forty columns and a hundred rows. */
function tastings(): StoredDataset {
  const aspects = ['aroma', 'acidity', 'body', 'sweetness', 'aftertaste', 'balance']
  const scores = aspects.flatMap((aspect) =>
    [1, 2, 3, 4, 5, 6].map((taster) =>
      field(`${aspect}_${taster}`, `${aspect[0]?.toUpperCase()}${aspect.slice(1)} ${taster}`, 'number'),
    ),
  )
  return dataset({
    slug: 'tastings',
    name: 'Cup tastings',
    description: 'Six tasters, six aspects: every roast before it is sold.',
    fields: [
      field('roast', 'Roast', 'text', { required: true }),
      field('tasted_on', 'Tasted on', 'date'),
      field('verdict', 'Verdict', 'enum', { options: ['Sell', 'Blend', 'Reject'] }),
      field('remarks', 'Remarks', 'long_text'),
      ...scores,
    ],
    records: Array.from({ length: 100 }, (_, index) => ({
      roast: `Roast ${2600 + index}`,
      tasted_on: new Date(Date.UTC(2026, 8, 1 + index)).toISOString().slice(0, 10),
      verdict: ['Sell', 'Sell', 'Blend', 'Reject'][index % 4],
      remarks: index % 3 ? 'Chocolate, a little smoke, long finish.' : null,
      ...Object.fromEntries(scores.map(({ key }, place) => [key, 60 + ((index * 13 + place * 7) % 40)])),
    })),
  })
}

const SMALL = [
  ...['Allergens', 'Branch opening hours', 'Catering requests', 'Complaints', 'Coupon codes', 'Delivery zones'],
  ...['Event calendar', 'Franchise leads', 'Gift cards', 'Holiday shifts', 'Ingredient prices', 'Job applicants'],
  ...['Loyalty tiers', 'Machine maintenance', 'Menu translations', 'Newsletter topics', 'Opening checklists'],
  ...['Partner hotels', 'Recipes', 'Refund reasons', 'Seasonal drinks', 'Staff training', 'Wi-Fi vouchers'],
]

function small(name: string, index: number): StoredDataset {
  return dataset({
    slug: slugify(name),
    name,
    description: '',
    isArchived: index % 7 === 3,
    fields: [field('title', 'Title', 'text', { required: true }), field('value', 'Value', 'text')],
    records: Array.from({ length: (index * 5) % 13 }, (_, place) => ({
      title: `${name} ${place + 1}`,
      value: place % 2 ? 'open' : 'done',
    })),
  })
}

function dataset(given: {
  slug: string
  name: string
  description: string
  isArchived?: boolean
  fields: AIDataField[]
  records: Record<string, unknown>[]
}): StoredDataset {
  const { isArchived = false, records, ...rest } = given
  return {
    ...rest,
    id: `dataset-${rest.slug}`,
    status: isArchived ? 'archived' : 'active',
    archived_at: isArchived ? '2026-11-20T09:15:00Z' : null,
    records: records.map((payload, index) => ({
      id: `${rest.slug}-${index + 1}`,
      revision: 1,
      status: 'active',
      payload,
    })),
  }
}

function field(key: string, name: string, type: AIDataFieldType, more: Partial<AIDataField> = {}): AIDataField {
  return { key, name, type, description: '', required: false, sensitive: false, archived: false, options: [], ...more }
}
