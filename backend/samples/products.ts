import type {
  Availability,
  MediaRole,
  OptionKind,
  Product,
  ProductMedia,
  ProductOption,
  ProductVariant,
} from '@/commerce/products/product'

/** A product as it is stored. Its readiness is computed for each response. */
export type StoredProduct = Omit<Product, 'readiness'>

interface Sample extends Partial<Omit<StoredProduct, 'options' | 'variants' | 'media' | 'attributes'>> {
  sku: string
  name: string
  category: string
  unit?: string
  /** In the smallest unit of the currency, without the surcharges of option values. */
  price: number
  currency?: string
  stock?: Availability
  options?: { kind: OptionKind; label: string; values: Record<string, number> }[]
  /** The role of each photo, or its role and the option value that it shows. */
  photos?: (MediaRole | [MediaRole, string])[]
  days?: number
}

const DAY = 86_400_000
const ago = (days: number) => new Date(Date.now() - days * DAY).toISOString()

const SIZES = { kind: 'size', label: 'Size', values: { S: 0, M: 6000, L: 12_000 } } as const
const SERVED = { kind: 'custom', label: 'Served', values: { Hot: 0, Iced: 4000 } } as const
const WEIGHTS = { kind: 'size', label: 'Weight', values: { '250 g': 0, '500 g': 125_000, '1 kg': 360_000 } } as const
const GRINDS = { kind: 'custom', label: 'Grind', values: { 'Whole beans': 0, Phin: 0, Espresso: 0 } } as const

const drink = (sku: string, name: string, price: number, more: Partial<Sample> = {}): Sample => ({
  sku,
  name,
  price,
  category: 'Drinks',
  brand: 'Lotus Coffee',
  unit: 'cup',
  options: [SIZES],
  photos: ['primary'],
  ...more,
})
const beans = (sku: string, name: string, price: number, more: Partial<Sample> = {}): Sample => ({
  sku,
  name,
  price,
  category: 'Beans',
  brand: 'Lotus Roastery',
  unit: 'bag',
  options: [WEIGHTS, GRINDS],
  photos: ['primary', 'detail'],
  ...more,
})
const gear = (sku: string, name: string, price: number, more: Partial<Sample> = {}): Sample => ({
  sku,
  name,
  price,
  category: 'Gear',
  unit: 'piece',
  photos: ['primary'],
  ...more,
})

