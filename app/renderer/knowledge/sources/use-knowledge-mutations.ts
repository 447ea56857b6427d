import { useMutation, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { lost, readJson } from '@/foundation/connection/http-answer'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-ws'
import { toast } from '@/foundation/session/toast-store'
import { type TextNamespaces, translator } from '@/foundation/texts/translator'
import { getKnowledgeErrorText, isVersionConflict } from './knowledge-errors'
import type {
  KnowledgeCreateResult,
  KnowledgeReviewItem,
  KnowledgeSource,
  KnowledgeSourceInput,
  KnowledgeVersionResult,
  KnowledgeWorkspacePreview,
  MediaUploadResult,
} from './knowledge-source'

/**
 * What changes the knowledge base. Each is a mutation of the cache: `createSource.mutateAsync(input)`,
 * `createSource.isPending`. They show their own toasts; a failure also reaches whoever awaits it.
 */
export function useKnowledgeMutations(teamId = '') {
  const http = useHttp()
  const { all, review } = queryKeys.knowledge

  return {
    /** Says nothing on success: the caller shows whether the source is new or was there already. */
    createSource: useChange({
      send: (input: KnowledgeSourceInput) => createSource(http, input),
      stale: all,
      failed: 'createFailed',
    }),
    createSourceVersion: useChange({
      send: ({ sourceId, input }: { sourceId: string; input: KnowledgeSourceInput }) =>
        http.post<KnowledgeVersionResult>(withTeamId(`${sourceAddress(sourceId)}/versions`, teamId), input),
      stale: all,
      done: ({ status }) => (status === 'already_current' ? undefined : 'updateQueued'),
      failed: 'updateFailed',
      versionOf: ({ sourceId }) => queryKeys.knowledge.status(teamId, sourceId),
    }),
    restoreSourceVersion: useChange({
      send: ({ sourceId, versionId, expectedCurrentVersionId }: VersionToRestore) =>
        http.post(withTeamId(`${sourceAddress(sourceId)}/versions/${pathSegment(versionId)}/restore`, teamId), {
          expected_current_version_id: expectedCurrentVersionId,
        }),
      stale: all,
      done: 'restoreQueued',
      failed: 'restoreFailed',
      versionOf: ({ sourceId }) => queryKeys.knowledge.status(teamId, sourceId),
    }),
    /** Processes a source again. */
    retrySource: useChange({
      send: (sourceId: string) => http.post(withTeamId(`/v1/knowledge/retry/${pathSegment(sourceId)}`, teamId), {}),
      stale: all,
      done: 'retryRequested',
      failed: 'retryFailed',
    }),
    /** Moves a source to the trash. */
    deleteSource: useChange({
      send: (sourceId: string) => http.delete(withTeamId(sourceAddress(sourceId), teamId), { confirmed: true }),
      stale: all,
      done: 'sourceDeleted',
      failed: 'deleteFailed',
    }),
    restoreDeletedSource: useChange({
      send: (sourceId: string) => http.post(withTeamId(`${sourceAddress(sourceId)}/restore`, teamId), {}),
      stale: all,
      done: 'sourceRestored',
      failed: 'sourceRestoreFailed',
    }),
    previewWorkspace: useChange({
      send: (sources: KnowledgeSourceInput[]) =>
        http.post<KnowledgeWorkspacePreview>('/v1/knowledge/workspace/preview', { sources }),
      failed: 'previewFailed',
    }),
    confirmWorkspace: useChange({
      send: (sources: KnowledgeSourceInput[]) => http.post('/v1/knowledge/workspace/confirm', { sources }),
      stale: all,
      done: 'filesConfirmed',
      failed: 'confirmFailed',
    }),
    mergeReview: useChange({
      send: ({ entity_a, entity_b }: KnowledgeReviewItem) =>
        http.post(withTeamId('/v1/knowledge/review/merge', teamId), { target_id: entity_a.id, source_id: entity_b.id }),
      stale: review(teamId),
      done: 'entitiesMerged',
      failed: 'reviewFailed',
    }),
    dismissReview: useChange({
      send: (reviewId: string) =>
        http.post(withTeamId('/v1/knowledge/review/dismiss', teamId), { review_id: reviewId }),
      stale: review(teamId),
      done: 'reviewDismissed',
      failed: 'reviewFailed',
    }),
    /** Stores a file, which a source can then name. No mutation and no toast: the caller shows what happened. */
    uploadMedia: (file: File, team?: string) => uploadMedia(http, file, team),
  }
}

interface VersionToRestore {
  sourceId: string
  versionId: string
  expectedCurrentVersionId: string
}

type ToastText = keyof TextNamespaces['knowledge']['toast']

interface Change<Input, Answer> {
  send: (input: Input) => Promise<Answer>
  /** What is out of date afterwards. */
  stale?: readonly unknown[]
  done?: ToastText | ((answer: Answer) => ToastText | undefined)
  failed: ToastText
  /** For changes made against a certain version: what is out of date when they fail for another reason. */
  versionOf?: (input: Input) => readonly unknown[]
}

function useChange<Input, Answer>({ send, stale, done, failed, versionOf }: Change<Input, Answer>) {
  const queryClient = useQueryClient()
  const refresh = (queryKey: readonly unknown[]) => queryClient.invalidateQueries({ queryKey })
  return useMutation({
    async mutationFn(input: Input) {
      // The chat adds files too, without having these texts.
      await translator.load('knowledge')
      return send(input)
    },
    async onSuccess(answer) {
      if (stale) await refresh(stale)
      const text = typeof done === 'function' ? done(answer) : done
      if (text) toast.success(translator.t(`knowledge:toast.${text}`))
    },
    async onError(error, input) {
      if (versionOf && isVersionConflict(error)) {
        await refresh(queryKeys.knowledge.all)
        toast.error(translator.t('knowledge:toast.conflict'), translator.t('knowledge:toast.conflictDesc'))
        return
      }
      toast.error(translator.t(`knowledge:toast.${failed}`), getKnowledgeErrorText(error))
      if (versionOf) refresh(versionOf(input))
    },
  })
}

/** Sent by hand because the status tells whether the source is new. */
async function createSource(http: HttpClient, input: KnowledgeSourceInput): Promise<KnowledgeCreateResult> {
  const response = await http
    .fetchAsMember(http.rawUrl('/v1/knowledge/sources'), {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(input),
    })
    .catch(lost)
  const source = await readJson<KnowledgeSource | undefined>(response)
  return { source, state: response.status === 200 ? 'already' : 'created', httpStatus: response.status }
}

async function uploadMedia(http: HttpClient, file: File, teamId?: string): Promise<MediaUploadResult> {
  const form = new FormData()
  form.append('file', file)
  if (teamId) form.append('team_id', teamId)
  const { uuid, filename, mime_type } = await http.upload<Partial<MediaUploadResult>>('/v1/media/upload', form)
  return { uuid: uuid ?? '', filename: filename || file.name, mime_type: mime_type || file.type }
}

function sourceAddress(sourceId: string): string {
  return `/v1/knowledge/sources/${pathSegment(sourceId)}`
}

export function withTeamId(path: string, teamId: string): string {
  const id = teamId.trim()
  return id ? `${path}${path.includes('?') ? '&' : '?'}team_id=${encodeURIComponent(id)}` : path
}
