import { orderEditPath, productPath, ROUTES } from '../../app/renderer/foundation/routes'
import { orders } from '../../backend/areas/orders'
import { products } from '../../backend/areas/products'
import type { LocalBackend } from '../../backend/server'
import { click, type FormEntry, fill } from './form'

const PRODUCT = productPath('cf-dua')
const coconut = (backend: LocalBackend) => backend.stateOf(products).products.find(({ sku }) => sku === 'CF-DUA')

export const commerceForms: Record<string, FormEntry> = {
  'new order': { path: ROUTES.ORDER_CREATE, field: 'Recipient Name' },
  order: {
    path: orderEditPath('5f3a91c0-0d2b-4c57-9a41-000000000000'),
    field: 'Recipient Name',
    numberFieldCount: 12,
    date: 'Estimated Delivery Date',
    save: 'Save Changes',
    request: 'PATCH /v1/orders/:id',
    stored: {
      record: (backend) => backend.stateOf(orders).orders[0],
      value: 'recipient.recipient_name',
      rows: {
        async add(page) {
          await click(page, '-- Chọn sản phẩm --')
          await click(page, (page) => page.getByRole('option').first())
          for (const _ of ['sold', 'a gift']) {
            await click(page, 'Variant')
            await click(page, (page) => page.getByRole('option').last())
            await click(page, 'Add Product')
          }
        },
        write: (page, number) =>
          page
            .getByLabel(/^Quantity/)
            .last()
            .fill(number),
        list: (backend) => backend.stateOf(orders).orders[0]?.items,
      },
      hasRevision: true,
      colleague: {
        theirs: { recipient: { recipient_name: 'Mai', address: '7 Trần Phú', commune: 'Hải Châu' } },
        type: (page) => fill(page, 'Phone Number', '0902'),
        mine: { recipient: { recipient_phone: '0902' } },
      },
    },
  },
  'new product': {
    path: ROUTES.PRODUCT_CATALOG,
    open: ['New product'],
    field: 'Name',
    initialFocus: 'Name',
    save: 'Create Product',
    request: 'POST /v1/product-catalog/products',
    fillRequired: () => Promise.resolve(),
  },
  'new sync connection': {
    path: ROUTES.PRODUCT_CATALOG,
    open: [/^Sales data sync/, 'Add sync connection'],
    field: 'Store or account ID',
    numberFieldCount: 1,
    save: 'Create connection',
  },
  'bulk update of products': {
    path: ROUTES.PRODUCT_CATALOG,
    open: ['Select Egg coffee', 'Quick bulk update'],
    field: 'New category',
    numberFieldCount: 1,
    save: 'Preview and update',
  },
  product: {
    path: PRODUCT,
    open: ['Information', 'Edit information'],
    field: 'Name',
    save: 'Save changes',
    request: 'PATCH /v1/product-catalog/products/:id',
    stored: {
      record: coconut,
      value: 'name',
      hasRevision: true,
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
    path: PRODUCT,
    open: ['Add manual variant'],
    field: 'Variant Code',
    numberFieldCount: 7,
    save: 'Thêm mẫu mã',
  },
  'variant of a product': {
    path: PRODUCT,
    open: ['Information', (page) => page.getByRole('row').nth(1).getByRole('button', { name: 'Sửa' })],
    field: 'Barcode',
    numberFieldCount: 7,
    // If the button is disabled, its name also contains the reason.
    save: /^Lưu/,
    request: 'PATCH /v1/product-catalog/products/:id/variants/:variantId',
    stored: {
      record: (backend) => coconut(backend)?.variants[1],
      value: 'barcode',
      hasRevision: true,
      colleague: {
        theirs: {
          price_minor: 61_000,
          retail_details: { weight: 300, wholesale_price: [{ quantity: 10, price: 50_000 }] },
        },
        async type(page) {
          await fill(page, 'Barcode', '893')
          await click(page, '(+) Add Wholesale')
          await click(page, 'Add wholesale tier')
          await fill(page, 'Quantity from', '50')
          await fill(page, 'Wholesale Price', '45.000')
          await click(page, 'Xác nhận & Lưu')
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
    path: PRODUCT,
    open: ['(+) Thêm sỉ', 'Add wholesale tier'],
    field: 'Wholesale Price',
    numberFieldCount: 2,
    save: 'Xác nhận & Lưu',
    request: 'PATCH /v1/product-catalog/products/:id/variants/:variantId',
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
    path: PRODUCT,
    open: [/^Apply bulk price/],
    field: 'Retail Price',
    numberFieldCount: 1,
    save: 'Áp dụng',
  },
  'new option of a product': { path: PRODUCT, open: ['Add new option'], field: 'Option name' },
  'option of a product': {
    path: PRODUCT,
    open: ['Information', 'Sửa'],
    field: 'Option name',
    save: 'Lưu',
    request: 'PATCH /v1/product-catalog/products/:id/options/:optionId',
    stored: {
      record: (backend) => coconut(backend)?.options[0],
      value: 'label',
      colleague: {
        theirs: { sort_order: 3, status: 'inactive' },
        type: (page) => fill(page, 'Option name', 'Cup'),
        mine: { label: 'Cup' },
      },
    },
  },
  'value of an option': {
    path: PRODUCT,
    open: ['Information', /^Sửa ./],
    field: 'Tên hiển thị',
    save: 'Lưu',
    request: 'PATCH /v1/product-catalog/products/:id/options/:optionId/values/:valueId',
    stored: {
      record: (backend) => coconut(backend)?.options[0]?.values[0],
      value: 'display_value',
      colleague: {
        theirs: { sort_order: 3, status: 'inactive' },
        type: (page) => fill(page, 'Tên hiển thị', 'Small'),
        mine: { display_value: 'Small' },
      },
    },
  },
  'notes of a product': {
    path: PRODUCT,
    open: [/^Notes/, 'Chỉnh sửa'],
    field: 'Ghi chú nội bộ',
    save: 'Lưu thay đổi',
    request: 'PATCH /v1/product-catalog/products/:id',
    stored: {
      record: coconut,
      value: 'retail_details.note',
      hasRevision: true,
      colleague: {
        theirs: { name: 'Coco', retail_details: { type: 'product', tags: ['new'], keyword: 'dua' } },
        type: (page) => fill(page, 'Ghi chú nội bộ', 'Thaw first'),
        mine: { retail_details: { note: 'Thaw first' } },
      },
    },
  },
  'photo of a product': {
    path: PRODUCT,
    open: [/^Media/, 'Sửa'],
    field: 'Mô tả ảnh (Alt text)',
    numberFieldCount: 1,
    save: 'Save changes',
    request: 'PATCH /v1/product-catalog/media/:mediaId',
    stored: {
      record: (backend) => coconut(backend)?.media[0],
      value: 'alt_text',
      hasRevision: true,
      colleague: {
        theirs: { delivery_policy: 'internal_only', sort_order: 4 },
        type: (page) => fill(page, 'Mô tả ảnh (Alt text)', 'A glass'),
        mine: { alt_text: 'A glass' },
      },
    },
  },
  'test question about a product': {
    path: PRODUCT,
    open: [/^AI & Knowledge/],
    field: 'Agent test console',
    hasNoLeaveWarning: true,
  },
}