/** Newest first. */
const LOTUS_COFFEE: Sample[] = [
  drink('CF-TET', 'Tết plum latte', 65_000, {
    status: 'draft',
    days: 1,
    photos: [],
    description:
      'Espresso, steamed milk and plum syrup. Only from the twentieth of the last month until the full moon.',
  }),
  gear('GR-PHIN-CU', 'Copper phin filter', 420_000, {
    status: 'draft',
    days: 2,
    brand: 'Huế Copper Works',
    options: [{ kind: 'size', label: 'Size', values: { '120 ml': 0, '200 ml': 60_000 } }],
  }),
  drink('CF-SUADA', 'Iced milk coffee', 39_000, {
    days: 3,
    aliases: ['Cà phê sữa đá', 'Nâu đá'],
    retail_details: {
      type: 'product',
      tags: ['bestseller', 'summer', 'signature'],
      measure_group: 'cup',
      keyword: 'ca phe sua da, nau da, iced coffee',
      note: 'Condensed milk goes in first. Count the cans on Sunday evening.',
      note_product: 'Stir before drinking.',
    },
    description:
      'Dark robusta from Buôn Ma Thuột, dripped through a phin over condensed milk and poured on ice. Strong and sweet.',
    photos: ['primary', 'gallery', ['detail', 'L']],
  }),
  drink('CF-DUA', 'Coconut coffee', 55_000, {
    days: 4,
    aliases: ['Cà phê cốt dừa'],
    retail_details: { type: 'product', tags: ['bestseller'] },
    description: 'Espresso over frozen coconut cream. Contains no dairy.',
  }),
  drink('CF-TRUNG', 'Egg coffee', 49_000, {
    days: 5,
    aliases: ['Cà phê trứng'],
    options: [SERVED],
    description: 'Whipped egg yolk and honey on a short black coffee. Not for people who avoid raw egg.',
  }),
  drink('CF-MUOI', 'Salt coffee', 45_000, { days: 6, aliases: ['Cà phê muối'], options: [SERVED] }),
  drink('CF-BACXIU', 'Bạc xỉu', 42_000, { days: 7, options: [SIZES, SERVED] }),
  drink('CF-DEN', 'Black coffee', 32_000, { days: 8, aliases: ['Cà phê đen'], options: [SIZES, SERVED] }),
  drink('CF-LATTE', 'Latte', 52_000, { days: 9, options: [SIZES, SERVED] }),
  drink('CF-CAPPU', 'Cappuccino', 52_000, { days: 9 }),
  drink('CF-COLD', 'Cold brew with orange', 59_000, { days: 10, stock: 'low_stock' }),
  drink('TE-DAO', 'Peach tea with lemongrass', 49_000, {
    days: 11,
    aliases: ['Trà đào cam sả'],
    retail_details: { type: 'product', tags: ['bestseller', 'summer'] },
  }),
  drink('TE-SEN', 'Lotus tea', 45_000, { days: 12, aliases: ['Trà sen'], options: [SERVED] }),
  drink('TE-VAI', 'Lychee tea', 49_000, { days: 13, stock: 'out_of_stock' }),
  drink('TE-MATCHA', 'Matcha latte', 59_000, { days: 14, options: [SIZES, SERVED] }),
  drink('SD-YAOURT', 'Yoghurt with coffee', 48_000, { days: 15, status: 'inactive' }),
  beans('BN-CAUDAT', 'Cầu Đất arabica', 145_000, {
    days: 16,
    retail_details: { type: 'product', tags: ['single origin', 'washed'], measure_group: 'bag' },
    description: 'Washed arabica from 1,600 m. Plum, brown sugar, a clean finish. Roasted on Tuesdays.',
    photos: ['primary', 'gallery', ['detail', '1 kg'], 'size_chart'],
  }),
  beans('BN-SONLA', 'Sơn La honey', 165_000, { days: 17 }),
  beans('BN-KHESANH', 'Khe Sanh natural', 175_000, { days: 18, stock: 'low_stock' }),
  beans('BN-BMT', 'Buôn Ma Thuột robusta', 95_000, { days: 19 }),
  beans('BN-HOUSE', 'House blend', 110_000, { days: 20, retail_details: { type: 'product', tags: ['bestseller'] } }),
  beans('BN-DECAF', 'Decaf from Cầu Đất', 185_000, { days: 21, stock: 'preorder', options: [WEIGHTS] }),
  beans('BN-DRIP', 'Drip bags', 89_000, {
    days: 22,
    unit: 'box',
    options: [{ kind: 'size', label: 'Box', values: { '7 bags': 0, '14 bags': 76_000, '30 bags': 230_000 } }],
  }),
  gear('GR-PHIN', 'Phin filter', 65_000, {
    days: 24,
    retail_details: { type: 'accessory', tags: ['gift'] },
    options: [{ kind: 'size', label: 'Size', values: { '120 ml': 0, '200 ml': 15_000, '500 ml': 45_000 } }],
  }),
  gear('GR-V60', 'Ceramic dripper', 320_000, {
    days: 25,
    brand: 'Bát Tràng Pottery',
    options: [{ kind: 'color', label: 'Colour', values: { White: 0, 'Celadon green': 20_000, 'Indigo blue': 20_000 } }],
    photos: ['primary', ['swatch', 'White'], ['swatch', 'Celadon green'], ['swatch', 'Indigo blue']],
  }),
  gear('GR-GRIND', 'Hand grinder', 890_000, { days: 26, stock: 'low_stock' }),
  gear('GR-KETTLE', 'Gooseneck kettle', 1_150_000, { days: 27 }),
  gear('GR-SCALE', 'Brewing scale', 690_000, { days: 28, stock: 'out_of_stock' }),
  gear('GR-FILTER', 'Paper filters, 100 pieces', 95_000, { days: 29, unit: 'pack' }),
  gear('GR-CUP', 'Stoneware cup', 180_000, {
    days: 30,
    brand: 'Bát Tràng Pottery',
    options: [
      {
        kind: 'color',
        label: 'Colour',
        values: { White: 0, 'Celadon green': 15_000, 'Indigo blue': 15_000, Black: 0 },
      },
      { kind: 'size', label: 'Size', values: { '180 ml': 0, '250 ml': 30_000, '350 ml': 60_000 } },
    ],
  }),
  gear('GR-TUMBLER', 'Steel tumbler', 350_000, {
    days: 31,
    options: [{ kind: 'color', label: 'Colour', values: { Steel: 0, Green: 0, Sand: 0 } }],
  }),
  gear('GR-APRON', 'Barista apron', 290_000, {
    days: 32,
    category: 'Clothing',
    options: [
      { kind: 'material', label: 'Material', values: { Cotton: 0, Linen: 80_000 } },
      { kind: 'size', label: 'Size', values: { S: 0, M: 0, L: 0, XL: 20_000 } },
    ],
  }),
  gear('GF-TEE', 'T-shirt "Slow drip"', 240_000, {
    days: 33,
    category: 'Clothing',
    options: [
      { kind: 'color', label: 'Colour', values: { Cream: 0, Black: 0 } },
      { kind: 'size', label: 'Size', values: { S: 0, M: 0, L: 0, XL: 0 } },
    ],
  }),
  gear('GF-BOX', 'Gift box: beans, phin and cup', 390_000, {
    days: 34,
    category: 'Gifts',
    unit: 'box',
    retail_details: { type: 'LOT', tags: ['gift', 'Tết'], note: 'Packed on order. Needs a day.' },
  }),
  gear('GF-CARD-USD', 'Gift card for friends abroad', 2500, {
    days: 35,
    category: 'Gifts',
    unit: 'card',
    currency: 'USD',
    options: [{ kind: 'custom', label: 'Value', values: { $25: 0, $50: 2500, $100: 7500 } }],
    description: 'Sent by e-mail, good in all ten shops for a year.',
  }),
  gear('SV-CLASS', 'Home brewing class', 450_000, {
    days: 36,
    category: 'Classes',
    unit: 'seat',
    retail_details: { type: 'service' },
  }),
  gear('SV-CUPPING', 'Cupping with the roaster', 250_000, {
    days: 37,
    category: 'Classes',
    unit: 'seat',
    status: 'inactive',
    retail_details: { type: 'service' },
  }),
]

