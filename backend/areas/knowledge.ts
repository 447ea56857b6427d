import { randomUUID } from 'node:crypto'
import type {
  KnowledgeChunk,
  KnowledgeReviewItem,
  KnowledgeSource,
  KnowledgeSourceInput,
  KnowledgeStage,
  KnowledgeStatus,
} from '@/knowledge/sources/knowledge-source'
import { allow, byId, type Call, defineArea, notFound, pageOf, RequestError, samplesFor } from '../area'
import { mediaText } from '../media'
import {
  lotusCoffeeSources,
  lotusCoffeeTrash,
  riverBooksSources,
  type StoredSource,
  sampleReviews,
  storeSample,
} from '../samples/knowledge'
import { fold } from '../search'
import { chat } from './chat'

export interface KnowledgeState {
  sources: StoredSource[]
  reviews: KnowledgeReviewItem[]
  /** The duration of each of the four processing steps, in milliseconds. */
  stepMs: number
}

/** The documents of the workspace. After each change they are processed for some seconds. */
export const knowledge = defineArea<KnowledgeState>({
  name: 'knowledge',
  seed: (workspace) => {
    const isLotus = workspace.slug === 'lotus-coffee'
    const samples = samplesFor(
      workspace,
      () => lotusCoffeeSources,
      () => riverBooksSources,
    )
    const sources = samples.map(storeSample)
    const deleted = (isLotus ? lotusCoffeeTrash : []).map((sample, index) =>
      storeSample(sample, sources.length + index),
    )
    for (const { source } of deleted) moveToTrash(source, source.deleted_by ?? 'user-admin')
    return { sources: [...sources, ...deleted], reviews: isLotus ? [...sampleReviews] : [], stepMs: 1500 }
  },
  routes: {
    'GET /v1/knowledge/sources': (call) => {
      setChatFileId(call)
      const { state, query } = call
      const statuses = query.getAll('status')
      const found = filtered(state, query).filter(({ status }) =>
        statuses.length > 0 ? statuses.includes(status) : status !== 'deleted',
      )
      return {
        ...page(found, query),
        pendingVersionSourceIds: state.sources
          .filter((stored) => hasPendingVersion(stored, state))
          .map(({ source }) => source.id),
      }
    },
    'POST /v1/knowledge/sources': (call) => {
      setChatFileId(call)
      const { state, params } = call
      const input = params as KnowledgeSourceInput
      const known = state.sources.find(({ source, content }) => isSame(source, content, input))
      if (known) return Response.json(known.source, { status: 200 })
      return Response.json(addSource(state, input).source, { status: 201 })
    },
    'GET /v1/knowledge/sources/:id': ({ state, path }) => sourceOf(state, path.id).source,
    'DELETE /v1/knowledge/sources/:id': ({ state, path, params, user }) => {
      const stored = sourceOf(state, path.id)
      if (!params.confirmed) throw new RequestError('INVALID_REQUEST', 'Deleting needs to be confirmed')
      if (stored.source.managed_by) throw sourceError('knowledge_source_managed')
      if (stored.source.status === 'deleted') throw sourceError('knowledge_source_deleted')
      if (isProcessing(stored, state)) throw sourceError('knowledge_source_job_in_progress')
      moveToTrash(stored.source, user.id)
    },
    'POST /v1/knowledge/sources/:id/restore': ({ state, path }) => {
      const { source } = sourceOf(state, path.id)
      if (source.status !== 'deleted') throw sourceError('knowledge_source_not_deleted')
      source.status = source.status_before_delete ?? 'active'
      source.status_before_delete = source.deleted_at = source.deleted_by = undefined
    },
    'GET /v1/knowledge/sources/:id/facts': ({ state, path }) => {
      const { entities = [], relations = [] } = sourceOf(state, path.id).facts
      return { entities, relations }
    },
    'GET /v1/knowledge/sources/:id/versions': ({ state, path }) => {
      const stored = sourceOf(state, path.id)
      activateProcessedVersion(stored, state)
      return {
        versions: stored.versions.map(({ content, ...version }) => version),
        current_version_id: stored.source.current_version_id,
      }
    },
    'POST /v1/knowledge/sources/:id/versions': ({ state, path, params }) => {
      const stored = sourceOf(state, path.id)
      const input = params as KnowledgeSourceInput
      requireCurrentVersion(stored, input.expected_current_version_id)
      if (isSame(stored.source, stored.content, input) && hasSameDetails(stored.source, input))
        return { source: stored.source, status: 'already_current' }
      // A new file without readable text is found by its title only.
      const isNewFile = input.media_ref_id && input.media_ref_id !== stored.source.media_ref
      const content = contentOf(input) ?? (isNewFile ? input.title : stored.content)
      Object.assign(stored.source, detailsOf(input), { updated_at: new Date().toISOString() })
      if (input.media_ref_id) stored.source.media_ref = stored.source.canonical_ref = input.media_ref_id
      addVersion(stored, input.title, content)
      return { source: stored.source, status: 'pending' }
    },
    'POST /v1/knowledge/sources/:id/versions/:versionId/restore': ({ state, path, params }) => {
      const stored = sourceOf(state, path.id)
      requireCurrentVersion(stored, params.expected_current_version_id)
      const version = byId(stored.versions, path.versionId, 'Version')
      addVersion(stored, version.title ?? '', version.content)
    },
    'GET /v1/knowledge/read/:id': ({ state, path }) => {
      const stored = sourceOf(state, path.id)
      const { source } = stored
      const isFile = source.source_kind !== 'text'
      return {
        source,
        asset: { assetAvailable: isFile && source.status !== 'missing', fileRef: { name: source.title } },
        chunks: chunksOf(stored),
      }
    },
    'GET /v1/knowledge/status/:id': ({ state, path }) => statusOf(sourceOf(state, path.id), state),
    'POST /v1/knowledge/retry/:id': ({ state, path }) => {
      const stored = sourceOf(state, path.id)
      stored.failure = undefined
      stored.processingSince = Date.now()
      if (stored.source.status === 'failed') stored.source.status = 'active'
    },
    'POST /v1/knowledge/search': allow('viewer', ({ state, params }) => {
      const words = fold(String(params.query ?? '')).split(' ')
      const found = state.sources.filter(({ source, content }) => {
        const text = fold(`${source.title}\n${content}`)
        return source.status !== 'deleted' && words.every((word) => text.includes(word))
      })
      return {
        sources: found.map(({ source }) => source),
        chunks: found.flatMap(chunksOf).map((chunk, index) => ({ chunk, score: Math.max(0.4, 0.96 - index * 0.05) })),
      }
    }),

    'GET /v1/knowledge/trash': ({ state, query }) => {
      const words = fold(query.get('q') ?? '')
      const found = filtered(state, query).filter(
        ({ status, title = '' }) => status === 'deleted' && fold(title).includes(words),
      )
      return page(found, query)
    },
    'GET /v1/knowledge/review': ({ state }) => ({ reviews: state.reviews }),
    'POST /v1/knowledge/review/merge': ({ state, params }) => {
      const review = state.reviews.find(
        ({ entity_a, entity_b }) => entity_a.id === params.target_id && entity_b.id === params.source_id,
      )
      removeReview(state, review?.id)
    },
    'POST /v1/knowledge/review/dismiss': ({ state, params }) => removeReview(state, params.review_id),

    'POST /v1/knowledge/workspace/preview': ({ state, params }) => {
      const sources: KnowledgeSourceInput[] = params.sources ?? []
      return {
        sources,
        preview: sources.map(({ workspace_file = '' }) => ({
          path: workspace_file,
          state: state.sources.some(({ source }) => source.canonical_ref === workspace_file)
            ? 'already_current'
            : 'create',
        })),
      }
    },
    'POST /v1/knowledge/workspace/confirm': ({ state, params }) => {
      for (const input of params.sources ?? []) addSource(state, input)
    },
  },
})

