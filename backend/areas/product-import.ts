import { isUtf8 } from 'node:buffer'
import { randomUUID } from 'node:crypto'
import Papa from 'papaparse'
import type {
  ColumnMapping,
  ImportConfirmBody,
  ImportErrorRow,
  ImportOperation,
  ImportPreview,
  ImportTargetMode,
} from '@/commerce/products/use-catalog-import'
import { defineArea, notFound } from '../area'
import { hasMoreValues } from '../csv-row'
import { keyOf, RowError, RowImport } from '../row-import'
import { bundlePreview, workbookPreview } from '../samples/product-imports'
import type { StoredProduct } from '../samples/products'
import { type Catalog, catalogError, products } from './products'

interface StoredImport {
  status: 'previewed' | 'running' | 'cancelled'
  revision: number
  sheets: ImportPreview['sheets']
  rows: ImportRow[]
  /** The products that this import has created. Further rows may add variants to them. */
  created: Set<StoredProduct>
  /** The keys of all products whose variants are listed in the file. */
  withVariants: Set<string>
  /** The time of the latest start or retry, and the number of rows that were done then. */
  latestStart?: { at: number; rows: number }
  /** The number of rows that are done. */
  done: number
  errors: (ImportErrorRow & { row: ImportRow })[]
}

export interface ImportRow {
  sheetId: string
  /** The row number in the file. The titles are in row 1. */
  number: number
  /** By column title. */
  cells: Record<string, string>
}

interface ProductImportState {
  operations: Map<string, StoredImport>
  rowsPerSecond: number
}

const IMPORT = '/v1/product-catalog/import'
const MAX_FILE_BYTES = 50 * 1024 * 1024
const SAMPLE_ROWS = 5

/** Imports products from CSV files. For workbooks and ZIP files it uses prepared data. */
export const productImport = defineArea<ProductImportState>({
  name: 'product-import',
  seed: () => ({ operations: new Map(), rowsPerSecond: 500 }),
  routes: {
    [`POST ${IMPORT}/preview`]: async ({ state, request }) => {
      const file = (await request.formData()).get('file')
      if (!(file instanceof File) || file.size > MAX_FILE_BYTES) throw catalogError('validation_failed')
      const id = randomUUID()
      const read = await readFile(file)
      const { sheets } = read.preview
      state.operations.set(id, {
        status: 'previewed',
        revision: 1,
        sheets,
        rows: read.rows,
        created: new Set(),
        withVariants: new Set(),
        done: 0,
        errors: [],
      })
      return { ...read.preview, operation_id: id }
    },
    [`GET ${IMPORT}/:id`]: (call) => {
      const stored = find(call.state, call.path.id)
      importDueRows(stored, call.state, call.stateOf(products))
      return toOperation(stored, call.path.id)
    },
    [`POST ${IMPORT}/:id/confirm`]: ({ state, path, params }) => {
      const stored = find(state, path.id)
      const body = params as ImportConfirmBody
      if (['running', 'completed'].includes(toOperation(stored).status)) throw catalogError('lifecycle_conflict')
      if (body.proposal_revision !== stored.revision) throw catalogError('revision_conflict')
      stored.sheets = stored.sheets.map((sheet) => {
        const chosen = body.sheets.find(({ sheet_id }) => sheet_id === sheet.id)
        return { ...sheet, ...(chosen && { mapping: chosen.mapping, target_mode: chosen.target_mode }) }
      })
      stored.withVariants = productsWithVariants(stored)
      Object.assign(stored, { status: 'running', latestStart: { at: Date.now(), rows: 0 }, done: 0, errors: [] })
      return { ...toOperation(stored, path.id), status: 'confirmed' }
    },
    [`POST ${IMPORT}/:id/cancel`]: ({ state, path }) => {
      find(state, path.id).status = 'cancelled'
    },
    [`POST ${IMPORT}/:id/retry`]: ({ state, path }) => {
      const stored = find(state, path.id)
      const failed = stored.errors.map(({ row }) => row)
      stored.rows = [...stored.rows.filter((row) => !failed.includes(row)), ...failed]
      stored.done = stored.rows.length - failed.length
      stored.latestStart = { at: Date.now(), rows: stored.done }
      stored.errors = []
    },
    [`GET ${IMPORT}/:id/errors`]: ({ state, path, query }) => {
      const { errors } = find(state, path.id)
      const page = errors.slice(0, Number(query.get('limit') ?? 500))
      if (query.get('format') !== 'csv') return { errors: page.map(({ row, ...error }) => error), total: errors.length }
      // The file contains all cells of these rows, so that users can correct them there and import it again.
      const lines = page.map(({ row, row_number, error_code, safe_message }) => ({
        ...row.cells,
        error_row: row_number,
        error_code,
        error_message: safe_message,
      }))
      const columns = [...new Set(lines.flatMap((line) => Object.keys(line)))]
      return new Response(`\ufeff${Papa.unparse({ fields: columns, data: lines })}`, {
        headers: { 'content-type': 'text/csv; charset=utf-8' },
      })
    },
  },
})

function find(state: ProductImportState, id: string | undefined): StoredImport {
  const stored = state.operations.get(id ?? '')
  if (!stored) throw notFound('Import')
  return stored
}

function toOperation(stored: StoredImport, id = ''): ImportOperation {
  const { rows, done, errors } = stored
  const isDone = stored.status === 'running' && done >= rows.length
  const isFailed = isDone && errors.length > 0 && errors.length === rows.length
  return {
    id,
    status: isFailed ? 'failed' : isDone ? (errors.length > 0 ? 'partial' : 'completed') : stored.status,
    proposal_revision: stored.revision,
    total_rows: rows.length,
    processed_rows: done,
    succeeded_rows: done - errors.length,
    failed_rows: errors.length,
  }
}

