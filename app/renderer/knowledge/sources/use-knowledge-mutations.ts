import { type QueryKey, useQueryClient } from '@tanstack/react-query'
import { isConflict } from '@/foundation/connection/api-error'
import type { HttpClient } from '@/foundation/connection/http-client'
import { readJson, throwLostResponse } from '@/foundation/connection/http-response'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { uploadMedia } from '@/foundation/files/upload-media'
import { onSessionChange } from '@/foundation/session/on-session-change'
import { type TextNamespaces, translator } from '@/foundation/texts/translator'
import { knowledgeKeys } from '@/knowledge/sources/knowledge-keys'
import { getKnowledgeErrorText, ignoreAlreadyInTrash, isVersionConflict } from './knowledge-errors'
import type {
  KnowledgeCreateResult,
  KnowledgeReviewItem,
  KnowledgeSource,
  KnowledgeSourceInput,
  KnowledgeVersionList,
  KnowledgeVersionResult,
  KnowledgeWorkspacePreview,
} from './knowledge-source'

/**
 * The mutations for the knowledge base.
 *
 *   const { createSource } = useKnowledgeMutations(teamId)
 *   await createSource.mutateAsync(input)
 */
export function useKnowledgeMutations(teamId = '') {
  const http = useHttp()
  const { all, review } = knowledgeKeys

  return {
    /** Shows no toast on success, because the caller shows whether the source is new. */
    createSource: useKnowledgeChange({
      mutationFn: (input: KnowledgeSourceInput) => createSource(http, input),
      invalidates: all,
      errorToast: 'createFailed',
    }),
    createSourceVersion: useKnowledgeChange({
      mutationFn: ({ sourceId, input }: { sourceId: string; input: KnowledgeSourceInput }) =>
        addVersion(http, teamId, sourceId, input.expected_current_version_id, (expected) =>
          http.post<KnowledgeVersionResult>(withTeamId(`${sourcePath(sourceId)}/versions`, teamId), {
            ...input,
            expected_current_version_id: expected,
          }),
        ),
      writes: ({ sourceId }) => ['knowledge-source', sourceId],
      invalidates: all,
      successToast: 'updateQueued',
      errorToast: 'updateFailed',
      versionOf: ({ sourceId }) => knowledgeKeys.status(teamId, sourceId),
    }),
    restoreSourceVersion: useKnowledgeChange({
      mutationFn: ({ sourceId, versionId, expectedCurrentVersionId }: VersionToRestore) =>
        addVersion(http, teamId, sourceId, expectedCurrentVersionId, (expected) =>
          http.post<undefined>(
            withTeamId(`${sourcePath(sourceId)}/versions/${pathSegment(versionId)}/restore`, teamId),
            {
              expected_current_version_id: expected,
            },
          ),
        ),
      writes: ({ sourceId }) => ['knowledge-source', sourceId],
      invalidates: all,
      successToast: 'restoreQueued',
      errorToast: 'restoreFailed',
      versionOf: ({ sourceId }) => knowledgeKeys.status(teamId, sourceId),
    }),
    /** Processes a source again. */
    retrySource: useKnowledgeChange({
      mutationFn: (sourceId: string) =>
        http.post(withTeamId(`/v1/knowledge/retry/${pathSegment(sourceId)}`, teamId), {}),
      invalidates: all,
      successToast: 'retryRequested',
      errorToast: 'retryFailed',
    }),
    /** Moves a source to the trash. */
    deleteSource: useKnowledgeChange({
      mutationFn: (sourceId: string) =>
        http.delete(withTeamId(sourcePath(sourceId), teamId), { confirmed: true }).catch(ignoreAlreadyInTrash),
      writes: (sourceId) => ['knowledge-source', sourceId],
      invalidates: all,
      successToast: 'sourceDeleted',
      errorToast: 'deleteFailed',
    }),
    restoreDeletedSource: useKnowledgeChange({
      mutationFn: (sourceId: string) => http.post(withTeamId(`${sourcePath(sourceId)}/restore`, teamId), {}),
      writes: (sourceId) => ['knowledge-source', sourceId],
      invalidates: all,
      successToast: 'sourceRestored',
      errorToast: 'sourceRestoreFailed',
    }),
    previewWorkspace: useLazyQuery({
      queryFn: (sources: KnowledgeSourceInput[]) =>
        http.post<KnowledgeWorkspacePreview>('/v1/knowledge/workspace/preview', { sources }),
      errorToast: (failure) => [translator.t('knowledge:toast.previewFailed'), getKnowledgeErrorText(failure)],
    }),
    confirmWorkspace: useKnowledgeChange({
      mutationFn: (sources: KnowledgeSourceInput[]) => http.post('/v1/knowledge/workspace/confirm', { sources }),
      invalidates: all,
      successToast: 'filesConfirmed',
      errorToast: 'confirmFailed',
    }),
    mergeReview: useKnowledgeChange({
      mutationFn: ({ entity_a, entity_b }: KnowledgeReviewItem) =>
        http.post(withTeamId('/v1/knowledge/review/merge', teamId), { target_id: entity_a.id, source_id: entity_b.id }),
      invalidates: review(teamId),
      successToast: 'entitiesMerged',
      errorToast: 'reviewFailed',
    }),
    dismissReview: useKnowledgeChange({
      mutationFn: (reviewId: string) =>
        http.post(withTeamId('/v1/knowledge/review/dismiss', teamId), { review_id: reviewId }),
      invalidates: review(teamId),
      successToast: 'reviewDismissed',
      errorToast: 'reviewFailed',
    }),
    /** Stores a file, to which a source can then refer. Shows no toasts: the caller reports the result. */
    uploadMedia: (file: File, team?: string) => uploadMedia(http, file, team),
  }
}