function sourceOf(state: KnowledgeState, id: string | undefined): StoredSource {
  const stored = state.sources.find(({ source }) => source.id === id)
  if (!stored) throw notFound('Source')
  activateProcessedVersion(stored, state)
  return stored
}

function sourceError(code: string): RequestError {
  return new RequestError(code, 'The source does not allow this now', 409)
}

function filtered({ sources }: KnowledgeState, query: URLSearchParams): KnowledgeSource[] {
  const kinds = query.getAll('source_kind')
  return sources
    .map(({ source }) => source)
    .filter(({ source_kind }) => kinds.length === 0 || kinds.includes(source_kind))
    .sort((a, b) => b.updated_at.localeCompare(a.updated_at))
}

function page(sources: KnowledgeSource[], query: URLSearchParams) {
  return { sources: pageOf(sources, query), total: sources.length }
}

function moveToTrash(source: KnowledgeSource, userId: string) {
  source.status_before_delete = source.status
  source.status = 'deleted'
  source.deleted_at = new Date().toISOString()
  source.deleted_by = userId
}

/**
 * Sets the media id of the sample document that is also attached to a chat message. The id is random, and only the
 * message contains it.
 */
function setChatFileId({ state, stateOf }: Call<KnowledgeState>) {
  const stored = state.sources.find(({ source }) => source.media_ref === '')
  if (!stored) return
  const messages = [...stateOf(chat).conversations.values()].flatMap((conversation) => conversation.messages)
  const file = messages.flatMap(({ media_refs = [] }) => media_refs).find(({ file_name }) => file_name === CHAT_FILE)
  stored.source.media_ref = stored.source.canonical_ref = file?.id ?? randomUUID()
}

const CHAT_FILE = 'tet-menu.jpg'

function isSame(source: KnowledgeSource, content: string, input: KnowledgeSourceInput): boolean {
  if (source.source_kind !== input.source_kind || source.status === 'deleted') return false
  if (input.source_kind === 'attachment') return source.media_ref === input.media_ref_id
  if (input.source_kind === 'workspace_file') return source.canonical_ref === input.workspace_file
  return source.title === input.title && content === input.content
}

