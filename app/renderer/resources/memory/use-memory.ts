import { keepPreviousData, useQuery } from '@tanstack/react-query'
import type { Clients } from '@/foundation/connection/clients'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'

/** A document in an agent's memory. It is identified by agent, path and user. */
export interface MemoryDocument {
  agent_id: string
  /** Folders are separated by "/". */
  path: string
  /** The user or group that it is about. Without one it applies to everyone. */
  user_id?: string
  hash: string
  updated_at: string
}

interface MemoryDocumentDetail {
  content: string
  chunk_count: number
  /** The number of chunks that searches already find. */
  embedded_count: number
  created_at?: string
}

interface MemoryChunk {
  id: string
  start_line: number
  end_line: number
  has_embedding: boolean
  text_preview: string
}

interface MemorySearchResult {
  path: string
  start_line: number
  end_line: number
  /** 1 for a full match. */
  score?: number | null
  scope?: string
  snippet: string
}

/** The summary of a past conversation. */
export interface EpisodicSummary {
  id: string
  /** The summary in one line. */
  l0_abstract: string
  summary: string
  source_type: 'session' | 'v2_daily' | 'manual'
  key_topics?: string[] | null
  turn_count?: number | null
  token_count?: number | null
  created_at: string
}

interface EpisodicSearchResult {
  episodic_id: string
  l0_abstract: string
  score?: number | null
  created_at: string
  session_key: string
}

const MEMORY = ['memory']

/** The documents of one agent, or of all agents. */
export function useMemoryDocuments({ agentId, userId }: { agentId?: string; userId?: string }) {
  const http = useHttp()
  return useQuery({
    queryKey: [...MEMORY, { agentId, userId }],
    queryFn: async () => {
      const documents = agentId
        ? await http.get<MemoryDocument[] | undefined>(`${memoryPath(agentId)}/documents`, { user_id: userId })
        : await http.get<MemoryDocument[] | undefined>('/v1/memory/documents')
      return (
        (documents ?? [])
          // The endpoint for all agents can't filter by user.
          .filter((one) => !userId || one.user_id === userId)
          // The endpoint for one agent may omit `agent_id`. Both may omit empty fields.
          .map((one) => ({ ...one, agent_id: one.agent_id || agentId || '', hash: one.hash ?? '' }))
      )
    },
    staleTime: 60_000,
    placeholderData: keepPreviousData,
  })
}

/** The fields that identify a document. */
type DocumentId = Pick<MemoryDocument, 'agent_id' | 'path' | 'user_id'>

export function useMemoryDocument(id: DocumentId) {
  const http = useHttp()
  return useQuery({
    queryKey: [...MEMORY, 'document', id.agent_id, id.path, id.user_id ?? ''],
    queryFn: async (): Promise<MemoryDocumentDetail> => {
      const detail = await http.get<Partial<MemoryDocumentDetail> | undefined>(documentPath(id), {
        user_id: id.user_id,
      })
      return { content: '', chunk_count: 0, embedded_count: 0, ...withoutNulls(detail ?? {}) }
    },
    refetchOnWindowFocus: false,
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
  })
}

export function useMemoryChunks({ agent_id, path, user_id }: DocumentId, enabled: boolean) {
  const http = useHttp()
  return useQuery({
    queryKey: [...MEMORY, 'chunks', agent_id, path, user_id ?? ''],
    queryFn: async () =>
      (await http.get<MemoryChunk[] | undefined>(`${memoryPath(agent_id)}/chunks`, { path, user_id })) ?? [],
    enabled,
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
  })
}

export interface MemoryDocumentInput extends DocumentId {
  content: string
}

/** In milliseconds. The server may split and embed a long text before it responds. */
const INDEXING_TIMEOUT = 300_000