interface VersionToRestore {
  sourceId: string
  versionId: string
  expectedCurrentVersionId?: string
}

type ToastText = keyof TextNamespaces['knowledge']['toast']

interface KnowledgeChange<Input, Result> {
  mutationFn: (input: Input) => Promise<Result>
  writes?: (input: Input) => QueryKey
  /** The query key to invalidate. */
  invalidates?: QueryKey
  successToast?: ToastText
  errorToast: ToastText
  /** For mutations that are based on a version: the query key to invalidate after any error except a conflict. */
  versionOf?: (input: Input) => QueryKey
}

function useKnowledgeChange<Input, Result>(change: KnowledgeChange<Input, Result>) {
  const { mutationFn, writes, invalidates, successToast, errorToast, versionOf } = change
  const cache = useQueryClient()
  const text = (name: ToastText) => translator.t(`knowledge:toast.${name}`)

  return useAppMutation({
    mutationFn(input: Input) {
      return mutationFn(input).catch(async (failure: unknown) => {
        if (versionOf && !isVersionConflict(failure)) void cache.invalidateQueries({ queryKey: versionOf(input) })
        // `useAppMutation` doesn't recognise all of these conflicts. The next attempt needs the latest version.
        else if (versionOf && !isConflict(failure)) await cache.invalidateQueries({ queryKey: invalidates })
        throw failure
      })
    },
    writes,
    // In milliseconds. The server may read a long document before it responds.
    timeout: 300_000,
    invalidates: invalidates && [invalidates],
    successToast: () => successToast && text(successToast),
    errorToast: (failure) =>
      versionOf && isVersionConflict(failure)
        ? [text('conflict'), text('conflictDesc')]
        : [text(errorToast), getKnowledgeErrorText(failure)],
  })
}

/** The versions that the signed-in user has created in this tab. */
const ownVersions = new Set<string>()
onSessionChange(() => ownVersions.clear())
let lastRecording: Promise<unknown> = Promise.resolve()

/**
 * Creates a version that is based on `expected`. A new version only becomes the current one after it has been
 * processed, so the user's next edit may still be based on the version before it. If the server then reports a
 * conflict, but all newer versions are the user's own, the request is repeated for the current version.
 */
async function addVersion<Result extends { status?: string } | undefined>(
  http: HttpClient,
  teamId: string,
  sourceId: string,
  expected: string | undefined,
  send: (expected: string | undefined) => Promise<Result>,
): Promise<Result> {
  const load = async () => {
    const url = withTeamId(`${sourcePath(sourceId)}/versions`, teamId)
    const { versions, current_version_id } = await http.get<KnowledgeVersionList>(url)
    return { ids: (versions ?? []).map(({ id }) => id), current: current_version_id }
  }
  const response = await send(expected).catch(async (failure: unknown) => {
    if (!expected || !isVersionConflict(failure)) throw failure
    const [{ ids, current }] = await Promise.all([load(), lastRecording]).catch(() => {
      throw failure
    })
    const since = [current ?? '', ...ids.slice(ids.indexOf(expected) + 1)]
    if (!ids.includes(expected) || !since.every((id) => ownVersions.has(id))) throw failure
    return send(current)
  })
  // The response doesn't contain the id of the new version.
  if (response?.status !== 'already_current')
    lastRecording = load().then(
      ({ ids }) => ownVersions.add(ids.at(-1) ?? ''),
      () => {},
    )
  return response
}

/** Uses `fetchWithAuth`, because only the response's status shows whether the source is new. */
async function createSource(http: HttpClient, input: KnowledgeSourceInput): Promise<KnowledgeCreateResult> {
  const response = await http
    .fetchWithAuth(http.rawUrl('/v1/knowledge/sources'), {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(input),
    })
    .catch(throwLostResponse)
  const source = await readJson<KnowledgeSource | undefined>(response)
  return { source, state: response.status === 200 ? 'already' : 'created', httpStatus: response.status }
}

function sourcePath(sourceId: string): string {
  return `/v1/knowledge/sources/${pathSegment(sourceId)}`
}

export function withTeamId(path: string, teamId: string): string {
  const id = teamId.trim()
  return id ? `${path}${path.includes('?') ? '&' : '?'}team_id=${encodeURIComponent(id)}` : path
}
