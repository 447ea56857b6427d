import { keepPreviousData, useQuery, useQueryClient } from '@tanstack/react-query'
import { invalidateCoalesced } from '@/foundation/cache/invalidate-coalesced'
import { GATEWAY_EVENTS } from '@/foundation/connection/gateway-events'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { usePaginatedQuery } from '@/foundation/data/use-paginated-query'
import type {
  AIDataImportError,
  AIDataImportOperation,
  AIDataQueryBody,
  AIDataRecord,
  AIDataRecordRevision,
  AIDataSchemaVersion,
  AIDataSettingsResponse,
  AIDataset,
} from './ai-data'

/** All query keys of AI data begin with this. */
export const AI_DATA = ['ai-data']
const STALE_TIME = 20_000

export const datasetPath = (id: string) => `/v1/ai-data/datasets/${pathSegment(id)}`
export const importPath = (id: string) => `/v1/ai-data/import/${pathSegment(id)}`

export interface DatasetFilter {
  search: string
  status: 'all' | 'active' | 'archived'
  pageSize: number
}

type DatasetList = { datasets?: AIDataset[] | null; count?: number } | AIDataset[]

export function useAIDatasets({ search, status, pageSize }: DatasetFilter) {
  const http = useHttp()
  return usePaginatedQuery({
    queryKey: (request) => [...AI_DATA, 'datasets', { search, status, ...request }],
    queryFn: async ({ limit, offset }) => {
      const query = { search, status, limit: String(limit), offset: String(offset) }
      const response = await http.get<DatasetList>('/v1/ai-data/datasets', query)
      const { datasets, count } = Array.isArray(response)
        ? { datasets: response, count: response.length }
        : (response ?? {})
      return { items: datasets ?? [], total: count ?? 0 }
    },
    pageSize,
    staleTime: STALE_TIME,
  })
}

/** One dataset with its schema. The previous one stays visible until it has loaded. */
export function useAIDataset(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...AI_DATA, 'dataset', id],
    queryFn: () => loadDataset(http, id),
    enabled: id !== '',
    staleTime: STALE_TIME,
    placeholderData: id ? keepPreviousData : undefined,
  })
}

export async function loadDataset(http: HttpClient, id: string): Promise<AIDataset> {
  const response = await http.get<AIDataset | { dataset: AIDataset }>(datasetPath(id))
  return 'dataset' in response ? response.dataset : response
}

/** For records and schemas. The newest versions are loaded. */
export const MAX_VERSIONS = 50
const LATEST = { limit: String(MAX_VERSIONS) }

export function useAIDataSchemaVersions(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...AI_DATA, 'schema-versions', id],
    queryFn: async () => {
      const path = `${datasetPath(id)}/schema/versions`
      const response = await http.get<{ versions?: AIDataSchemaVersion[] | null }>(path, LATEST)
      return response?.versions ?? []
    },
    enabled: id !== '',
    staleTime: STALE_TIME,
  })
}

/** The server omits `payload` if all values of a record are empty. */
type RecordList = { records?: (Omit<AIDataRecord, 'payload'> & Partial<AIDataRecord>)[] | null }

/**
 * The records that match a filter. When the filter changes, the previous records stay visible until the new ones have
 * loaded.
 */
export function useAIDataQuery(id: string, body: AIDataQueryBody | undefined) {
  const http = useHttp()
  return useQuery({
    queryKey: [...AI_DATA, 'query', id, { ...body }],
    queryFn: async ({ signal }) => {
      const response = await http.post<RecordList>(`${datasetPath(id)}/query`, body, { signal })
      return (response?.records ?? []).map((record): AIDataRecord => ({ ...record, payload: record.payload ?? {} }))
    },
    enabled: id !== '' && !!body,
    staleTime: 5000,
    placeholderData: (records, previous) => (body && previous?.queryKey[2] === id ? records : undefined),
  })
}

export function useAIDataRecordRevisions(id: string, recordId: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...AI_DATA, 'record-revisions', id, recordId],
    queryFn: () => loadRevisions(http, id, recordId),
    enabled: id !== '' && recordId !== '',
  })
}

async function loadRevisions(http: HttpClient, id: string, recordId: string): Promise<AIDataRecordRevision[]> {
  const path = `${datasetPath(id)}/records/${pathSegment(recordId)}/revisions`
  const response = await http.get<{ revisions?: AIDataRecordRevision[] | null }>(path, LATEST)
  return response?.revisions ?? []
}

/** The latest version of a record, even if the grid's filter excludes it. */
export function useLatestRecord(id: string, opened: AIDataRecord | undefined): AIDataRecord | undefined {
  const { data = [] } = useAIDataRecordRevisions(id, opened?.id ?? '')
  return opened && latestOf(opened, data)
}

export async function loadRecord(http: HttpClient, id: string, known: AIDataRecord): Promise<AIDataRecord> {
  return latestOf(known, await loadRevisions(http, id, known.id))
}

/** No endpoint returns a single record, but its newest revision contains the same data. */
function latestOf(known: AIDataRecord, revisions: AIDataRecordRevision[]): AIDataRecord {
  return revisions
    .map(({ revision, status, payload }) => ({ id: known.id, revision, status, payload: payload ?? {} }))
    .reduce((latest, one) => (one.revision > latest.revision ? one : latest), known)
}

export const SETTINGS_PATH = '/v1/ai-data/settings'

export function useAIDataSettings() {
  const http = useHttp()
  return useQuery({
    queryKey: [...AI_DATA, 'settings'],
    queryFn: () => http.get<AIDataSettingsResponse>(SETTINGS_PATH),
    staleTime: STALE_TIME,
  })
}

const ACTIVE_STATUSES = ['pending', 'running', 'processing', 'queued']

/** The progress of an import, polled while it is running. */
export function useAIDataImportOperation(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...AI_DATA, 'import', id],
    queryFn: () => http.get<AIDataImportOperation>(importPath(id)),
    enabled: id !== '',
    refetchInterval: ({ state }) => ACTIVE_STATUSES.includes(state.data?.operation?.status ?? '') && 2500,
  })
}

/**
 * The first rows that failed. `failed` is part of the query key, so a new number refetches them even if an event was
 * lost.
 */
export function useAIDataImportErrors(id: string, { failed, limit }: { failed: number; limit: number }) {
  const http = useHttp()
  const request = { limit: String(limit), offset: '0' }
  return useQuery({
    queryKey: [...AI_DATA, 'import-errors', id, { ...request, failed }],
    queryFn: async () => {
      const response = await http.get<{ errors?: AIDataImportError[] | null }>(`${importPath(id)}/errors`, request)
      return response?.errors ?? []
    },
    enabled: id !== '',
    placeholderData: (errors, previous) => (previous?.queryKey[2] === id ? errors : undefined),
  })
}

/** Refetches when other users, agents or imports have changed the data. */
export function useAIDataEvents() {
  const cache = useQueryClient()
  const invalidate = () => void invalidateCoalesced(cache, AI_DATA)
  useWsEvent(GATEWAY_EVENTS.AI_DATA_UPDATED, invalidate)
  useWsEvent(GATEWAY_EVENTS.AI_DATA_IMPORT_UPDATED, invalidate)
}
