/** A document of the knowledge base, kept in versions and processed in the background. The platform leaves out what is empty. */
export interface KnowledgeSource {
  id: string
  /** Without one, screens show `canonical_ref`. */
  title?: string
  summary?: string
  source_kind: KnowledgeSourceKind
  /** `note`, `workspace`, or `product_catalog_projection` for what the product catalogue keeps here. */
  source_type: string
  status: KnowledgeSourceStatus
  canonical_ref?: string
  /** The stored file of an attachment. */
  media_ref?: string
  current_version_id?: string
  metadata?: { annotation?: string; delivery_policy?: DeliveryPolicy; deliveryPolicy?: DeliveryPolicy }
  /** Set when the product catalogue manages the source. */
  managed_by?: string
  updated_at: string
  /** These three only in the trash. */
  status_before_delete?: KnowledgeSourceStatus
  deleted_at?: string
  /** A user's id or `legacy_unknown`. */
  deleted_by?: string
}

export const SOURCE_KINDS = ['text', 'workspace_file', 'attachment'] as const
export type KnowledgeSourceKind = (typeof SOURCE_KINDS)[number]
export type KnowledgeSourceStatus = 'active' | 'stale' | 'missing' | 'failed' | 'deleted'
export type KnowledgeJobStatus = 'pending' | 'running' | 'partial' | 'completed' | 'retryable' | 'failed' | 'skipped'

/** Whether the original file may be sent: never, on internal screens, or over chat channels too. */
export type DeliveryPolicy = 'never' | 'internal_only' | 'external_allowed'

/** The body of a new source and of a new version. */
export interface KnowledgeSourceInput {
  scope: 'shared'
  source_kind: KnowledgeSourceKind
  title: string
  action?: 'create' | 'update'
  /** For updates: the source, and its current version as the user saw it. */
  update_source_id?: string
  expected_current_version_id?: string
  /** The text of a note. */
  content?: string
  source_type?: 'note' | 'workspace'
  /** The path of a saved file. */
  workspace_file?: string
  /** An uploaded file, with a note about it for the assistant. */
  media_ref_id?: string
  annotation?: string
  delivery_policy?: DeliveryPolicy
}

export interface KnowledgeSourceList {
  sources?: KnowledgeSource[] | null
  total?: number
  /** Listed sources with a newer version that is still being processed. */
  pendingVersionSourceIds?: string[] | null
}

export interface KnowledgeTrashList {
  sources?: KnowledgeSource[] | null
  total?: number
}

export interface KnowledgeStatus {
  job: KnowledgeJob | null
  job_summary: KnowledgeJobSummary | null
  stages?: KnowledgeStage[] | null
  current_version?: { version_number: number }
  pending_versions?: Pick<KnowledgeVersion, 'id' | 'version_number' | 'lifecycle_status'>[] | null
}

export interface KnowledgeJobSummary {
  status: KnowledgeJobStatus
  last_error_code?: string
  attempts?: number
  max_attempts?: number
}

interface KnowledgeJob extends KnowledgeJobSummary {
  pipeline_version?: string
  updated_at?: string
}

export interface KnowledgeStage {
  id: string
  stage_name?: string
  /** The name in older answers. */
  stage?: string
  status: KnowledgeJobStatus
  error_code?: string
  next_attempt_at?: string
  attempt?: number
  max_attempts?: number
}

export interface KnowledgeVersionList {
  versions?: KnowledgeVersion[] | null
  current_version_id?: string
}

export interface KnowledgeVersion {
  id: string
  title?: string
  version_number: number
  created_at: string
  /** `current` marks the current one. */
  state?: string
  /** Among others `pending`, `processing`, `failed`. */
  lifecycle_status?: string
  failure_code?: string
}

export interface KnowledgeFacts {
  entities?: KnowledgeEntity[] | null
  relations?: KnowledgeRelation[] | null
}

export interface KnowledgeEntity {
  id: string
  name: string
  entity_kind: string
  description?: string
}

interface KnowledgeRelation {
  id: string
  relation_kind: string
  source_entity_id: string
  target_entity_id: string
}

/** A passage as the assistants find it. */
export interface KnowledgeChunk {
  id: string
  source_id: string
  content?: string
  summary?: string
  /** From 0. */
  chunk_index?: number
  /** Missing: search data was never asked for. */
  embedding_status?: 'pending' | 'ready' | 'failed'
}

export interface KnowledgeReadResult {
  source: KnowledgeSource
  asset?: { assetAvailable?: boolean; fileRef?: { name?: string } | null } | null
  chunks?: KnowledgeChunk[] | null
}

export interface KnowledgeSearchResult {
  sources?: KnowledgeSource[] | null
  /** `score` from 0 to 1. */
  chunks?: { chunk: KnowledgeChunk; score?: number }[] | null
}

/** Two extracted entities that may be the same. Merging keeps `entity_a`. */
export interface KnowledgeReviewItem {
  id: string
  entity_a: KnowledgeEntity
  entity_b: KnowledgeEntity
  /** From 0 to 1. */
  similarity?: number
}

export interface KnowledgeCreateResult {
  /** Missing from an empty answer. */
  source?: KnowledgeSource
  /** `already`: this content was registered before. */
  state: 'created' | 'already'
  httpStatus: number
}

export interface KnowledgeVersionResult {
  source: KnowledgeSource
  /** `already_current`: nothing was new. */
  status?: string
}

export interface KnowledgeWorkspacePreview {
  /** The inputs as the server understood them. */
  sources: KnowledgeSourceInput[]
  preview: { path: string; state: 'create' | 'update' | 'already_current' | 'conflict' }[]
}
