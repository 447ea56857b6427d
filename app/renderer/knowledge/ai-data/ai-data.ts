/** The types of a field, in the order of the type picker. */
export const AI_DATA_FIELD_TYPES = [
  ...(['text', 'long_text', 'number', 'boolean', 'date'] as const),
  ...(['datetime', 'enum', 'url', 'email', 'json'] as const),
] as const
export type AIDataFieldType = (typeof AI_DATA_FIELD_TYPES)[number]

export interface AIDataField {
  /** Identifies the value within a record. It can't be changed. */
  key: string
  name: string
  type: AIDataFieldType
  description?: string
  required?: boolean
  /** Values are masked in the grid until the user reveals them. */
  sensitive?: boolean
  /** Still part of the schema, but no longer written. */
  archived?: boolean
  /** The options of an `enum`. */
  options?: string[] | null
}

export interface AIDataset {
  id: string
  /** It can't be changed. */
  slug: string
  name: string
  description?: string
  status: string
  archived_at?: string | null
  record_count?: number
  storage_bytes?: number
  /** In schema order. Undefined in lists. */
  fields?: AIDataField[] | null
}

export interface AIDataRecord {
  id: string
  /** Every write sends the revision that it is based on. */
  revision: number
  /** "active", or any other value for an archived record. */
  status: string
  /** Values by field key. */
  payload: Record<string, unknown>
}

export interface AIDataSchemaVersion {
  id: string
  revision: number
  change_summary?: string
  created_at: string
}

export interface AIDataRecordRevision {
  id: string
  revision: number
  change_kind?: string
  status: string
  created_at: string
  payload: Record<string, unknown>
}

/** The comparisons that a filter offers, in the order of the menu. */
export const AI_DATA_OPERATORS = ['contains', 'eq', 'neq', 'gt', 'lt', 'is_null'] as const
export type AIDataOperator = (typeof AI_DATA_OPERATORS)[number]

/** Selects the records to show or export. */
export interface AIDataQueryBody {
  filters: { field: string; operator: AIDataOperator; value: string }[]
  sort: { field: string; direction: 'asc' | 'desc' }[]
  include_archived: boolean
  limit: number
}

/** The product's default limits for a workspace. The settings show them in this order. */
export const AI_DATA_DEFAULT_LIMITS = {
  max_datasets_per_team: 100,
  max_fields_per_dataset: 100,
  max_active_records_per_dataset: 100_000,
  max_record_bytes: 256 * 1024,
  max_mutation_batch_records: 100,
  max_query_rows: 200,
  max_aggregate_buckets: 100,
  max_total_storage_bytes_per_team: 10 * 1024 ** 3,
  max_record_revisions_per_record: 100,
  max_import_file_bytes: 25 * 1024 ** 2,
  max_import_sheets_per_workbook: 25,
  max_import_rows_per_sheet: 100_000,
  max_import_columns_per_sheet: 100,
  import_preview_sample_rows: 200,
  schema_inference_sample_rows: 50,
  schema_inference_sample_bytes: 64 * 1024,
  max_export_rows: 100_000,
  import_artifact_retention_days: 7,
  import_error_report_max_rows: 1000,
}

type AIDataLimit = keyof typeof AI_DATA_DEFAULT_LIMITS
export const AI_DATA_LIMITS = Object.keys(AI_DATA_DEFAULT_LIMITS) as AIDataLimit[]

export interface AIDataSettings extends Record<AIDataLimit, number> {
  tenant_id?: string
  /** "product_default" if the workspace has no limits of its own. */
  source?: string
}

export interface AIDataSettingsResponse {
  settings: AIDataSettings
  over_quota?: boolean
  usage?: { over_quota?: boolean } | null
}

export interface AIDataImportPreview {
  operation: { id: string; media_id: string }
  /** Sent back unchanged. */
  preview: { sheets?: object[] | null }
  sheets?: AIDataImportSheet[] | null
  notice?: string
}

export interface AIDataImportSheet {
  id: string
  sheet_name: string
  target_mode?: string
  import_mode?: string
  status: string
  processed_rows?: number
  total_rows?: number
  succeeded_rows?: number
  failed_rows?: number
}

export interface AIDataImportOperation {
  operation: { status: string; provider?: string; model?: string; updated_at?: string }
  sheets?: AIDataImportSheet[] | null
}

export interface AIDataImportError {
  id: string
  row_number: number
  field_key?: string
  message: string
}
