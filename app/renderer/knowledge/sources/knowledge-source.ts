/**
 * A document in the knowledge base. It has versions and is processed in the background. The server omits empty fields.
 */
export interface KnowledgeSource {
  id: string
  /** If undefined, `canonical_ref` is shown instead. */
  title?: string
  summary?: string
  source_kind: KnowledgeSourceKind
  /** "note", "workspace", or "product_catalog_projection" for a source that the product catalogue manages. */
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
  /** Only set in the trash, like the next two. */
  status_before_delete?: KnowledgeSourceStatus
  deleted_at?: string
  /** A user id or "legacy_unknown". */
  deleted_by?: string
}

export const SOURCE_KINDS = ['text', 'workspace_file', 'attachment'] as const
export type KnowledgeSourceKind = (typeof SOURCE_KINDS)[number]
export type KnowledgeSourceStatus = 'active' | 'stale' | 'missing' | 'failed' | 'deleted'
export type KnowledgeJobStatus = 'pending' | 'running' | 'partial' | 'completed' | 'retryable' | 'failed' | 'skipped'

/** Where the original file may be sent: nowhere, on internal screens, or also in chat channels. */
export type DeliveryPolicy = 'never' | 'internal_only' | 'external_allowed'

/** The request body for a new source or a new version. */
export interface KnowledgeSourceInput {
  scope: 'shared'
  source_kind: KnowledgeSourceKind
  title: string
  action?: 'create' | 'update'
  /** For updates: the source, and the current version that the user saw. */
  update_source_id?: string
  expected_current_version_id?: string
  /** The text of a note. */
  content?: string
  source_type?: 'note' | 'workspace'
  /** The path of a workspace file. */
  workspace_file?: string
  /** The id of an uploaded file, with a note for the agents. */
  media_ref_id?: string
  annotation?: string
  delivery_policy?: DeliveryPolicy
}

export interface KnowledgeSourceList {
  sources?: KnowledgeSource[] | null
  total?: number
  /** The listed sources with a new version that is still being processed. */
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
  /** The name of `stage_name` in older responses. */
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
  /** "current" for the current version. */
  state?: string
  /** For example "pending", "processing" or "failed". */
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

/** A passage of a source, as agents find it. */
export interface KnowledgeChunk {
  id: string
  source_id: string
  content?: string
  summary?: string
  /** Zero-based. */
  chunk_index?: number
  /** Undefined if no embedding was requested. */
  embedding_status?: 'pending' | 'ready' | 'failed'
}

export interface KnowledgeReadResult {
  source: KnowledgeSource
  asset?: { assetAvailable?: boolean; fileRef?: { name?: string } | null } | null
  chunks?: KnowledgeChunk[] | null
}

export interface KnowledgeSearchResult {
  sources?: KnowledgeSource[] | null
  /** `score` is between 0 and 1. */
  chunks?: { chunk: KnowledgeChunk; score?: number }[] | null
}

/** Two extracted entities that may be duplicates. Merging keeps `entity_a`. */
export interface KnowledgeReviewItem {
  id: string
  entity_a: KnowledgeEntity
  entity_b: KnowledgeEntity
  /** From 0 to 1. */
  similarity?: number
}

export interface KnowledgeCreateResult {
  /** Undefined if the response was empty. */
  source?: KnowledgeSource
  /** "already" if the same content was added before. */
  state: 'created' | 'already'
  httpStatus: number
}

export interface KnowledgeVersionResult {
  source: KnowledgeSource
  /** "already_current" if nothing has changed. */
  status?: string
}

export interface KnowledgeWorkspacePreview {
  /** The inputs as interpreted by the server. */
  sources: KnowledgeSourceInput[]
  preview: { path: string; state: 'create' | 'update' | 'already_current' | 'conflict' }[]
}