/** Imports as many rows as `rowsPerSecond` allows for the time since the start. */
function importDueRows(stored: StoredImport, { rowsPerSecond }: ProductImportState, catalog: Catalog) {
  if (stored.status !== 'running' || !stored.latestStart) return
  const { at, rows } = stored.latestStart
  const end = Math.min(stored.rows.length, rows + Math.ceil(((Date.now() - at) / 1000) * rowsPerSecond))
  const rowImport = new RowImport(catalog, stored.created, stored.withVariants)
  const sheets = new Map(stored.sheets.map((sheet) => [sheet.id, sheet]))
  for (const row of stored.rows.slice(stored.done, end)) {
    const { mapping, target_mode } = sheets.get(row.sheetId) ?? { mapping: {}, target_mode: 'skip' as const }
    try {
      if (target_mode !== 'skip') rowImport.add(valuesOf(row, mapping), target_mode)
    } catch (error) {
      if (!(error instanceof RowError)) throw error
      const { code, message } = error
      stored.errors.push({
        id: randomUUID(),
        row,
        row_number: row.number,
        error_code: code,
        safe_message: message || undefined,
      })
    }
  }
  stored.done = Math.max(stored.done, end)
}

function productsWithVariants({ rows, sheets }: StoredImport): Set<string> {
  const keys = sheets.flatMap(({ id, mapping }) => {
    const titlesOf = (target: string) => Object.keys(mapping).filter((title) => mapping[title]?.startsWith(target))
    const [code = ''] = titlesOf('product_sku')
    const options = titlesOf('option:')
    const variants = rows.filter(
      ({ sheetId, cells }) => sheetId === id && options.some((title) => cells[title]?.trim()),
    )
    return variants.map(({ cells }) => keyOf(cells[code] ?? ''))
  })
  return new Set(keys)
}

/** Returns the values of a row by target field. Columns with the same target are joined. */
function valuesOf({ cells }: ImportRow, mapping: ColumnMapping): Map<string, string> {
  if (hasMoreValues(cells)) throw new RowError('validation_failed', 'The row has more values than there are titles.')
  const values = new Map<string, string>()
  for (const [title, target] of Object.entries(mapping)) {
    const text = [values.get(target) ?? '', (cells[title] ?? '').trim()].filter((one) => one !== '').join('\n')
    values.set(target, text)
  }
  return values
}

async function readFile(file: File): Promise<{ preview: ImportPreview; rows: ImportRow[] }> {
  if (/\.xlsx$/i.test(file.name)) return preparedFile(workbookPreview())
  if (/\.zip$/i.test(file.name)) return preparedFile(bundlePreview())
  if (!isUtf8(await file.arrayBuffer())) throw catalogError('file_not_utf8')
  const { data, meta } = Papa.parse<Record<string, string>>(await file.text(), {
    header: true,
    skipEmptyLines: 'greedy',
  })
  const headers = meta.fields ?? []
  if (headers.length === 0 || headers.length > 100 || data.length > 100_000) throw catalogError('validation_failed')
  const sheet = {
    id: 'sheet-1',
    sheet_name: file.name.replace(/\.\w+$/, ''),
    total_rows: data.length,
    headers,
    sample_rows: data.slice(0, SAMPLE_ROWS).map((cells) => headers.map((title) => cells[title] ?? '')),
    mapping: proposeMapping(headers),
    target_mode: 'upsert' as ImportTargetMode,
  }
  return {
    preview: { operation_id: '', total_rows: data.length, sheets: [sheet], media_items: [] },
    rows: data.map((cells, index) => ({ sheetId: sheet.id, number: index + 2, cells })),
  }
}

function preparedFile(preview: ImportPreview) {
  const rows = preview.sheets.flatMap(({ id, headers, sample_rows }) =>
    (sample_rows ?? []).map((row, index) => ({
      sheetId: id,
      number: index + 2,
      cells: Object.fromEntries(headers.map((title, column) => [title, String(row[column] ?? '')])),
    })),
  )
  return { preview: { ...preview, total_rows: rows.length }, rows }
}

/** Proposes target fields for the usual column titles in English and Vietnamese. */
function proposeMapping(headers: string[]): ColumnMapping {
  const mapping: ColumnMapping = {}
  for (const title of headers) {
    const target = KNOWN_TITLES.find(([words]) => words.test(title.trim()))?.[1]
    if (target && !Object.values(mapping).includes(target)) mapping[title] = target
  }
  return mapping
}

const KNOWN_TITLES: [RegExp, string][] = [
  [/^(variant[ _]sku|mã biến thể)$/i, 'variant_sku'],
  [/^(product[ _]sku|sku|code|mã( sản phẩm| hàng)?)$/i, 'product_sku'],
  [/^(product[ _]name|name|tên( sản phẩm| hàng)?)$/i, 'product_name'],
  [/^(price|giá( bán)?)$/i, 'price'],
  [/^(currency|tiền tệ)$/i, 'currency'],
  [/^(category|danh mục)$/i, 'category'],
  [/^(brand|thương hiệu)$/i, 'brand'],
  [/^(description|mô tả)$/i, 'description'],
  [/^(stock|availability([ _]status)?|tồn kho)$/i, 'availability_status'],
  [/^(aliases|other names|tên khác)$/i, 'aliases'],
  [/^(colou?r|màu( sắc)?)$/i, 'option:color'],
  [/^(size|kích thước|cỡ)$/i, 'option:size'],
  [/^(material|chất liệu)$/i, 'option:material'],
  [/^(capacity|dung tích)$/i, 'option:capacity'],
]
