import { useQuery } from '@tanstack/react-query'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { fetchAllPages } from '@/foundation/data/fetch-all-pages'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import { type LoadedPage, type PageRequest, usePaginatedQuery } from '@/foundation/data/use-paginated-query'
import { knowledgeKeys } from '@/knowledge/sources/knowledge-keys'
import type {
  KnowledgeFacts,
  KnowledgeReadResult,
  KnowledgeReviewItem,
  KnowledgeSearchResult,
  KnowledgeSource,
  KnowledgeSourceKind,
  KnowledgeSourceList,
  KnowledgeSourceStatus,
  KnowledgeStatus,
  KnowledgeTrashList,
  KnowledgeVersionList,
} from './knowledge-source'

/*
 * The queries of the knowledge base. Each hook takes the id of the team, which is the workspace's id. Without it, the
 * query is disabled.
 */

type Id = string | null | undefined

const SECONDS = 1000

interface SourcesFilter {
  statuses?: KnowledgeSourceStatus[]
  sourceKinds?: KnowledgeSourceKind[]
}

/** All sources that match a filter. */
export function useKnowledgeSources(teamId: Id, filter: SourcesFilter, enabled = true) {
  return useQuery({ ...allSources(useHttp(), teamId, filter), enabled: !!teamId && enabled })
}

/** The query options of `useKnowledgeSources`, for fetching on click with `fetchQuery`. */
export function allSources(http: HttpClient, teamId: Id, filter: SourcesFilter) {
  return {
    queryKey: [...knowledgeKeys.all, 'all-sources', teamId, filter],
    queryFn: () =>
      fetchAllPages(
        (request) => sourcePage(http, teamId, filter, request).queryFn(),
        ({ id }) => id,
        100,
      ),
    staleTime: 30 * SECONDS,
  }
}

/** One page of sources. The page is polled while new versions are being processed. */
export function useKnowledgeLibrary(teamId: Id, filter: SourcesFilter, pageSize: number) {
  const http = useHttp()
  return usePaginatedQuery({
    queryKey: (request) => sourcePage(http, teamId, filter, request).queryKey,
    queryFn: (request) => sourcePage(http, teamId, filter, request).queryFn(),
    pageSize,
    enabled: !!teamId,
    staleTime: 30 * SECONDS,
    refetchInterval: (page) => !!page?.pendingVersionSourceIds?.length && 5 * SECONDS,
  })
}

function sourcePage(http: HttpClient, teamId: Id, filter: SourcesFilter, request: PageRequest) {
  const statuses = [...(filter.statuses ?? [])].sort()
  const kinds = [...(filter.sourceKinds ?? [])].sort()
  const limit = String(request.limit)
  const offset = String(request.offset)
  const path = withQuery('/v1/knowledge/sources', [
    ['team_id', teamId],
    ['limit', limit],
    ['offset', offset],
    ...statuses.map((status): Parameter => ['status', status]),
    ...kinds.map((kind): Parameter => ['source_kind', kind]),
  ])
  return {
    queryKey: knowledgeKeys.sources({
      team_id: teamId,
      limit,
      offset,
      ...(statuses.length > 0 && { status: statuses.join(',') }),
      ...(kinds.length > 0 && { source_kind: kinds.join(',') }),
    }),
    queryFn: async () => withItems(await http.get<KnowledgeSourceList>(path)),
  }
}

function withItems<List extends KnowledgeTrashList>(list: List): List & LoadedPage<KnowledgeSource> {
  return { ...list, items: list?.sources ?? [], total: list?.total ?? 0 }
}

export function useKnowledgeSource(teamId: Id, sourceId: Id) {
  return useSourceQuery<KnowledgeSource>(
    'source',
    teamId,
    sourceId,
    (id) => `/v1/knowledge/sources/${id}`,
    15 * SECONDS,
  )
}

/** The entities and relations that were extracted from a source. */
export function useKnowledgeFacts(teamId: Id, sourceId: Id) {
  const path = (id: string) => `/v1/knowledge/sources/${id}/facts`
  return useSourceQuery<KnowledgeFacts>('facts', teamId, sourceId, path, 30 * SECONDS)
}

export function useKnowledgeVersions(teamId: Id, sourceId: Id) {
  const path = (id: string) => `/v1/knowledge/sources/${id}/versions`
  return useSourceQuery<KnowledgeVersionList>('versions', teamId, sourceId, path, 10 * SECONDS)
}