function hasSameDetails({ title, metadata = {} }: KnowledgeSource, input: KnowledgeSourceInput): boolean {
  return (
    title === input.title &&
    (metadata.annotation ?? '') === (input.annotation ?? '') &&
    (metadata.delivery_policy ?? 'internal_only') === (input.delivery_policy ?? 'internal_only')
  )
}

function detailsOf({ title, annotation, delivery_policy }: KnowledgeSourceInput) {
  return { title, metadata: { annotation, delivery_policy } }
}

function addSource(state: KnowledgeState, input: KnowledgeSourceInput): StoredSource {
  if (input.scope !== 'shared') throw new RequestError('INVALID_REQUEST', 'invalid scope')
  if (!input.title?.trim()) throw new RequestError('INVALID_REQUEST', 'title is required')
  const id = `source-${randomUUID().slice(0, 8)}`
  const stored = storeSample(
    {
      ...detailsOf(input),
      id,
      source_kind: input.source_kind,
      source_type: input.source_type ?? input.source_kind,
      canonical_ref: input.media_ref_id ?? input.workspace_file ?? `note/${id}`,
      media_ref: input.media_ref_id,
      current_version_id: `${id}-v1`,
      updated_at: new Date().toISOString(),
      content: contentOf(input) ?? input.title,
    },
    0,
  )
  stored.versions = []
  addVersion(stored, input.title, stored.content)
  state.sources.push(stored)
  return stored
}

function contentOf({ content, media_ref_id }: KnowledgeSourceInput): string | undefined {
  return content ?? mediaText(media_ref_id)
}

function requireCurrentVersion({ source }: StoredSource, expected: string | undefined) {
  if (expected !== source.current_version_id)
    throw new RequestError('FAILED_PRECONDITION', 'current version mismatch: the source was already updated', 409)
}

/** Adds a version. The first one is current immediately, the others once they have been processed. */
function addVersion(stored: StoredSource, title: string, content: string) {
  const number = stored.versions.length + 1
  stored.versions.push({
    id: `${stored.source.id}-v${number}`,
    title,
    version_number: number,
    created_at: new Date().toISOString(),
    state: number === 1 ? 'current' : undefined,
    lifecycle_status: number === 1 ? undefined : 'processing',
    content,
  })
  stored.failure = undefined
  stored.processingSince = Date.now()
}

const STEPS = ['extract_text', 'split_passages', 'search_data', 'entities']

function stepOf({ processingSince }: StoredSource, { stepMs }: KnowledgeState): number {
  return processingSince === undefined ? STEPS.length : Math.floor((Date.now() - processingSince) / stepMs)
}

function isProcessing(stored: StoredSource, state: KnowledgeState): boolean {
  return stepOf(stored, state) < STEPS.length
}

function hasPendingVersion(stored: StoredSource, state: KnowledgeState): boolean {
  activateProcessedVersion(stored, state)
  return stored.versions.some(({ lifecycle_status }) => lifecycle_status === 'processing')
}

/** Makes the newest version the current one once it has been processed. */
function activateProcessedVersion(stored: StoredSource, state: KnowledgeState) {
  const newest = stored.versions.at(-1)
  if (newest?.lifecycle_status !== 'processing' || isProcessing(stored, state)) return
  for (const version of stored.versions) version.state = version.lifecycle_status = undefined
  newest.state = 'current'
  stored.source.current_version_id = newest.id
  stored.content = newest.content
}

function statusOf(stored: StoredSource, state: KnowledgeState): KnowledgeStatus {
  const { failure, versions, source } = stored
  const step = stepOf(stored, state)
  const stages = STEPS.map((name, index): KnowledgeStage => {
    const openStatus = index > step ? 'pending' : 'running'
    const finalStatus = index === 2 && failure ? failure.status : 'completed'
    return {
      id: `${source.id}-${name}`,
      stage_name: name,
      status: failure && index === 3 ? 'skipped' : index < step ? finalStatus : openStatus,
      error_code: index === 2 ? failure?.last_error_code : undefined,
      attempt: 1,
      max_attempts: 3,
    }
  })
  const status = failure?.status ?? (step >= STEPS.length ? 'completed' : step === 0 ? 'pending' : 'running')
  const job = { status, last_error_code: failure?.last_error_code, attempts: failure ? 3 : 1, max_attempts: 3 }
  return {
    job: { ...job, pipeline_version: '4', updated_at: source.updated_at },
    job_summary: job,
    stages,
    current_version: versions.find(({ state: place }) => place === 'current'),
    pending_versions: versions.filter(({ lifecycle_status }) => lifecycle_status === 'processing'),
  }
}

function chunksOf({ source, content }: StoredSource): KnowledgeChunk[] {
  return content.split(/(?<=[.!?])\s+/).map((sentence, index) => ({
    id: `${source.id}-chunk-${index}`,
    source_id: source.id,
    content: sentence,
    summary: source.title,
    chunk_index: index,
    embedding_status: source.status === 'failed' ? 'failed' : 'ready',
  }))
}

function removeReview(state: KnowledgeState, id: string | undefined) {
  if (!state.reviews.some((review) => review.id === id)) throw notFound('Review')
  state.reviews = state.reviews.filter((review) => review.id !== id)
}