const TRASH: Sample[] = [
  drink('CF-PUMPKIN', 'Pumpkin latte', 62_000, { days: 90, status: 'inactive' }),
  gear('GR-MUG-2019', 'Anniversary mug 2019', 150_000, { days: 400 }),
  gear('GF-TOTE', 'Tote bag', 120_000, { days: 210, photos: [] }),
]

/** This product can't be deleted permanently, because three other products use its photos. */
export const SHARED_PHOTOS_SKU = 'GR-MUG-2019'

export function lotusCoffeeProducts(): StoredProduct[] {
  const trashed = TRASH.map((sample, index) => {
    const product = storeSample(sample)
    return {
      ...product,
      status: 'deleted' as const,
      status_before_delete: product.status,
      deleted_at: ago(index * 3 + 1),
    }
  })
  return [...LOTUS_COFFEE.map(storeSample), ...trashed]
}

export function riverBooksProducts(): StoredProduct[] {
  return [
    storeSample({
      sku: 'BK-KIEU',
      name: 'The Tale of Kiều',
      category: 'Classics',
      price: 168_000,
      photos: ['primary'],
    }),
    storeSample({ sku: 'BK-DEMEN', name: 'Diary of a Cricket', category: 'Children', price: 89_000, status: 'draft' }),
  ]
}

function storeSample(sample: Sample): StoredProduct {
  const { unit, price, currency = 'VND', stock = 'in_stock', options = [], photos = [], days = 30, ...fields } = sample
  const id = sample.sku.toLowerCase()
  const storedOptions = options.map(({ kind, label, values }, place): ProductOption => {
    const key = kind === 'custom' ? label.toLowerCase() : kind
    return {
      id: `${id}-${key}`,
      key,
      label,
      kind,
      sort_order: place,
      status: 'active',
      values: Object.keys(values).map((value, index) => ({
        id: `${id}-${key}-${index + 1}`,
        value,
        display_value: value,
        sort_order: index,
        status: 'active',
      })),
    }
  })

  const variant = (at: string, more: Partial<ProductVariant>): ProductVariant => ({
    id: `${id}-${at}`,
    variant_sku: sample.sku,
    price_minor: price,
    currency,
    availability_status: stock,
    status: 'active',
    is_default: false,
    attributes: {},
    selected_options: [],
    revision: 1,
    ...more,
  })
  const combinations = storedOptions.reduce<ProductOption['values'][]>(
    (made, { values }) => made.flatMap((chosen) => values.map((value) => [...chosen, value])),
    [[]],
  )
  const surcharge = (value: string) => options.find(({ values }) => value in values)?.values[value] ?? 0
  const ofOptions = combinations.map((chosen, index) =>
    variant(`v${index + 1}`, {
      variant_sku: [sample.sku, ...chosen.map(({ value }) => value.toUpperCase().replace(/[^A-Z0-9]/g, ''))].join('-'),
      price_minor: price + chosen.reduce((sum, { value }) => sum + surcharge(value), 0),
      selected_options: chosen.map(({ id: option_value_id, value }) => ({ option_value_id, value })),
    }),
  )

  const media = photos.map((photo, index): ProductMedia => {
    const [role, shown] = Array.isArray(photo) ? photo : [photo, undefined]
    const value = storedOptions.flatMap(({ values }) => values).find((one) => one.value === shown)
    return {
      id: `${id}-photo-${index + 1}`,
      role,
      scope_kind: value ? 'option_value' : 'product',
      option_value_ids: value && [value.id],
      alt_text: shown ? `${sample.name}, ${shown}` : sample.name,
      delivery_policy: role === 'size_chart' ? 'internal_only' : 'external_allowed',
      status: 'active',
      sort_order: index,
      revision: 1,
    }
  })

  return {
    id,
    status: 'active',
    revision: 1,
    created_at: ago(days),
    aliases: [],
    attributes: unit ? { unit } : {},
    ...fields,
    options: storedOptions,
    variants: [variant('default', { is_default: true }), ...(options.length > 0 ? ofOptions : [])],
    media,
  }
}
