import { useQuery, useQueryClient } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useReading } from '@/foundation/data/use-reading'
import { withoutNulls } from '@/foundation/data/without-nulls'
import { saveFile } from '@/foundation/files/save-file'
import { catalogKeys } from './catalog-keys'
import { catalogFailure, useCatalogChange } from './use-catalog-change'

/** What the server read of a file, and how it would import it. */
export interface ImportPreview {
  operation_id: string
  total_rows: number
  sheets: ImportSheet[]
  /** Pictures of a bundle. */
  media_items: ImportMediaItem[]
}

export interface ImportSheet {
  id: string
  sheet_name: string
  total_rows: number
  /** The columns' titles in the file's order. */
  headers: string[]
  /** The first rows: the cells in the order of the titles. */
  sample_rows?: (string | number | null)[][] | null
  mapping: ColumnMapping
  target_mode: ImportTargetMode
}

/** By title, what a column is imported as. One without an entry isn't imported. */
export type ColumnMapping = Record<string, string>

/** What is done with the rows of a sheet, in the order of the menu. */
export const IMPORT_TARGET_MODES = ['upsert', 'create', 'update', 'skip'] as const
export type ImportTargetMode = (typeof IMPORT_TARGET_MODES)[number]

export interface ImportMediaItem {
  id: string
  /** Its path inside the bundle. */
  archive_entry_key: string
  match_status: 'exact' | 'ambiguous' | 'unmatched' | 'ignored'
  product_sku_hint?: string
  variant_sku_hint?: string
  /** Sent back as it came. */
  proposed_assignment?: object
}

export interface ImportConfirmBody {
  /** Of the proposal that the user saw. */
  proposal_revision: number
  sheets: { sheet_id: string; target_mode: ImportTargetMode; mapping: ColumnMapping }[]
  media_assignments: { media_item_id: string; assignment: object; ignored: boolean }[]
}

export interface ImportOperation {
  id: string
  status: ImportStatus
  proposal_revision: number
  total_rows: number
  processed_rows: number
  succeeded_rows: number
  failed_rows: number
}

export type ImportStatus =
  'uploaded' | 'previewed' | 'confirmed' | 'running' | 'partial' | 'completed' | 'failed' | 'cancelled'

export const isImporting = (status: ImportStatus | undefined) => status === 'confirmed' || status === 'running'

interface ImportErrors {
  /** At most 500. */
  errors: ImportErrorRow[]
  total: number
}

export interface ImportErrorRow {
  id: string
  row_number: number
  error_code: string
  safe_message?: string
}

const IMPORT = '/v1/product-catalog/import'
const { all, importOperation, importErrors } = catalogKeys

/** Until there are some, the server leaves them out. */
const NO_ROWS = { total_rows: 0, processed_rows: 0, succeeded_rows: 0, failed_rows: 0 }

/** Asked again while it goes on. */
export function useCatalogImportOperation(operationId: string) {
  const http = useHttp()
  return useQuery({
    queryKey: importOperation(operationId),
    queryFn: async (): Promise<ImportOperation> => ({
      ...NO_ROWS,
      ...withoutNulls(await http.get<ImportOperation>(`${IMPORT}/${pathSegment(operationId)}`)),
    }),
    enabled: operationId !== '',
    refetchInterval: ({ state }) => isImporting(state.data?.status) && 2000,
  })
}

/** The rows that failed, once the operation has ended. */
export function useCatalogImportErrors({ id, status }: ImportOperation) {
  const http = useHttp()
  return useQuery({
    queryKey: importErrors(id),
    queryFn: () => http.get<ImportErrors>(`${IMPORT}/${pathSegment(id)}/errors`, { limit: '500', offset: '0' }),
    enabled: status === 'partial' || status === 'failed' || status === 'completed',
    // Each attempt has failures of its own.
    staleTime: 0,
  })
}

/** The failed rows as a file, to be corrected there and imported again. */
export function useDownloadImportErrors(operationId: string) {
  return useReading({
    read: async (_, { http }) =>
      saveFile(
        `product-catalog-import-errors-${operationId.slice(0, 8)}.csv`,
        await http.downloadBlob(`${IMPORT}/${pathSegment(operationId)}/errors?format=csv&limit=500`),
      ),
    failed: catalogFailure('importReportFailed'),
  })
}

export function useCatalogImport() {
  const cache = useQueryClient()
  return {
    preview: useReading({
      async read(file: File, { http }): Promise<ImportPreview> {
        const form = new FormData()
        form.append('file', file)
        const answer = await http.upload<ImportPreview>(`${IMPORT}/preview`, form)
        // Empty titles and rows of a file may come as null; their places count.
        const sheets = (answer.sheets ?? []).filter(Boolean).map((sheet) => ({
          ...sheet,
          headers: (sheet.headers ?? []).map((title) => title ?? ''),
          sample_rows: (sheet.sample_rows ?? []).map((row) => row ?? []),
          mapping: withoutNulls(sheet.mapping ?? {}),
        }))
        return { ...answer, sheets, media_items: (answer.media_items ?? []).filter(Boolean) }
      },
      failed: catalogFailure('importPreviewFailed'),
    }),
    confirm: useCatalogChange({
      send: ({ operationId, body }: { operationId: string; body: ImportConfirmBody }, { http }) =>
        http.post<ImportOperation>(`${IMPORT}/${pathSegment(operationId)}/confirm`, body),
      stale: [all],
      done: 'importConfirmed',
      failed: 'importConfirmFailed',
    }),
    action: useCatalogChange({
      async send({ operationId, action }: { operationId: string; action: 'cancel' | 'retry' }, { http }) {
        await http.post(`${IMPORT}/${pathSegment(operationId)}/${action}`, {})
        // A few rows are tried again at once: their failures are read after it.
        await cache.invalidateQueries({ queryKey: importOperation(operationId) })
      },
      stale: [all],
      failed: 'importActionFailed',
    }),
  }
}

export type CatalogImport = ReturnType<typeof useCatalogImport>
