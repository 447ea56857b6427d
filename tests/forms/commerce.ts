import { orderEditPath, productPath, ROUTES } from '../../app/renderer/foundation/routes'
import { orders } from '../../backend/areas/orders'
import { products } from '../../backend/areas/products'
import type { LocalBackend } from '../../backend/server'
import { type Form, fill, press } from './form'

const PRODUCT = productPath('cf-dua')
const coconut = (backend: LocalBackend) => backend.stateOf(products).products.find(({ sku }) => sku === 'CF-DUA')

export const commerceForms: Record<string, Form> = {
  'new order': { at: ROUTES.ORDER_CREATE, field: 'Recipient Name' },
  order: {
    at: orderEditPath('5f3a91c0-0d2b-4c57-9a41-000000000000'),
    field: 'Recipient Name',
    numbers: 12,
    date: 'Estimated Delivery Date',
    save: 'Save Changes',
    sends: 'PATCH /v1/orders/:id',
    stored: {
      record: (backend) => backend.stateOf(orders).orders[0],
      holds: 'recipient.recipient_name',
      rows: {
        async add(page) {
          await press(page, '-- Chọn sản phẩm --')
          await press(page, (at) => at.getByRole('option').first())
          for (const _ of ['sold', 'a gift']) {
            await press(page, 'Variant')
            await press(page, (at) => at.getByRole('option').last())
            await press(page, 'Add Product')
          }
        },
        write: (page, number) =>
          page
            .getByLabel(/^Quantity/)
            .last()
            .fill(number),
        list: (backend) => backend.stateOf(orders).orders[0]?.items,
      },
      isRevised: true,
      colleague: {
        theirs: { recipient: { recipient_name: 'Mai', address: '7 Trần Phú', commune: 'Hải Châu' } },
        type: (page) => fill(page, 'Phone Number', '0902'),
        mine: { recipient: { recipient_phone: '0902' } },
      },
    },
  },
  'new product': {
    at: ROUTES.PRODUCT_CATALOG,
    open: ['New product'],
    field: 'Name',
    begins: 'Name',
    save: 'Create Product',
    sends: 'POST /v1/product-catalog/products',
    creates: () => Promise.resolve(),
  },
  'new sync connection': {
    at: ROUTES.PRODUCT_CATALOG,
    open: [/^Sales data sync/, 'Add sync connection'],
    field: 'Store or account ID',
    numbers: 1,
    save: 'Create connection',
  },
  'many products': {
    at: ROUTES.PRODUCT_CATALOG,
    open: ['Select Egg coffee', 'Quick bulk update'],
    field: 'New category',
    numbers: 1,
    save: 'Preview and update',
  },
  product: {
    at: PRODUCT,
    open: ['Information', 'Edit information'],
    field: 'Name',
    save: 'Save changes',
    sends: 'PATCH /v1/product-catalog/products/:id',
    stored: {
      record: coconut,
      holds: 'name',
      isRevised: true,
      colleague: {
        theirs: {
          category: 'Iced',
          aliases: ['Coco', 'Cà phê dừa'],
          retail_details: { type: 'product', tags: ['new'] },
        },
        type: (page) => fill(page, 'Brand', 'Lotus Bar'),
        mine: { brand: 'Lotus Bar' },
      },
    },
  },
  'new variant of a product': {
    at: PRODUCT,
    open: ['Add manual variant'],
    field: 'Variant Code',
    numbers: 7,
    save: 'Thêm mẫu mã',
  },
  'variant of a product': {
    at: PRODUCT,
    open: ['Information', (page) => page.getByRole('row').nth(1).getByRole('button', { name: 'Sửa' })],
    field: 'Barcode',
    numbers: 7,
    // The name changes while the button is disabled.
    save: /^Lưu/,
    sends: 'PATCH /v1/product-catalog/products/:id/variants/:variantId',
    stored: {
      record: (backend) => coconut(backend)?.variants[1],
      holds: 'barcode',
      isRevised: true,
      colleague: {
        theirs: {
          price_minor: 61_000,
          retail_details: { weight: 300, wholesale_price: [{ quantity: 10, price: 50_000 }] },
        },
        async type(page) {
          await fill(page, 'Barcode', '893')
          await press(page, '(+) Add Wholesale')
          await press(page, 'Add wholesale tier')
          await fill(page, 'Quantity from', '50')
          await fill(page, 'Wholesale Price', '45.000')
          await press(page, 'Xác nhận & Lưu')
        },
        mine: { barcode: '893' },
        both: {
          retail_details: {
            wholesale_price: [
              { quantity: 10, price: 50_000 },
              { quantity: 50, price: 45_000 },
            ],
          },
        },
      },
    },
  },
  'wholesale prices of a variant': {
    at: PRODUCT,
    open: ['(+) Thêm sỉ', 'Add wholesale tier'],
    field: 'Wholesale Price',
    numbers: 2,
    save: 'Xác nhận & Lưu',
    sends: 'PATCH /v1/product-catalog/products/:id/variants/:variantId',
    stored: {
      record: (backend) => coconut(backend)?.variants[0],
      rows: {
        add: (page) => fill(page, 'Wholesale Price', '45.000'),
        write: (page, number) => fill(page, 'Quantity from', number),
        list: (backend) =>
          coconut(backend)?.variants.flatMap(({ retail_details }) => retail_details?.wholesale_price ?? []),
      },
    },
  },
  'prices of all variants': {
    at: PRODUCT,
    open: [/^Apply bulk price/],
    field: 'Retail Price',
    numbers: 1,
    save: 'Áp dụng',
  },
  'new option of a product': { at: PRODUCT, open: ['Add new option'], field: 'Option name' },
  'option of a product': {
    at: PRODUCT,
    open: ['Information', 'Sửa'],
    field: 'Option name',
    save: 'Lưu',
    sends: 'PATCH /v1/product-catalog/products/:id/options/:optionId',
    stored: {
      record: (backend) => coconut(backend)?.options[0],
      holds: 'label',
      colleague: {
        theirs: { sort_order: 3, status: 'inactive' },
        type: (page) => fill(page, 'Option name', 'Cup'),
        mine: { label: 'Cup' },
      },
    },
  },
  'value of an option': {
    at: PRODUCT,
    open: ['Information', /^Sửa ./],
    field: 'Tên hiển thị',
    save: 'Lưu',
    sends: 'PATCH /v1/product-catalog/products/:id/options/:optionId/values/:valueId',
    stored: {
      record: (backend) => coconut(backend)?.options[0]?.values[0],
      holds: 'display_value',
      colleague: {
        theirs: { sort_order: 3, status: 'inactive' },
        type: (page) => fill(page, 'Tên hiển thị', 'Small'),
        mine: { display_value: 'Small' },
      },
    },
  },
  'notes of a product': {
    at: PRODUCT,
    open: [/^Notes/, 'Chỉnh sửa'],
    field: 'Ghi chú nội bộ',
    save: 'Lưu thay đổi',
    sends: 'PATCH /v1/product-catalog/products/:id',
    stored: {
      record: coconut,
      holds: 'retail_details.note',
      isRevised: true,
      colleague: {
        theirs: { name: 'Coco', retail_details: { type: 'product', tags: ['new'], keyword: 'dua' } },
        type: (page) => fill(page, 'Ghi chú nội bộ', 'Thaw first'),
        mine: { retail_details: { note: 'Thaw first' } },
      },
    },
  },
  'photo of a product': {
    at: PRODUCT,
    open: [/^Media/, 'Sửa'],
    field: 'Mô tả ảnh (Alt text)',
    numbers: 1,
    save: 'Save changes',
    sends: 'PATCH /v1/product-catalog/media/:mediaId',
    stored: {
      record: (backend) => coconut(backend)?.media[0],
      holds: 'alt_text',
      isRevised: true,
      colleague: {
        theirs: { delivery_policy: 'internal_only', sort_order: 4 },
        type: (page) => fill(page, 'Mô tả ảnh (Alt text)', 'A glass'),
        mine: { alt_text: 'A glass' },
      },
    },
  },
  'question to the catalogue': {
    at: PRODUCT,
    open: [/^AI & Knowledge/],
    field: 'Agent test console',
    isQuestion: true,
  },
}
