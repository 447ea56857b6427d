import type { ImportPreview } from '@/commerce/products/use-catalog-import'

/** The prepared preview for all workbooks: two sheets. */
export function workbookPreview(): ImportPreview {
  return {
    operation_id: '',
    total_rows: 0,
    media_items: [],
    sheets: [
      {
        id: 'menu',
        sheet_name: 'Summer menu',
        total_rows: 3,
        target_mode: 'upsert',
        headers: ['SKU', 'Name', 'Size', 'Price', 'Story', 'Allergens'],
        sample_rows: [
          [
            'CF-COCO-ICE',
            'Iced coconut coffee',
            'M',
            59_000,
            'Frozen coconut cream under espresso.',
            'Contains no dairy.',
          ],
          [
            'CF-COCO-ICE',
            'Iced coconut coffee',
            'L',
            65_000,
            'Frozen coconut cream under espresso.',
            'Contains no dairy.',
          ],
          ['TE-MELON', 'Melon tea', 'M', 49_000, 'Green tea with melon from Sơn La.', null],
        ],
        mapping: {
          SKU: 'product_sku',
          Name: 'product_name',
          Size: 'option:size',
          Price: 'price',
          Story: 'description',
          Allergens: 'description',
        },
      },
      {
        id: 'suppliers',
        sheet_name: '',
        total_rows: 2,
        target_mode: 'skip',
        headers: ['Supplier', 'Phone'],
        sample_rows: [
          ['Cầu Đất farm', '0263 355 0101'],
          ['Bát Tràng Pottery', '024 3874 0202'],
        ],
        mapping: {},
      },
    ],
  }
}

/** The prepared preview for all ZIP files: a sheet with pictures. */
export function bundlePreview(): ImportPreview {
  return {
    operation_id: '',
    total_rows: 0,
    sheets: [
      {
        id: 'gear',
        sheet_name: 'products.csv',
        total_rows: 2,
        target_mode: 'upsert',
        headers: ['product_sku', 'product_name', 'capacity', 'price'],
        sample_rows: [
          ['GR-CARAFE', 'Glass carafe', '600 ml', 280_000],
          ['GR-CARAFE', 'Glass carafe', '900 ml', 340_000],
        ],
        mapping: {
          product_sku: 'product_sku',
          product_name: 'product_name',
          capacity: 'option:capacity',
          price: 'price',
        },
      },
    ],
    media_items: [
      {
        id: 'media-1',
        archive_entry_key: 'photos/GR-CARAFE.jpg',
        match_status: 'exact',
        product_sku_hint: 'GR-CARAFE',
        proposed_assignment: { product_sku: 'GR-CARAFE', role: 'primary' },
      },
      {
        id: 'media-2',
        archive_entry_key: 'photos/carafe-detail.jpg',
        match_status: 'ambiguous',
        variant_sku_hint: 'GR-CARAFE-600',
      },
      { id: 'media-3', archive_entry_key: 'photos/IMG_2041.jpg', match_status: 'unmatched' },
    ],
  }
}
