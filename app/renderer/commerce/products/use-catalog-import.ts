import { useQuery, useQueryClient } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { saveFile } from '@/foundation/files/save-file'
import { catalogKeys } from './catalog-keys'
import { catalogErrorToast, useCatalogMutation } from './use-catalog-mutation'

/** The content of a file, with the server's proposal for its import. */
export interface ImportPreview {
  operation_id: string
  total_rows: number
  sheets: ImportSheet[]
  /** The pictures of a ZIP file. */
  media_items: ImportMediaItem[]
}

export interface ImportSheet {
  id: string
  sheet_name: string
  total_rows: number
  /** The column titles in the order of the file. */
  headers: string[]
  /** The first rows, with their cells in the order of `headers`. */
  sample_rows?: (string | number | null)[][] | null
  mapping: ColumnMapping
  target_mode: ImportTargetMode
}

/** The import targets by column title. Columns without an entry aren't imported. */
export type ColumnMapping = Record<string, string>

/** In the order of the menu. */
export const IMPORT_TARGET_MODES = ['upsert', 'create', 'update', 'skip'] as const
export type ImportTargetMode = (typeof IMPORT_TARGET_MODES)[number]

export interface ImportMediaItem {
  id: string
  /** The path of the picture in the ZIP file. */
  archive_entry_key: string
  match_status: 'exact' | 'ambiguous' | 'unmatched' | 'ignored'
  product_sku_hint?: string
  variant_sku_hint?: string
  /** Sent back unchanged. */
  proposed_assignment?: object
}

export interface ImportConfirmBody {
  /** The revision of the proposal that the user has confirmed. */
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

/** The server omits counts of 0. */
const NO_ROWS = { total_rows: 0, processed_rows: 0, succeeded_rows: 0, failed_rows: 0 }

/** Refetched every two seconds while the import is running. */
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

/** The failed rows. They are loaded once the operation has ended. */
export function useCatalogImportErrors({ id, status }: ImportOperation) {
  const http = useHttp()
  return useQuery({
    queryKey: importErrors(id),
    queryFn: () => http.get<ImportErrors>(`${IMPORT}/${pathSegment(id)}/errors`, { limit: '500', offset: '0' }),
    enabled: status === 'partial' || status === 'failed' || status === 'completed',
    // Each attempt can have other failures.
    staleTime: 0,
  })
}

/** Downloads the failed rows as a CSV file, in which they can be corrected and imported again. */
export function useDownloadImportErrors(operationId: string) {
  return useLazyQuery({
    queryFn: async (_, { http }) =>
      saveFile(
        `product-catalog-import-errors-${operationId.slice(0, 8)}.csv`,
        await http.downloadBlob(`${IMPORT}/${pathSegment(operationId)}/errors?format=csv&limit=500`),
      ),
    errorToast: catalogErrorToast('importReportFailed'),
  })
}

export function useCatalogImport() {
  const cache = useQueryClient()
  return {
    preview: useLazyQuery({
      async queryFn(file: File, { http }): Promise<ImportPreview> {
        const form = new FormData()
        form.append('file', file)
        const response = await http.upload<ImportPreview>(`${IMPORT}/preview`, form)
        // Empty titles and rows can be null. They are kept, because cells belong to titles by position.
        const sheets = (response.sheets ?? []).filter(Boolean).map((sheet) => ({
          ...sheet,
          headers: (sheet.headers ?? []).map((title) => title ?? ''),
          sample_rows: (sheet.sample_rows ?? []).map((row) => row ?? []),
          mapping: withoutNulls(sheet.mapping ?? {}),
        }))
        return { ...response, sheets, media_items: (response.media_items ?? []).filter(Boolean) }
      },
      errorToast: catalogErrorToast('importPreviewFailed'),
    }),
    confirm: useCatalogMutation({
      mutationFn: ({ operationId, body }: { operationId: string; body: ImportConfirmBody }, { http }) =>
        http.post<ImportOperation>(`${IMPORT}/${pathSegment(operationId)}/confirm`, body),
      invalidates: [all],
      successToast: 'importConfirmed',
      errorToast: 'importConfirmFailed',
    }),
    action: useCatalogMutation({
      async mutationFn({ operationId, action }: { operationId: string; action: 'cancel' | 'retry' }, { http }) {
        await http.post(`${IMPORT}/${pathSegment(operationId)}/${action}`, {})
        // Refetches the operation before its failed rows. In parallel, the rows could still be those of the previous
        // attempt, because a retry of a few rows ends quickly.
        await cache.invalidateQueries({ queryKey: importOperation(operationId) })
      },
      invalidates: [all],
      errorToast: 'importActionFailed',
    }),
  }
}

export type CatalogImport = ReturnType<typeof useCatalogImport>