/** A source with its passages. */
export function useKnowledgeRead(teamId: Id, sourceId: Id) {
  return useSourceQuery<KnowledgeReadResult>('read', teamId, sourceId, (id) => `/v1/knowledge/read/${id}`)
}

function useSourceQuery<Data>(
  key: 'source' | 'facts' | 'versions' | 'read',
  teamId: Id,
  sourceId: Id,
  path: (segment: string) => string,
  staleTime?: number,
) {
  const http = useHttp()
  return useQuery({
    queryKey: knowledgeKeys[key](teamId ?? '', sourceId ?? ''),
    queryFn: () => http.get<Data>(path(pathSegment(sourceId ?? '')), { team_id: teamId }),
    enabled: !!teamId && !!sourceId,
    staleTime,
  })
}

/** The processing status of a source, polled while processing is active. */
export function useKnowledgeStatus(teamId: Id, sourceId: Id) {
  const http = useHttp()
  return useQuery({
    queryKey: knowledgeKeys.status(teamId ?? '', sourceId ?? ''),
    queryFn: () =>
      http.get<KnowledgeStatus>(`/v1/knowledge/status/${pathSegment(sourceId ?? '')}`, { team_id: teamId }),
    enabled: !!teamId && !!sourceId,
    refetchInterval: ({ state }) => knowledgeStatusPollInterval(state.data),
  })
}

export function knowledgeStatusPollInterval(status: KnowledgeStatus | undefined): number | false {
  const isProcessing = [status?.job_summary, ...(status?.stages ?? [])].some(
    (part) => part?.status === 'pending' || part?.status === 'running',
  )
  return isProcessing && 2500
}

export function useKnowledgeSearch(teamId: Id, query: string) {
  const http = useHttp()
  return useQuery({
    queryKey: knowledgeKeys.search(teamId ?? '', query),
    queryFn: () => http.post<KnowledgeSearchResult>('/v1/knowledge/search', { query: query.trim(), limit: 50 }),
    enabled: !!teamId && query.trim() !== '',
    staleTime: 15 * SECONDS,
  })
}

export const MAX_REVIEWS = 100

/** Pairs of entities that may be duplicates. */
export function useKnowledgeReview(teamId: Id, enabled: boolean) {
  const http = useHttp()
  return useQuery({
    queryKey: knowledgeKeys.review(teamId ?? ''),
    queryFn: async () => {
      const query = { team_id: teamId, limit: String(MAX_REVIEWS) }
      const response = await http.get<{ reviews?: KnowledgeReviewItem[] | null } | undefined>(
        '/v1/knowledge/review',
        query,
      )
      // If one of the entities has been deleted since, there is nothing left to merge.
      return { reviews: normalizeRows(response?.reviews, {}).filter((pair) => pair.entity_a && pair.entity_b) }
    },
    enabled: !!teamId && enabled,
    staleTime: 30 * SECONDS,
  })
}

const KNOWLEDGE_TRASH_PAGE_SIZE = 20

export function useKnowledgeTrash(teamId: Id, filter: { query?: string; sourceKinds?: KnowledgeSourceKind[] }) {
  const http = useHttp()
  const query = filter.query?.trim() ?? ''
  const kinds = [...(filter.sourceKinds ?? [])].sort()
  return usePaginatedQuery({
    queryKey: (request) => knowledgeKeys.trash(teamId ?? '', { query, kinds, ...request }),
    queryFn: async ({ limit, offset }) =>
      withItems(
        await http.get<KnowledgeTrashList>(
          withQuery('/v1/knowledge/trash', [
            ['team_id', teamId],
            ['limit', String(limit)],
            ['offset', String(offset)],
            ['q', query],
            ...kinds.map((kind): Parameter => ['source_kind', kind]),
          ]),
        ),
      ),
    pageSize: KNOWLEDGE_TRASH_PAGE_SIZE,
    enabled: !!teamId,
    staleTime: 15 * SECONDS,
  })
}

type Parameter = [name: string, value: Id]

/** Needed because the query parameters of `HttpClient` can't contain a name twice. */
function withQuery(path: string, parameters: Parameter[]): string {
  const given = parameters.filter((parameter): parameter is [string, string] => !!parameter[1])
  return `${path}?${new URLSearchParams(given)}`
}
