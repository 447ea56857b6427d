import type {
  KnowledgeEntity,
  KnowledgeFacts,
  KnowledgeReviewItem,
  KnowledgeSource,
  KnowledgeStatus,
  KnowledgeVersion,
} from '@/knowledge/sources/knowledge-source'

/** A source with its versions, its facts and the state of its processing. */
export interface StoredSource {
  source: KnowledgeSource
  content: string
  /** Oldest first. */
  versions: (KnowledgeVersion & { content: string })[]
  facts: KnowledgeFacts
  /** The time when the processing started. It takes some seconds. */
  processingSince?: number
  /** The error that the processing ended with. */
  failure?: Pick<NonNullable<KnowledgeStatus['job_summary']>, 'status' | 'last_error_code'>
}

const HOUR = 3_600_000
const ago = (hours: number) => new Date(Date.now() - hours * HOUR).toISOString()

interface Sample extends Partial<Omit<KnowledgeSource, 'metadata'>> {
  title: string
  content?: string
  metadata?: KnowledgeSource['metadata']
  failure?: StoredSource['failure']
  facts?: KnowledgeFacts
}

export function storeSample(sample: Sample, index: number): StoredSource {
  const { content = `${sample.title}. Ask the shop manager for the latest copy.`, failure, facts, ...given } = sample
  const id = `source-${index + 1}`
  const time = ago(5 + index * 9)
  const source: KnowledgeSource = {
    id,
    source_kind: 'text',
    source_type: given.source_kind === 'workspace_file' ? 'workspace' : 'note',
    status: 'active',
    canonical_ref: `note/${id}`,
    current_version_id: `${id}-v1`,
    updated_at: time,
    ...given,
  }
  const version = {
    id: `${id}-v1`,
    title: source.title,
    version_number: 1,
    created_at: time,
    state: 'current',
    content,
  }
  return { source, content, versions: [version], facts: facts ?? {}, failure }
}

const COMPANY: KnowledgeEntity = { id: 'entity-lotus', name: 'Lotus Coffee', entity_kind: 'organisation' }
const DA_LAT: KnowledgeEntity = { id: 'entity-dalat', name: 'Đà Lạt roastery', entity_kind: 'place' }
const ARABICA: KnowledgeEntity = {
  id: 'entity-arabica',
  name: 'Cầu Đất Arabica',
  entity_kind: 'product',
  description: 'Washed, from 1,600 m',
}

const note = (title: string, content: string, more?: Partial<Sample>): Sample => ({ title, content, ...more })
const savedFile = (path: string, title: string, more?: Partial<Sample>): Sample => ({
  title,
  source_kind: 'workspace_file',
  canonical_ref: path,
  ...more,
})
const upload = (mediaRef: string, title: string, more?: Partial<Sample>): Sample => ({
  title,
  source_kind: 'attachment',
  source_type: 'attachment',
  canonical_ref: mediaRef,
  media_ref: mediaRef,
  metadata: { delivery_policy: 'internal_only' },
  ...more,
})

const SHOPS = ['Hội An', 'Huế', 'Nha Trang', 'Cần Thơ', 'Hải Phòng', 'Vũng Tàu', 'Quy Nhơn', 'Đà Lạt', 'Buôn Ma Thuột']