export function useMemoryChanges() {
  const { t } = useTexts('memory')
  const invalidates = [MEMORY]
  const writes = ({ agent_id, path, user_id = '' }: DocumentId) => ['memory', agent_id, path, user_id]
  const put = ({ content, ...id }: MemoryDocumentInput, { http }: Clients) =>
    http.put(documentPath(id), { content, user_id: id.user_id ?? '' })
  return {
    create: useAppMutation({
      mutationFn: put,
      writes,
      timeout: INDEXING_TIMEOUT,
      invalidates,
      successToast: (_, { path }) => [t('toast.docCreated'), path],
      errorToast: t('toast.docCreateFailed'),
    }),
    update: useAppMutation({
      mutationFn: put,
      writes,
      timeout: INDEXING_TIMEOUT,
      invalidates,
      successToast: (_, { path }) => [t('documentDialog.title'), path],
      errorToast: t('toast.docUpdateFailed'),
    }),
    remove: useAppMutation({
      mutationFn: (id: DocumentId, { http }) => {
        const user = id.user_id ? `?user_id=${encodeURIComponent(id.user_id)}` : ''
        return http.delete(documentPath(id) + user)
      },
      writes,
      invalidates,
      successToast: (_, { path }) => [t('toast.docDeleted'), path],
      errorToast: t('toast.docDeleteFailed'),
    }),
    index: useAppMutation({
      mutationKey: ['index-memory'],
      mutationFn: ({ agent_id, path, user_id = '' }: DocumentId, { http }) =>
        http.post(`${memoryPath(agent_id)}/index`, { path, user_id }),
      successToast: (_, { path }) => [t('toast.docIndexed'), path],
      errorToast: t('toast.docIndexFailed'),
    }),
    indexAll: useAppMutation({
      mutationKey: ['index-all-memory'],
      mutationFn: ({ agent_id, user_id = '' }: Omit<DocumentId, 'path'>, { http }) =>
        http.post(`${memoryPath(agent_id)}/index-all`, { user_id }),
      successToast: t('toast.allIndexed'),
      errorToast: t('toast.indexAllFailed'),
    }),
  }
}

export function useMemorySearch() {
  const { t } = useTexts('memory')
  return useLazyQuery({
    queryFn: async ({ agentId, query }: { agentId: string; query: string }, { http }) => {
      const body = { query, user_id: '', max_results: 10, min_score: 0 }
      const response = await http.post<{ results?: MemorySearchResult[] | null }>(`${memoryPath(agentId)}/search`, body)
      return response?.results ?? []
    },
    errorToast: t('toast.searchFailed'),
  })
}

/** Whether texts can be embedded for searching, and by which model. If the request fails, they can't. */
export function useEmbeddingStatus() {
  const http = useHttp()
  const tenantId = useAuthStore((state) => state.tenantId)
  const { data, isPending } = useQuery({
    queryKey: [...MEMORY, 'embedding-status', tenantId],
    queryFn: () =>
      http
        .get<{ configured: boolean; model?: string }>('/v1/embedding/status')
        .catch(() => ({ configured: false, model: '' })),
    gcTime: 0,
  })
  return { status: data, loading: isPending }
}

/** The latest conversations that an agent remembers. */
export function useEpisodicSummaries(agentId: string, limit: number) {
  const http = useHttp()
  return useQuery({
    queryKey: [...MEMORY, 'episodic', agentId, { limit }],
    queryFn: async () =>
      (await http.get<EpisodicSummary[] | undefined>(`/v1/agents/${pathSegment(agentId)}/episodic`, {
        limit: String(limit),
      })) ?? [],
    enabled: !!agentId,
    staleTime: 60_000,
  })
}

export function useEpisodicSearch(agentId: string) {
  const { t } = useTexts('memory')
  return useLazyQuery({
    queryFn: async (query: string, { http }) => {
      const path = `/v1/agents/${pathSegment(agentId)}/episodic/search`
      return (await http.post<EpisodicSearchResult[] | undefined>(path, { query, max_results: 20 })) ?? []
    },
    errorToast: t('toast.episodicSearchFailed'),
  })
}

function memoryPath(agentId: string): string {
  return `/v1/agents/${pathSegment(agentId)}/memory`
}

/** Encodes the parts of the path, but not the slashes between them. */
function documentPath({ agent_id, path }: DocumentId): string {
  return `${memoryPath(agent_id)}/documents/${path.split('/').map(pathSegment).join('/')}`
}
