import { useQuery, useQueryClient } from '@tanstack/react-query'
import type { ChatHistoryMessage } from '@/chat/chat-message'
import type { Session } from '@/chat/session'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import { GATEWAY_EVENTS } from '@/foundation/connection/gateway-events'
import { useWs } from '@/foundation/connection/use-ws'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { fetchAllPages } from '@/foundation/data/fetch-all-pages'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { usePaginatedQuery } from '@/foundation/data/use-paginated-query'
import { parseSessionKey } from '@/foundation/format/session-key'
import { useDebouncedCallback } from '@/foundation/hooks/use-debounced-callback'
import { usePagination } from '@/foundation/hooks/use-pagination'
import { useTexts } from '@/foundation/texts/use-texts'
import { searchSessions } from './session-texts'

interface SessionPreview {
  key: string
  messages: ChatHistoryMessage[]
  summary?: string
}

const recordKey = (key: string) => [...queryKeys.sessions.all, 'record', key]
// Not under `queryKeys.sessions`, which is invalidated after every run in the workspace: a whole transcript is too
// large to refetch that often.
const previewKey = (key: string) => ['session-preview', key]

/** All sessions of the workspace, most recent first. */
export function useSessions() {
  const ws = useWs()
  return usePaginatedQuery({
    queryKey: (request) => [...queryKeys.sessions.all, request],
    queryFn: ({ limit, offset }) => loadSessions(ws, limit, offset),
    staleTime: 60_000,
  })
}

// Not under `queryKeys.sessions` either, because the complete list is too large to refetch after every run.
const ALL_SESSIONS = ['all-sessions']

/**
 * The sessions that match a text, in pages. The gateway can't search, so this loads the complete list and filters it.
 */
export function useSessionSearch(text: string) {
  const ws = useWs()
  const query = useQuery({
    queryKey: ALL_SESSIONS,
    queryFn: () =>
      fetchAllPages(
        ({ limit, offset }) => loadSessions(ws, limit, offset),
        ({ key }) => key,
      ),
    enabled: text !== '',
    staleTime: 60_000,
  })
  const found = query.data?.filter(searchSessions(text))
  const { pageItems, pagination, setPage, setPageSize } = usePagination(found ?? [])
  return {
    query: { ...query, data: found && { items: pageItems } },
    pagination: { ...pagination, onPageChange: setPage, onPageSizeChange: setPageSize },
  }
}

/**
 * One session. The gateway has no method to load it, so it is either `known`, such as the row that the user clicked, or
 * searched for in the list. If it can't be found there, only its key is known. With `isOld`, `known` is just a
 * placeholder until the latest version has loaded.
 */
export function useSession(key: string, known: Session | undefined, isOld: boolean) {
  const ws = useWs()
  const cache = useQueryClient()
  const queryKey = recordKey(key)
  return useQuery({
    queryKey,
    queryFn: async () => {
      const before = cache.getQueryData<Session>(queryKey)
      // The list is sorted by activity: if a session that was already loaded has changed since, it is on the first
      // page.
      const found = await findSession(ws, key, before ? 1 : MAX_PAGES)
      return found ?? before ?? known ?? { key, messageCount: 0, updated: '' }
    },
    initialData: isOld ? undefined : known,
    placeholderData: known,
    staleTime: 60_000,
  })
}

const MAX_PAGES = 25
const PAGE = 200

async function findSession(ws: GatewayClient, key: string, pages: number): Promise<Session | undefined> {
  for (let page = 0; page < pages; page++) {
    const { items, total } = await loadSessions(ws, PAGE, page * PAGE)
    const found = items.find((session) => session.key === key)
    if (found || (page + 1) * PAGE >= total) return found
  }
  return undefined
}

async function loadSessions(ws: GatewayClient, limit: number, offset: number) {
  const response = await ws.call<{ sessions?: Session[] | null; total?: number } | undefined>('sessions.list', {
    limit,
    offset,
  })
  return { items: response?.sessions ?? [], total: response?.total ?? 0 }
}

const RUN_ENDS = ['run.completed', 'run.failed', 'run.cancelled']

/** The messages of a session. They are refetched two seconds after a run of its agent has ended. */
export function useSessionPreview(key: string) {
  const ws = useWs()
  const cache = useQueryClient()
  const queryKey = previewKey(key)
  const reload = useDebouncedCallback(() => cache.invalidateQueries({ queryKey }), 2000)
  useWsEvent(GATEWAY_EVENTS.AGENT, (event) => {
    if (RUN_ENDS.includes(event?.type ?? '') && event?.agentId === parseSessionKey(key).agentId) reload()
  })
  return useQuery({
    queryKey,
    queryFn: async (): Promise<SessionPreview> => {
      const response = await ws.call<Partial<SessionPreview> | undefined>('sessions.preview', { key })
      return { key, messages: response?.messages ?? [], summary: response?.summary }
    },
    staleTime: 0,
    gcTime: 0,
  })
}

export function useSessionChanges(key: string) {
  const cache = useQueryClient()
  const { t } = useTexts('sessions')
  const writes = ['session', key]
  const invalidates = [queryKeys.sessions.all, ALL_SESSIONS]
  return {
    /** Renames the session. An empty label removes its name. */
    patchSession: useAppMutation({
      mutationFn: async (label: string, { ws }) => {
        await ws.call('sessions.patch', { key, label })
        cache.setQueryData<Session>(recordKey(key), (session) => session && { ...session, label })
      },
      writes,
      invalidates,
      successToast: t('toast.updated'),
      errorToast: t('toast.updateFailed'),
    }),
    /** Deletes all messages of the session. */
    resetSession: useAppMutation({
      mutationFn: async (_, { ws }) => {
        await ws.call('sessions.reset', { key })
        const queryKey = previewKey(key)
        // A response from before the reset would bring the messages back.
        await cache.cancelQueries({ queryKey })
        cache.setQueryData<SessionPreview>(queryKey, (preview) => ({ ...preview, key, messages: [] }))
        cache.setQueryData<Session>(recordKey(key), (session) => session && { ...session, messageCount: 0 })
      },
      writes,
      invalidates,
      successToast: t('toast.reset'),
      errorToast: t('toast.resetFailed'),
    }),
    deleteSession: useAppMutation({
      mutationFn: (_, { ws }) => ws.call('sessions.delete', { key }),
      writes,
      invalidates,
      successToast: t('toast.deleted'),
      errorToast: t('toast.deleteFailed'),
    }),
  }
}