export const lotusCoffeeSources: Sample[] = [
  note('Refunds and remade drinks', 'A drink that is wrong is made again at once. Money goes back within 24 hours.', {
    summary: 'When a drink is remade and when money goes back.',
  }),
  note('Our beans', 'Lotus Coffee roasts Cầu Đất Arabica and Buôn Hồ Robusta in Đà Lạt every Tuesday and Friday.', {
    summary: 'Where the beans come from and when they are roasted.',
    facts: {
      entities: [COMPANY, DA_LAT, ARABICA],
      relations: [
        { id: 'r1', relation_kind: 'operates', source_entity_id: COMPANY.id, target_entity_id: DA_LAT.id },
        { id: 'r2', relation_kind: 'sells', source_entity_id: COMPANY.id, target_entity_id: ARABICA.id },
      ],
    },
  }),
  note('Giờ mở cửa', 'Các cửa hàng mở cửa từ 6:30 đến 22:30, thứ Bảy và Chủ nhật đến 23:00.'),
  note('Thẻ thành viên', 'Mỗi 10.000 đồng được 1 điểm. 100 điểm đổi một ly cà phê sữa đá.'),
  note('Allergens', 'Oat milk, almond syrup and pistachio cake contain gluten or nuts. Ask before adding a topping.'),
  note('Delivery areas', 'We deliver within 5 km of each shop. Free from 200,000 đồng.', { status: 'stale' }),
  note('Đặt bàn', 'Nhận đặt bàn cho nhóm từ 6 người, giữ bàn 15 phút.'),
  note('Wi-Fi for guests', 'The network is LotusGuest. The password stands on the receipt and changes every Monday.'),
  upload('', 'Tết menu', {
    summary: 'Drinks and prices for the Tết season.',
    metadata: {
      annotation: 'Prices are good until the 15th day of the first month.',
      delivery_policy: 'external_allowed',
    },
  }),
  upload('5c0d7a52-9d3e-4b8c-8a43-2f1f3b8e6a10', 'Franchise contract 2025', {
    metadata: { delivery_policy: 'never' },
    failure: { status: 'failed', last_error_code: 'provider_billing' },
    status: 'failed',
  }),
  upload('9a1b6c44-7f20-4e15-b3a7-6d5e4c3b2a11', 'Hygiene certificate', { status: 'missing' }),
  savedFile('training/complaints.md', 'Khi khách phàn nàn', {
    content: 'Lắng nghe, xin lỗi, đổi ly mới hoặc hoàn tiền.',
  }),
  savedFile('menu/prices.csv', 'Price list', { content: 'Peach tea 49,000. Coconut coffee 55,000.' }),
  savedFile('operations/machines/offers.csv', 'Offers for espresso machines', {
    failure: { status: 'retryable', last_error_code: 'provider_rate_limited' },
    status: 'failed',
  }),
  note('Cà phê hạt Lotus 500 g', 'Arabica and Robusta, medium roast. 189,000 đồng.', {
    source_type: 'product_catalog_projection',
    managed_by: 'product_catalog',
  }),
  ...SHOPS.flatMap((town) => [
    note(`${town}: address and parking`, `Lotus Coffee ${town} has parking for motorbikes; cars park on the street.`),
    note(`${town}: dịp lễ`, `Cửa hàng ${town} mở cửa cả ngày lễ, phụ thu 10%.`),
    savedFile(`shops/${town}/team.md`, `${town}: team and shifts`),
    savedFile(`shops/${town}/suppliers.md`, `${town}: suppliers`),
  ]),
]

export const lotusCoffeeTrash: Sample[] = [
  ...Array.from({ length: 19 }, (_, index) =>
    note(`Tin khuyến mãi tuần ${index + 1}`, 'Mua 2 tặng 1 từ 14:00 đến 16:00.'),
  ),
  note('Old catalogue entry', 'Cold brew in bottles', { managed_by: 'product_catalog' }),
  savedFile('menu/2023.csv', 'Menu 2023', { deleted_by: 'legacy_unknown' }),
]

export const riverBooksSources: Sample[] = [
  note('Returns', 'Books can come back within 14 days, unread.'),
  note('Readings', 'Every first Friday at 19:00, free for members.'),
]

export const sampleReviews: KnowledgeReviewItem[] = [
  {
    id: 'review-1',
    entity_a: ARABICA,
    entity_b: { id: 'entity-cau-dat', name: 'Arabica Cầu Đất', entity_kind: 'product' },
    similarity: 0.94,
  },
  {
    id: 'review-2',
    entity_a: DA_LAT,
    entity_b: { id: 'entity-roastery', name: 'Xưởng rang Đà Lạt', entity_kind: 'place' },
    similarity: 0.81,
  },
  {
    id: 'review-3',
    entity_a: { id: 'entity-mai', name: 'Trần Thị Mai', entity_kind: 'person' },
    entity_b: { id: 'entity-mai-2', name: 'chị Mai (Huế)', entity_kind: 'person', description: 'Shop manager' },
    similarity: 0.72,
  },
]
