import { beforeAll, expect, test } from 'vitest'
import { translator, translatorReady } from '@/foundation/texts/translator'
import type { ImportOperation, ImportPreview, ImportSheet } from '../use-catalog-import'
import {
  buildImportConfirmBody,
  importProgressPercent,
  mergeColumnValues,
  optionKeysOf,
  toProposal,
  unresolvedMedia,
  validateImportMapping,
} from './import-proposal'
import { describeImportTarget, normalizeCustomOptionKey } from './import-targets'

beforeAll(async () => {
  await translatorReady
  await translator.load()
})

const SHEET: ImportSheet = {
  id: 's',
  sheet_name: 'Menu',
  total_rows: 2,
  target_mode: 'upsert',
  headers: ['Code', 'Name', 'Text', 'Text 2', 'Cup', 'Price'],
  mapping: { Code: 'product_sku', Name: 'product_name', Price: 'price', Cup: 'option:cup_size', Text: 'unmapped' },
}
const PREVIEW: ImportPreview = { operation_id: 'o', total_rows: 2, sheets: [SHEET], media_items: [] }
const errors = (mapping: object, headers = SHEET.headers) =>
  validateImportMapping(
    toProposal({ ...PREVIEW, sheets: [{ ...SHEET, headers, mapping: { ...SHEET.mapping, ...mapping } }] }),
  )

test('a sheet needs a SKU and a name, and allows a single column for some targets', () => {
  expect(errors({})).toEqual([])
  expect(errors({ Text: 'description', 'Text 2': 'description' })).toEqual([])
  expect(errors({ Code: '', Name: 'unmapped' })).toEqual([
    'Sheet Menu has no product SKU mapping.',
    'Sheet Menu has no product name mapping.',
  ])
  expect(errors({ Text: 'price', 'Text 2': 'option:cup_size' })).toEqual([
    'Sheet Menu cannot merge multiple columns into ‘Price’.',
    'Sheet Menu cannot merge multiple columns into ‘Option: cup_size’.',
  ])
  // A column title can be the name of a member that every object inherits.
  expect(errors({}, [...SHEET.headers, 'constructor', '__proto__'])).toEqual([])
  // Columns with the same title share their target.
  expect(errors({}, [...SHEET.headers, 'Price'])).toEqual([])
  const skipped = toProposal({ ...PREVIEW, sheets: [{ ...SHEET, mapping: {}, target_mode: 'skip' }] })
  expect(validateImportMapping(skipped)).toEqual([])
})

test('the confirmed import omits unmapped columns and marks ignored pictures', () => {
  const media = [
    { id: 'a', archive_entry_key: 'a.jpg', match_status: 'exact', proposed_assignment: { product: 'x' } },
    { id: 'b', archive_entry_key: 'b.jpg', match_status: 'ambiguous' },
  ] as const
  const proposal = toProposal({ ...PREVIEW, media_items: [...media] })
  expect(unresolvedMedia(proposal).map(({ id }) => id)).toEqual(['b'])
  const decided = { ...proposal, ignoredIds: ['b'] }
  expect(unresolvedMedia(decided)).toEqual([])
  const { Text, ...mapping } = SHEET.mapping
  expect(buildImportConfirmBody(decided, 3)).toEqual({
    proposal_revision: 3,
    sheets: [{ sheet_id: 's', target_mode: 'upsert', mapping }],
    media_assignments: [
      { media_item_id: 'a', assignment: { product: 'x' }, ignored: false },
      { media_item_id: 'b', assignment: {}, ignored: true },
    ],
  })
})

test('describes targets and normalizes option keys', () => {
  expect(optionKeysOf(PREVIEW)).toEqual(['cup_size'])
  expect(normalizeCustomOptionKey('  Cup   Size ')).toBe('cup_size')
  expect(['', 'option:color', 'option:style', 'option:cup_size', 'price', 'shelf'].map(describeImportTarget)).toEqual([
    ...['Skip (Unmapped)', 'Option: Color', 'Option: Kiểu dáng', 'Option: cup_size', 'Price', 'shelf'],
  ])
})

test('merges the values of columns and calculates the progress', () => {
  const mapping = { Text: 'aliases', 'Text 2': 'aliases', Name: 'aliases' }
  expect(mergeColumnValues(SHEET, ['A', ' Cup ', null, 5], mapping, 'aliases')).toBe('Cup\n5')
  const percent = (processed_rows: number, total_rows: number) =>
    importProgressPercent({ processed_rows, total_rows } as ImportOperation)
  expect([percent(333, 1000), percent(0, 0), percent(12, 10)]).toEqual([33, 0, 100])
})
